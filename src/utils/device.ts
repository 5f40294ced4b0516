import { readSystemInfo } from '@/phone/systemInfo'

export interface DeviceInfo {
  IMEI: string
  IMSI: string
  Model: string
  Vendor: string
  UUID: string
  /** In physical pixels. */
  Screen: string
  DPI: string
  OS: { Language: string; Version: string; Name: string; Vendor: string }
  NetworkInfo: string
}

const NETWORKS: Record<string, string | undefined> = {
  none: '未连接网络',
  ethernet: '有线网络',
  wifi: 'WiFi网络',
}

/** Of a cellular network browsers tell how fast it is at the moment, but not which generation. */
function readNetwork(): string {
  const { connection, onLine } = navigator as Navigator & { connection?: { type?: string } }
  return NETWORKS[onLine ? (connection?.type ?? '') : 'none'] ?? '未知网络'
}

const SYSTEMS = [
  { name: 'Android', version: /Android ([\d.]+)/ },
  { name: 'iOS', version: /OS ([\d_]+) like Mac/ },
]

function readSystem(): { Version: string; Name: string } {
  for (const { name, version } of SYSTEMS) {
    const found = version.exec(navigator.userAgent)
    if (found) return { Version: found[1].replaceAll('_', '.'), Name: name }
  }
  return { Version: '', Name: '' }
}

/** What is known of the phone. What a browser keeps to itself is an empty text. */
export default class {
  getDeviceInfo(): DeviceInfo {
    const { model, language } = readSystemInfo()
    const pixels = (length: number) => Math.round(length * devicePixelRatio)
    return {
      IMEI: '',
      IMSI: '',
      Model: model,
      Vendor: '',
      UUID: '',
      Screen: `${pixels(screen.width)}x${pixels(screen.height)}`,
      DPI: '',
      OS: { Language: language, ...readSystem(), Vendor: '' },
      NetworkInfo: readNetwork(),
    }
  }

  /** Only a shell on an Android phone can put an icon on its home screen. */
  createShortcut(_name: string, _icon: string): Promise<never> {
    return Promise.reject(new Error('浏览器不能创建桌面快捷方式'))
  }
}
