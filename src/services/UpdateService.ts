import { BaseService } from '@/framework/BaseService'

interface VersionRecord {
  /** Such as "1.10.0". */
  app_version?: string
  /** The systems that the version is for, in lower case. */
  app_os?: string | string[]
}

/** Not a number where one of the three parts is missing, so that it is neither older nor newer. */
function toNumber(version: string): number {
  const [major, minor, patch] = version.split('.').map((part) => Number.parseInt(part))
  return major * 1e6 + minor * 1e3 + patch
}

/** Knows the newest version of the app. */
export class UpdateService extends BaseService {
  readonly versionUrl = `${this.config.url.uploadService}/drovane-rs/common/app/version`

  /** Rejects when there is nothing newer for this phone. */
  async checkUpdate(): Promise<VersionRecord> {
    const { version } = await this.getLocalVersion()
    const newest = await this.getNewVersion()
    return this.checkVersion(version, newest) ? newest : this.rejectResult({ errorMessage: '已经是最新版' })
  }

  checkVersion(version: string, { app_version, app_os }: VersionRecord): boolean {
    if (!app_version || !app_os?.includes(this.util.update.getProperty().os.toLowerCase())) return false
    return toNumber(app_version) > toNumber(version)
  }

  getNewVersion(): Promise<VersionRecord> {
    return this.output(this.request.getJSON(this.versionUrl))
  }

  async getLocalVersion(): Promise<{ version: string }> {
    return this.util.update.getProperty()
  }
}
