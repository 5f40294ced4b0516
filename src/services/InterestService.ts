import { BaseService } from '@/framework/BaseService'
import type { Material } from '@/framework/records'
import type { ViewTag } from '@/framework/SessionContext'

/** It marks what stands on the home page and says nothing about the material. */
const HOME_PAGE = '首页推荐'
const ACTION_TAGS = 'tags'
const ACTION_TAGS_TIME = 1_800_000
const TAGS = 3
const MINUTE = 60_000
const CANDIDATES = 10

/** What the reader likes to look at, and what he may like to see next. */
export class InterestService extends BaseService {
  /** Those that say something about a material. They stand joined by commas. */
  tagsOf(tag = ''): string[] {
    return tag.split(',').filter((name) => name && name !== HOME_PAGE)
  }

  /** Notes that he has opened a material with these tags. */
  countViewedTags(tag?: string): void {
    if (!tag) return
    const now = Date.now()
    const names = new Set(this.tagsOf(tag))
    const known = this.context.getViewTags().map((entry) => {
      if (!names.delete(entry.tag)) return entry
      return { ...entry, weight: (entry.weight ?? 0) + 1, edate: now }
    })
    const added = [...names].map((name) => ({ tag: name, weight: 1, edate: now }))
    const newestFirst = [...known, ...added].sort((a, b) => (b.edate ?? 0) - (a.edate ?? 0))
    this.storage.set('view.tags', newestFirst)
  }

  /** Up to four materials besides the one just read; none for somebody of whom nothing is known. */
  async getRecommendedList(readId?: number): Promise<Material[]> {
    const positions = this.util.helper.getRandomValues(0, CANDIDATES)
    const actionTags = await this.actionTags()
    if (actionTags.length === 0) return []
    const tags = [...this.context.getViewTags().slice(0, TAGS), ...actionTags.slice(0, TAGS)]
    const found = await this.service.material.getDiscoveryList(weigh(tags), '', 1, CANDIDATES, true, '')
    const others = found.data.filter(({ id }) => id !== readId)
    return positions.flatMap((position) => others[position] ?? [])
  }

  private async actionTags(): Promise<ViewTag[]> {
    const stored = this.storage.getex<ViewTag[]>(ACTION_TAGS)
    if (stored?.length) return stored
    const tags: ViewTag[] = (await this.service.customer.getUserActionTags()) || []
    if (tags.length > 0) this.storage.setex(ACTION_TAGS, tags, ACTION_TAGS_TIME)
    return tags
  }
}

/** In the form in which the search takes them. What was looked at later weighs more. */
function weigh(tags: ViewTag[]): string[] {
  const oldest = Math.min(...tags.map(({ edate = 0 }) => edate))
  return tags.map(({ tag, edate = 0, weight = 0 }) => {
    const weighed = (edate - oldest) / MINUTE + weight
    return `${tag}^${weighed.toFixed(1)}`
  })
}
