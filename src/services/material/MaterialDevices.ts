import { MaterialRecords } from './MaterialRecords'

export interface DeviceClient {
  clientId: string
  /** What it was last told to play, and how. */
  etag?: string
  playCtrl?: number | string
}

/** The devices that show materials, and how the user signs in on them. */
export class MaterialDevices extends MaterialRecords {
  /** The devices on which the user is signed in. */
  listClient(clientId?: string): Promise<DeviceClient[]> {
    return this.deviceList(clientId || undefined)
  }

  deviceList(clientId?: string): Promise<DeviceClient[]> {
    return this.output(this.request.managerApi('passport.listClient', { clientId }))
  }

  /** Tells the device that its code has been scanned. */
  qrcodeLogin(qrToken: string): Promise<unknown> {
    return this.output(this.request.managerApi('passport.qrCodeLogining', { qrToken }))
  }

  confirmQRCodeLogin(qrToken: string): Promise<unknown> {
    const mia = (this.context.user() || undefined)?.mia
    return this.output(this.request.managerApi('passport.confirmQRCodeLogin', { qrToken, mia }))
  }

  /** Play control 1 repeats the material, 2 the whole list. */
  ctrlClient(
    clientId: string,
    etag: string,
    playCtrl?: number | null,
    conditionalPick?: unknown,
  ): Promise<unknown> {
    const client = JSON.stringify({ etag, playCtrl: playCtrl || '', conditionalPick: conditionalPick || '' })
    return this.output(this.request.managerApi('passport.ctrlClient', { clientId, client }))
  }
}
