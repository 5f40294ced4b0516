import { showLayer } from '../layers/layers'

/** Resolves with the text of a QR code, without a value when the person leaves the scanner. */
export function scanQrCode(): Promise<string | undefined> {
  return showLayer<string>(() => import('./Scanner.vue'))
}
