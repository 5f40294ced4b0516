import { BaseService } from '@/framework/BaseService'

export interface FaceBoundary {
  left: number
  top: number
  width: number
  height: number
}

/** A picture or video of the media library. */
export interface Repository {
  id: number
  /** One of `const.repository.Type`. */
  type: number
  /** Of a video its id. */
  etag: string
  /** Address of the file. */
  outResource: string
  /** When it was taken, in milliseconds. No two of a library share it. */
  nativeDate: number
  creatorName?: string
  ext: RepositoryExt
  tagList?: { value: string }[]
  locationTagList?: { name: string }[]
  /** The picture to show. */
  picUrl: string
  tags: string[]
  sceneTags: string[]
  faceTags: string[]
  locationTags: string[]
  /** Selected by the person. */
  checked: boolean
}

export interface RepositoryExt {
  cover?: string
  /** In seconds. */
  duration?: number
  durationView?: string
  address?: string
  facesItems?: {
    faceAttributes?: { faceBoundary?: FaceBoundary }
    faceConfidence?: number
    faceQuality?: number
  }[]
}

/** What several pictures have in common. */
export interface RepositoryTag {
  id: number
  /** One of `const.repositoryTag.Type`. */
  type: number
  value: string
  /** Of a creator. */
  name?: string
  cover: string
  repositoryNum: number
  cdate?: number
  outResource?: string
  ext: {
    queryIns?: {
      query: { nativeDateMin: number; nativeDateMax: number }
      result?: { total?: number }
    }
    groupCoverFace?: { faceBoundary?: FaceBoundary }
  }
}

/** By the name of their kind. */
export type RepositoryTagAggregation = Record<string, RepositoryTag[]>

/** A day, month or year in which something was taken. */
export interface RepositoryTimeGroup {
  /** Its first day, "YYYY-MM-DD". */
  time: string
  timeStampMin: number
  timeStampMax: number
  repositoryDOList: Repository[]
}

export interface RepositorySearchResult {
  total: number
  repositorys?: Repository[]
  locationTags?: RepositoryTag[]
  faceTags?: RepositoryTag[]
  sceneTags?: RepositoryTag[]
  tags?: RepositoryTag[]
}

export interface SimilarFace {
  face_attributes?: { face_boundary?: FaceBoundary }
  similar_list?: { face_name: string }[]
}

const DEFAULT_VIDEO_SECONDS = 16
const DEFAULT_AUDIO_SECONDS = 10

/** As the gateway sends it: `ext` and the tags are texts. */
type Stored<Shown> = Partial<Shown> & {
  ext?: unknown
  tag?: string
  sceneTag?: string
  faceTag?: string
  locationTag?: string
}

/** Makes the gateway's records of the media library into what pages show. */
export abstract class ResourceRecords extends BaseService {
  static filterData(record: Repository): void {
    const { config, const: constants, storage, util } = BaseService.getBaseInstance()
    const { VIDEO, AUDIO } = constants.repository.Type
    const stored = record as Stored<Repository>
    const { outResource = '', etag } = stored
    const ext: RepositoryExt = stored.ext ? readExt(stored.ext) : { address: '' }
    record.ext = ext

    if (Number(record.type) === VIDEO.value()) {
      const isMp4 = outResource.includes('.mp4')
      if (!ext.cover && !isMp4) ext.cover = (storage.get(`videoCover:${etag}`) as string) || ''
      ext.cover ||= isMp4
        ? `${outResource}?x-oss-process=video/snapshot,t_0,f_jpg,m_fast`
        : config.url.defaultVideoCover
      ext.duration ||= DEFAULT_VIDEO_SECONDS
    } else if (Number(record.type) === AUDIO.value()) {
      ext.cover ||= config.url.defaultAudioCover
      ext.duration ||= DEFAULT_AUDIO_SECONDS
    }
    if (ext.duration) ext.durationView = util.dates.formatTime(ext.duration)
    if (outResource) record.outResource = publicAddress(outResource)
    record.picUrl = ext.cover || record.outResource
    record.tags = split(stored.tag)
    record.sceneTags = split(stored.sceneTag)
    record.faceTags = split(stored.faceTag)
    record.locationTags = split(stored.locationTag)
    record.checked = false
  }

  static filterRepositoryTagData(tag: RepositoryTag): void {
    const { config, const: constants, util } = BaseService.getBaseInstance()
    tag.ext = tag.ext ? (readExt(tag.ext) as RepositoryTag['ext']) : {}
    if (Number(tag.type) === constants.repositoryTag.Type.MOMENT.value()) {
      tag.repositoryNum ||= tag.ext.queryIns?.result?.total || 0
    }
    if (tag.outResource) tag.outResource = publicAddress(tag.outResource)
    if (util.file.isVideoFile(tag.cover)) tag.cover = config.url.defaultVideoCover
  }

  static filterAggData(answer?: object | null): void {
    for (const tags of Object.values(answer ?? {})) {
      if (Array.isArray(tags)) tags.forEach(ResourceRecords.filterRepositoryTagData)
    }
  }
}

const split = (text?: string) => (text ? text.split(',') : [])

function publicAddress(address: string): string {
  const { ossOriginUrl, ossUrl } = BaseService.getBaseInstance().config.url
  return address.replace(ossOriginUrl, ossUrl)
}

function readExt(ext: unknown): object {
  if (typeof ext !== 'string') return ext as object
  try {
    return (JSON.parse(ext) as object) ?? {}
  } catch {
    return {}
  }
}
