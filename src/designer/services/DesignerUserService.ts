import SparkMD5 from 'spark-md5'
import type { User } from '@/framework/records'
import { UserService } from '@/services/UserService'

/** The designer only reads the user that the main app stores, and looks at the companies he belongs to. */
export class DesignerUserService extends UserService {
  override async login(mobile: string, password: string): Promise<void> {
    await this.signIn({ mobile, password: SparkMD5.hash(password) })
  }

  protected override storeUser(): void {}

  override fillUserUnderline(user?: User | null): void {
    super.fillUserUnderline(user)
    for (const company of user?.belongs ?? []) super.fillUserUnderline(company)
  }

  override getUserCompany(user = this.context.user() || undefined): string | undefined {
    return user?.belongs?.length ? user.belongs[0].company : super.getUserCompany(user)
  }

  override getUserAddress(user = this.context.user() || undefined): string {
    return super.getUserAddress(user) || user?.belongs?.[0]?.address || ''
  }
}
