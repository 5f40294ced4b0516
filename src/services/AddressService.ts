import { BaseService } from '@/framework/BaseService'
import type { RegionTree } from '@/framework/records'

/** The regions among which people choose an address. */
export class AddressService extends BaseService {
  /** By official codes, of which a part begins as the region around it: 330000, 330100, 330106. */
  async getProvinceCityDistrict(): Promise<RegionTree> {
    const { areaList } = await import('@vant/area-data')
    const regionsOf = (areas: Record<string, string>, prefix = ''): RegionTree =>
      Object.fromEntries(
        Object.entries(areas)
          .filter(([code]) => code.startsWith(prefix))
          .map(([code, name]) => [code, { name }]),
      )
    const provinces = regionsOf(areaList.province_list)
    for (const [province, region] of Object.entries(provinces)) {
      region.child = regionsOf(areaList.city_list, province.slice(0, 2))
      for (const [city, part] of Object.entries(region.child)) {
        part.child = regionsOf(areaList.county_list, city.slice(0, 4))
      }
    }
    return provinces
  }
}
