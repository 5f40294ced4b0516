import { MaterialService } from '@/services/MaterialService'
import { storeObject } from '@/utils/upload/objects'

export interface SignInCode {
  /** With it this window asks whether the code has been confirmed. Nobody else gets to see it. */
  token: string
  /** Stands in the picture, or is typed into the phone. */
  qrToken: string
}

export interface SignedIn {
  state: 'confirmed'
  session: string
  userName: string
  /** Where the files go; absent for the user's own space. */
  groupName?: string
}

export class ConsoleMaterialService extends MaterialService {
  newSignInCode(): Promise<SignInCode> {
    return this.output(this.request.postJSON(this.codeAddress()))
  }

  /** Rejects once the code has expired. */
  askSignInCode({ token }: SignInCode): Promise<{ state: 'new' | 'scanned' } | SignedIn> {
    return this.output(this.request.getJSON(`${this.codeAddress()}/${token}`))
  }

  /** Answers the file's MD5. */
  storeFile(file: File, onProgress: (sent: number, size: number) => void): Promise<string> {
    return storeObject(file, onProgress)
  }

  /** Makes a material of a stored file, and answers its name. One that is there already stays as it is. */
  async publishFile(etag: string): Promise<string | undefined> {
    const id = await this.modifyMaterialInfo(etag, {})
    const material = await this.output<{ name: string } | undefined>(
      this.request.materialApi('get_by_id', { id }),
    )
    return material?.name
  }

  private codeAddress(): string {
    return `${this.config.url.uploadService}/local/qr`
  }
}
