import { DesignSave } from '@/components/design/DesignSave'
import { publishUpload } from '@/components/material/publishUpload'
import { failWith, SaveFailure } from '@/components/saveFailure'
import type { AlbumPages } from '@/design/albumPages'
import type { Material } from '@/framework/records'

type Album = Partial<Material> & { title?: string }

/** Also sends the videos of the pages. */
export class AlbumSave extends DesignSave<AlbumPages> {
  protected override readonly picturesFailed = '上传图片失败'

  /** Whoever sends many looks away meanwhile, so he has to confirm that it failed. */
  protected override async sendMedia(album: AlbumPages): Promise<void> {
    try {
      await super.sendMedia(album)
      await this.sendVideos(album)
    } catch (failure) {
      void this.app.util.ui.alert((failure as Error).message)
      throw new SaveFailure('')
    }
  }

  private async sendVideos(album: AlbumPages): Promise<void> {
    const local = album.getLocalVideos()
    if (local.length === 0) return
    const stored = await this.upload.sendVideos(this.uploads, local).catch(failWith('上传视频失败'))
    album.replaceLocalVideos(
      local.map((address, index) => ({ local: address, videoId: stored[index].videoId })),
    )
  }
}

/** Stores an album as a file of the phone, which becomes a material as any other file does. */
export class FastSave extends AlbumSave {
  /** The cover that the last save made by itself. The next one makes another. */
  private madeCover: string | undefined

  protected override async sendCover(edit: Album, makeFace: () => Promise<string>): Promise<string> {
    if (edit.cover === this.madeCover) edit.cover = ''
    const isChosen = !!edit.cover
    const face = await super.sendCover(edit, makeFace)
    if (!isChosen) this.madeCover = edit.cover
    return face
  }

  protected override nameOf({ title = '' }: Album): string {
    return `${title}.qol`
  }

  protected override readonly send = async (
    content: string,
    edit: Album,
    replaced?: string,
  ): Promise<number> => {
    const { native } = this.app.util
    const path = await native.writeToFile(`${Date.now()}.qol`, content)
    const [newEtag] = await this.uploads.documents([path], undefined, replaced)
    return edit.id || publishUpload(this.app.service.material, newEtag, edit)
  }
}
