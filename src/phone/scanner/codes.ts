import { BarcodeDetector, prepareZXingModule } from 'barcode-detector/ponyfill'
import wasm from 'zxing-wasm/reader/zxing_reader.wasm?url'

// Without this it would be fetched from another host.
prepareZXingModule({ overrides: { locateFile: () => wasm } })

const detector = new BarcodeDetector({ formats: ['qr_code'] })

/** The text of the first QR code in a picture or in what a video shows. */
export async function readQrCode(picture: Blob | HTMLVideoElement): Promise<string | undefined> {
  const [code] = await detector.detect(picture)
  return code?.rawValue
}
