import type { StoredMaterial } from '@/components/design/DesignFile'
import type { PageStruct } from '@/design/types'
import type { Page } from '@/designer/editor/Page'
import type { PageManager } from '@/designer/editor/PageManager'
import { Draft } from '@/phone/Draft'
import type { PageSize } from '@/design/sizes'

/** What a draft knows beside its pages. */
interface Head {
  /** The pages' parts in their order. */
  pages: string[]
  /** Which of them hold the album to its size. */
  keepsSize?: boolean[]
  music?: string
  /** The edition that was changed; none for a new design. */
  etag?: string
  sending?: StoredMaterial['sending']
  /** That the album is to get; none where it keeps its own. */
  size?: PageSize
}

export interface DraftedDesign extends Omit<Head, 'pages'> {
  pages: PageStruct[]
}

type Facts = Pick<Head, 'etag' | 'sending' | 'size'>

const partOf = (page: Page) => `page:${page.key}`

/** Keeps a design on the phone while it is changed. Nothing is written before the first change. */
export class DesignDraft {
  private readonly draft: Draft
  private readonly kept = new Set<string>()
  private stop: (() => void) | undefined

  constructor(key: string, onFailure: () => void) {
    this.draft = new Draft(key, onFailure)
  }

  /** The work that was left, if there is any. */
  async read(): Promise<DraftedDesign | undefined> {
    const parts = await this.draft.read()
    const head = parts?.get('head') as Head | undefined
    if (!parts || !head) return undefined
    const { pages, ...facts } = head
    // From now on these parts belong to nobody: the pages made of them come with parts of their own.
    for (const part of parts.keys()) if (part !== 'head') this.kept.add(part)
    return { ...facts, pages: pages.map((part) => parts.get(part) as PageStruct) }
  }

  follow(design: PageManager, readFacts: () => Facts): void {
    this.stop?.()
    this.stop = design.onChange(({ page }) => this.keep(design, readFacts, page))
  }

  /** Writes what isn't there yet, and what has changed. */
  keep(design: PageManager, readFacts: () => Facts, changed?: Page): void {
    const parts = new Set(design.list.map(partOf))
    for (const page of design.list) {
      const part = partOf(page)
      if (page === changed || !this.kept.has(part)) this.draft.change(part, () => page.struct)
      this.kept.add(part)
    }
    for (const part of this.kept) {
      if (parts.has(part)) continue
      this.draft.change(part)
      this.kept.delete(part)
    }
    this.draft.change('head', (): Head => {
      const { list, music } = design
      const keepsSize = list.map((page) => page.keepsSize)
      return { pages: list.map(partOf), keepsSize, ...(music && { music }), ...readFacts() }
    })
  }

  /** Drops the work. Later changes begin a new draft. */
  async remove(): Promise<void> {
    this.kept.clear()
    await this.draft.remove()
  }

  /** Writes at once what still waits. Never rejects. */
  flush(): Promise<void> {
    return this.draft.flush()
  }

  close(): void {
    this.stop?.()
    void this.flush()
  }
}
