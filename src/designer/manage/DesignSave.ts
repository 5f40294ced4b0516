import { markRaw } from 'vue'
import { DesignFile } from '@/components/design/DesignFile'
import { PictureUpload } from '@/components/design/PictureUpload'
import { titleOf } from '@/design/title'
import type { PageManager } from '@/designer/editor/PageManager'
import { errorText } from '@/framework/errorText'
import type { Material } from '@/framework/records'
import { registries } from '@/framework/registries'

export interface SavedDesign {
  material: Record<string, unknown>
  /** The picture of the first page. */
  face: string
}

interface SaveOptions {
  losesParts: boolean
  /** Answers the address of a picture of the first page. */
  makeFace(): Promise<string>
}

const OUTDATED = '样册已被修改，请重新打开'

/** What stops a save, with the sentence to show; the person's own "no" has none. */
class Stop extends Error {}

function stopWith(sentence: string) {
  return (failure: unknown): never => {
    console.warn(sentence, failure)
    throw new Stop(sentence)
  }
}

/** Turns a design into a stored material. What has arrived isn't sent again when the next save goes on. */
export class DesignSave {
  isSaving = false
  /** Files are on their way: nothing can be touched. */
  isWriting = false
  readonly upload = new PictureUpload()
  /** The text that was stored last. */
  content = ''
  private readonly uploads = markRaw(registries.util.upload)
  private file: DesignFile | undefined

  /** Answers nothing when the save stopped; the person has been told. `edit` takes the saved state. */
  async save(
    design: PageManager,
    edit: Partial<Material>,
    options: SaveOptions,
  ): Promise<SavedDesign | undefined> {
    if (this.isSaving) return undefined
    this.isSaving = true
    const { ui } = registries.util
    try {
      if (options.losesParts) {
        await ui.confirm('视频等内容保存后会丢失，是否继续？').catch(stopWith(''))
      }
      this.isWriting = true
      const face = await this.sendCover(edit, options)
      await this.sendPictures(design)
      const isNew = !edit.id
      await this.write(design, edit)
      this.isWriting = false
      return { material: await this.updateRecord(edit, isNew), face }
    } catch (failure) {
      const sentence = failure instanceof Stop ? failure.message : errorText(failure)
      if (sentence) ui.toast(sentence)
      return undefined
    } finally {
      this.isSaving = this.isWriting = false
    }
  }

  private async sendCover(edit: Partial<Material>, { makeFace }: SaveOptions): Promise<string> {
    let face = ''
    try {
      face = await makeFace()
      const cover = edit.cover || face
      if (!cover.startsWith('http')) {
        const [path] = await registries.util.image.zipImage([cover])
        ;[edit.cover] = await this.upload.send(this.uploads, [`file:///${path}`], '封面')
      }
    } catch (failure) {
      console.warn('cover', failure)
      await registries.util.ui.alert('上传封面出错！')
    }
    return face
  }

  private async sendPictures(design: PageManager): Promise<void> {
    const local = design.getLocalImages()
    if (local.length === 0) return
    const remote = await this.upload.send(this.uploads, local).catch(stopWith('处理图片失败！'))
    design.replaceLocalImageToRemote(
      local.map((address, index) => ({ local: address, remote: remote[index] })),
    )
  }

  private async write(design: PageManager, edit: Partial<Material>): Promise<void> {
    this.file ??= markRaw(new DesignFile(registries.service.material, edit))
    const name = edit.id ? `${titleOf(edit.name)}.ol` : undefined
    this.content = design.write()
    await this.file.write(this.content, edit.cover, name).catch((failure) => {
      const isOutdated = [failure?.errorMessage, failure?.error_message].includes(OUTDATED)
      return stopWith(isOutdated ? OUTDATED : '上传文件出错')(failure)
    })
  }

  private async updateRecord(edit: Partial<Material>, isNew: boolean): Promise<SavedDesign['material']> {
    const { material } = registries.service
    const { id, cover, description, attribute, scope = 1 } = edit
    const name = isNew ? undefined : titleOf(edit.name)
    await material.update(id!, { cover, description, attribute, name })
    // Who may read a material that is there already isn't decided here, and would be forgotten.
    if (isNew && attribute) await material.editScope(id!, scope, attribute)
    const saved = await material.getById(id!)
    Object.assign(edit, saved, { source: undefined })
    return saved
  }
}
