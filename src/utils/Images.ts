/** Display addresses and snapshots of pictures. */
export class Images {
  /** The cover address of a picture or video, shaped by the suffix for its kind. */
  getVideoCover(picUrl: string | undefined, videoOssStyleSurfix: string, picOssStyle: string): string {
    if (!picUrl) return ''
    if (picUrl.startsWith('file://')) return picUrl
    return picUrl + (picUrl.includes('x-oss-process=video/snapshot') ? videoOssStyleSurfix : picOssStyle)
  }
}
