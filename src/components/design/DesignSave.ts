import { type ComponentPublicInstance, markRaw } from 'vue'
import { isSameSize, type PageSize } from '@/design/sizes'
import { titleOf } from '@/design/title'
import type { AttributeWord } from '@/framework/BaseConstant'
import type { Material } from '@/framework/records'
import { changeWord } from '../changeWord'
import { failWith, SaveFailure } from '../saveFailure'
import { GONE } from '../material/gone'
import { sendCover } from '../material/sendCover'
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
  /** Of the pages. */
  size: PageSize
  losesParts?: boolean
  /** Answers the address of a picture of the first page. */
  makeFace(): Promise<string>
  /** Stores the draft together with what `edit` says of a file that is just being sent. */
  keepDraft(): Promise<void> | void
}

type App = Pick<ComponentPublicInstance, 'const' | 'errorText' | 'service' | 'util'>

const NO_RIGHT = '你没有权限修改该样册'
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
  /** Said when the pictures can't be sent. */
  protected readonly picturesFailed: string = '处理图片失败！'
  private file: DesignFile | undefined
  /** The file is there, but not yet all else that is known of a new album. */
  private isBegun = false
  /** That the album has been given here. The person may choose another view since, which stays. */
  private storedSize: PageSize | undefined

  /** Takes the page that saves. */
  constructor({ service, util, errorText, const: constants }: App) {
    this.app = markRaw({ service, util, errorText, const: constants })
    this.uploads = markRaw(util.upload)
  }

  /** The size of the pages, while the stored album has another one. */
  newSize({ id, attribute }: Partial<Material>, size: PageSize): PageSize | undefined {
    const { getPageSize } = this.app.const.material.Attribute
    const stored = this.storedSize ?? (id ? getPageSize(attribute) : undefined)
    return stored && isSameSize(stored, size) ? undefined : size
  }

  /** Answers nothing when the save stopped; the person has been told. `edit` takes the saved state. */
  async save(
    design: Pages,
    edit: Partial<Material>,
    { size, losesParts, makeFace, keepDraft }: SaveOptions,
  ): Promise<SavedDesign | undefined> {
    if (this.isSaving) return undefined
    this.isSaving = true
    const { ui } = this.app.util
    try {
      if (losesParts) await ui.confirm('视频等内容保存后会丢失，是否继续？').catch(failWith(''))
      if (!edit.id) {
        this.isBegun = true
        await this.app.service.userGroup.requireGroup()
      }
      const newSize = this.newSize(edit, size)
      if (edit.id) this.storedSize ??= this.app.const.material.Attribute.getPageSize(edit.attribute)
      if (!this.isBegun) await this.readPresent(edit)
      this.upload.tiles = []
      this.isWriting = true
      const face = await this.sendCover(edit, makeFace)
      await this.sendMedia(design)
      this.file ??= markRaw(new DesignFile(this.app.service.material, edit, keepDraft))
      const name = this.nameOf(edit)
      await this.write(this.file, design, edit, name)
      this.isWriting = false
      if (this.isBegun) await this.storeFacts(edit, size, name)
      else await this.storeChanges(edit, newSize)
      this.isBegun = false
      this.storedSize = size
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

  /** What has been set elsewhere since the album was opened must not be undone. */
  private async readPresent(edit: Partial<Material>): Promise<void> {
    const { id, iPermissions, name, cover, attribute } = await this.app.service.material.getById(edit.id!)
    if (!id) throw GONE
    if (!iPermissions?.editContent) throw new SaveFailure(NO_RIGHT)
    Object.assign(edit, { name, cover, attribute })
  }

  protected async sendCover(edit: Partial<Material>, makeFace: () => Promise<string>): Promise<string> {
    let face = ''
    try {
      face = await makeFace()
      const send = (covers: string[]) => this.upload.send(this.uploads, covers, '封面')
      edit.cover = await sendCover(this.app, edit.cover || face, send, true)
    } catch (failure) {
      console.warn('cover', failure)
      await this.app.util.ui.alert('上传封面出错！')
    }
    return face
  }

  protected async sendMedia(design: Pages): Promise<void> {
    const local = design.getLocalImages()
    if (local.length === 0) return
    const remote = await this.upload.send(this.uploads, local).catch(failWith(this.picturesFailed))
    design.replaceLocalImageToRemote(
      local.map((address, index) => ({ local: address, remote: remote[index] })),
    )
  }

  private async write(
    file: DesignFile,
    design: Pages,
    edit: Partial<Material>,
    name?: string,
  ): Promise<void> {
    const content = (this.content = design.write())
    const send = this.send && ((replaced?: string) => this.send!(content, edit, replaced))
    await file.write(content, edit.cover, name, send).catch((failure) => {
      const isOutdated = [failure?.errorMessage, failure?.error_message].includes(OUTDATED)
      return failWith(isOutdated ? OUTDATED : '上传文件出错')(failure)
    })
  }

  /** Nothing for a design that nobody has named yet. */
  protected nameOf(edit: Partial<Material>): string | undefined {
    return edit.id ? `${titleOf(edit.name)}.ol` : undefined
  }

  /** An album that was there before keeps all else that is known of it. */
  private async storeChanges({ id, cover }: Partial<Material>, newSize?: PageSize): Promise<void> {
    const { material } = this.app.service
    if (!newSize) return void (await material.update(id!, { cover }))
    await changeWord(
      () => material.getById(id!),
      (word) => this.wordFor(word, newSize),
      (attribute) => material.update(id!, { cover, attribute }),
    )
  }

  /** What else is known of a new album. */
  private async storeFacts(edit: Partial<Material>, size: PageSize, name?: string): Promise<void> {
    const { material } = this.app.service
    const { id, cover, description } = edit
    // An earlier try may have arrived, and somebody have chosen since who may read it: the stricter choice holds.
    const present = await material.getById(id!)
    const scope = Math.max(present.scope ?? 1, edit.scope ?? 1)
    const attribute = this.wordFor(present.attribute || edit.attribute, size)
    await material.update(id!, { cover, description, attribute, name })
    if (attribute) await material.editScope(id!, scope, attribute)
  }

  private wordFor(attribute: AttributeWord, size: PageSize): number {
    return this.app.const.material.Attribute.withPageSize(attribute, size)
  }
}
