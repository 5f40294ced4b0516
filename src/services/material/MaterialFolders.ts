import { MaterialRecords } from './MaterialRecords'

type Id = number | string

interface Folder {
  id: number
  name: string
}

/** What the user puts materials into: folders, and the picks of a project. */
export class MaterialFolders extends MaterialRecords {
  getFolderList(): Promise<Folder[]> {
    return this.output(this.request.folderApi('get', { user_id: this.uid }))
  }

  addFolder(file_name: string): Promise<Folder> {
    return this.output(this.request.folderApi('add', { user_id: this.uid, name: file_name }))
  }

  renameFolder(file_id: Id, file_name: string): Promise<unknown> {
    const params = { user_id: this.uid, name: file_name, id: file_id }
    return this.output(this.request.folderApi('rename', params))
  }

  /** Deletes a folder. */
  delete(file_id: Id): Promise<unknown> {
    return this.output(this.request.folderApi('del', { user_id: this.uid, id: file_id }))
  }

  projectPick(etag: string): Promise<unknown> {
    return this.output(this.request.materialApi('projectPick', { materialUid: this.uid, etag }))
  }

  getProjectPick(): Promise<unknown> {
    return this.output(this.request.materialApi('getProjectPick', { materialUid: this.uid }))
  }

  createPickByEmail(
    materialUid: Id,
    etag: string,
    email: string,
    content: string,
    contact: object,
  ): Promise<unknown> {
    const params = { materialUid, etag, email, content, contact: JSON.stringify(contact) }
    return this.output(this.request.materialApi('createPickByEmail', params))
  }
}
