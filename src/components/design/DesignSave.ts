import { type ComponentPublicInstance, markRaw } from 'vue'
import { titleOf } from '@/design/title'
import type { Material } from '@/framework/records'
import { failWith, SaveFailure } from '../saveFailure'
import { DesignFile } from './DesignFile'
import { PictureUpload } from './PictureUpload'

export interface SavedDesign {
  material: Record<string, unknown>
  /** The picture of the first page. */
  face: string
}

/** The pages that are saved. */
export interface Design {
  getLocalImages(): string[]
  replaceLocalImageToRemote(paths: { local: string; remote: string }[]): void
  /** The text that is stored. */
  write(): string
}

interface SaveOptions {
  losesParts?: boolean
  /** Answers the address of a picture of the first page. */
  makeFace(): Promise<string>
  /** Stores the draft together with what `edit` says of a file that is just being sent. */
  keepDraft(): Promise<void> | void
}

type App = Pick<ComponentPublicInstance, 'service' | 'util' | 'errorText'>

const OUTDATED = '样册已被修改，请重新打开'

/** Turns a design into a stored material. What has arrived isn't sent again when the next save goes on. */
export class DesignSave<Pages extends Design = Design> {
  isSaving = false
  /** Files are on their way: nothing can be touched. */
  isWriting = false
  readonly upload = new PictureUpload()
  /** The text that was stored last. */
  content = ''
  protected readonly app: App
  protected readonly uploads
  /** Stores the file in another way than as a design's text. Answers the id. */
  protected readonly send?: (content: string, edit: Partial<Material>, replaced?: string) => Promise<number>
  private file: DesignFile | undefined

  /** Takes the page that saves. */
  constructor({ service, util, errorText }: App) {
    this.app = markRaw({ service, util, errorText })
    this.uploads = markRaw(util.upload)
  }

  /** Answers nothing when the save stopped; the person has been told. `edit` takes the saved state. */
  async save(
    design: Pages,
    edit: Partial<Material>,
    { losesParts, makeFace, keepDraft }: SaveOptions,
  ): Promise<SavedDesign | undefined> {
    if (this.isSaving) return undefined
    this.isSaving = true
    const { ui } = this.app.util
    try {
      if (losesParts) await ui.confirm('视频等内容保存后会丢失，是否继续？').catch(failWith(''))
      this.upload.tiles = []
      this.isWriting = true
      const face = await this.sendCover(edit, makeFace)
      await this.sendMedia(design)
      const isNew = !edit.id
      this.file ??= markRaw(new DesignFile(this.app.service.material, edit, keepDraft))
      await this.write(this.file, design, edit)
      this.isWriting = false
      await this.storeFacts(edit, isNew)
      const material = await this.app.service.material.getById(edit.id!)
      Object.assign(edit, material, { source: undefined })
      return { material, face }
    } catch (failure) {
      const sentence = failure instanceof SaveFailure ? failure.message : this.app.errorText(failure)
      if (sentence) ui.toast(sentence)
      return undefined
    } finally {
      this.isSaving = this.isWriting = false
    }
  }

  protected async sendCover(edit: Partial<Material>, makeFace: () => Promise<string>): Promise<string> {
    const { image, ui } = this.app.util
    let face = ''
    try {
      face = await makeFace()
      const cover = edit.cover || face
      if (!cover.startsWith('http')) {
        const [path] = await image.zipImage([cover])
        ;[edit.cover] = await this.upload.send(this.uploads, [`file:///${path}`], '封面')
      }
    } catch (failure) {
      console.warn('cover', failure)
      await ui.alert('上传封面出错！')
    }
    return face
  }

  protected async sendMedia(design: Pages): Promise<void> {
    const local = design.getLocalImages()
    if (local.length === 0) return
    const remote = await this.upload.send(this.uploads, local).catch(failWith('处理图片失败！'))
    design.replaceLocalImageToRemote(
      local.map((address, index) => ({ local: address, remote: remote[index] })),
    )
  }

  private async write(file: DesignFile, design: Pages, edit: Partial<Material>): Promise<void> {
    const content = (this.content = design.write())
    const send = this.send && ((replaced?: string) => this.send!(content, edit, replaced))
    await file.write(content, edit.cover, this.nameOf(edit), send).catch((failure) => {
      const isOutdated = [failure?.errorMessage, failure?.error_message].includes(OUTDATED)
      return failWith(isOutdated ? OUTDATED : '上传文件出错')(failure)
    })
  }

  /** Nothing for a design that nobody has named yet. */
  protected nameOf(edit: Partial<Material>): string | undefined {
    return edit.id ? `${titleOf(edit.name)}.ol` : undefined
  }

  /** What is known of the material beside its pages. */
  protected async storeFacts(edit: Partial<Material>, isNew: boolean): Promise<void> {
    const { material } = this.app.service
    const { id, cover, description, attribute, scope = 1 } = edit
    const name = isNew ? undefined : titleOf(edit.name)
    await material.update(id!, { cover, description, attribute, name })
    // Who may read a material that is there already isn't decided here, and would be forgotten.
    if (isNew && attribute) await material.editScope(id!, scope, attribute)
  }
}
