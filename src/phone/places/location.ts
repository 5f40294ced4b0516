import type { Place } from './places'

export interface Position {
  coords: { longitude: number; latitude: number; accuracy: number }
  timestamp: number
  /** Texts are empty where nothing known lies near. */
  address: { province: string; city: string; district: string; street: string }
}

export interface Located {
  success: boolean
  lng?: number
  lat?: number
  /** Empty where nothing known lies near. */
  address: string
}

/** Up to these distances in km, a place tells the district and the city of where one is. */
const IN_DISTRICT = 2
const IN_CITY = 25
const KM_PER_DEGREE = 111.2
const TIMEOUT = 10_000

const FAILURES: Record<number, string> = {
  1: '请允许使用位置信息',
  2: '暂时无法获取位置',
  3: '获取位置超时',
}

/** The table comes when it is needed. */
const loadPlaces = async () => (await import('./places')).places

/** Good for the short distances in question. */
function distance(place: Place, lng: number, lat: number): number {
  const east = (place.lng - lng) * Math.cos((lat * Math.PI) / 180)
  return Math.hypot(east, place.lat - lat) * KM_PER_DEGREE
}

async function nearestPlace(lng: number, lat: number): Promise<{ place: Place; km: number }> {
  return (await loadPlaces())
    .map((place) => ({ place, km: distance(place, lng, lat) }))
    .reduce((nearest, other) => (other.km < nearest.km ? other : nearest))
}

/** Rejects with a record of `code` and `message`. */
export async function readPosition(): Promise<Position> {
  const { coords, timestamp } = await new Promise<GeolocationPosition>((resolve, reject) => {
    navigator.geolocation.getCurrentPosition(
      resolve,
      ({ code }) => reject({ code, message: FAILURES[code] ?? FAILURES[2] }),
      { timeout: TIMEOUT, maximumAge: 60_000 },
    )
  })
  const { longitude, latitude, accuracy } = coords
  const { place, km } = await nearestPlace(longitude, latitude)
  const { province, city, district, name } = place.address
  return {
    coords: { longitude, latitude, accuracy },
    timestamp,
    address: {
      province: km < IN_CITY ? province : '',
      city: km < IN_CITY ? city : '',
      district: km < IN_DISTRICT ? district : '',
      street: km < IN_DISTRICT && district ? `${name}附近` : '',
    },
  }
}

export async function locate(): Promise<Located> {
  try {
    const { coords, address } = await readPosition()
    const { province, city, district, street } = address
    return {
      success: true,
      lng: coords.longitude,
      lat: coords.latitude,
      address: (province === city ? '' : province) + city + district + street,
    }
  } catch (error) {
    console.warn('location', (error as { message?: string }).message)
    return { success: false, address: '' }
  }
}

/** Every word of the text stands somewhere in a place's name or address. Those whose name begins with it come first. */
export async function searchPlaces(text: string): Promise<Place[]> {
  const words = text.toLowerCase().split(/\s+/).filter(Boolean)
  if (words.length === 0) return []
  const found = (await loadPlaces()).filter(({ address }) => {
    const all = Object.values(address).join(' ').toLowerCase()
    return words.every((word) => all.includes(word))
  })
  const rank = ({ address }: Place) => {
    const index = address.name.toLowerCase().indexOf(words[0])
    return index < 0 ? Infinity : index
  }
  return found.sort((one, other) => (rank(one) === rank(other) ? 0 : rank(one) - rank(other)))
}
