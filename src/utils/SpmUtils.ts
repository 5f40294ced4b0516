import { registries } from '@/framework/registries'

const LOCATION_ARRAY = [
  ['product', 'productModule', 'productPage', 'productObj'],
  ['channel'],
  ['mia', 'openCode', 'popcornId'],
] as const

export type Spm = Partial<Record<(typeof LOCATION_ARRAY)[number][number], string | number>>

export interface MarketingFields {
  open_code?: string
  channel_name?: string
  product?: string
  sharer_code?: string
}

/** The code in every shared link that tells where its visitors come from. */
export class SpmUtils {
  readonly LOCATION_ARRAY = LOCATION_ARRAY
  readonly SPLIT = ':'
  readonly SPLIT_CHILD = '.'
  readonly CURRENT_APP_PRODUCT_CODE = '35'
  readonly DEFAULT = '0'

  /** The signed-in user's code. His share code and the product go into the given record. */
  createSpm(spmObj?: Spm | null): string {
    const spm = spmObj ?? {}
    spm.mia = (registries.context.user() || undefined)?.mia
    spm.product = this.CURRENT_APP_PRODUCT_CODE
    return this.encode(spm)!
  }

  encode(spm?: Spm | null): string | null {
    if (spm === null) return null
    return LOCATION_ARRAY.map((group) =>
      group.map((member) => spm?.[member] || this.DEFAULT).join(this.SPLIT_CHILD),
    ).join(this.SPLIT)
  }

  decode(text?: string | null): Spm {
    const spm: Spm = {}
    if (!text) return spm
    const groups = text.split(this.SPLIT).map((group) => group.split(this.SPLIT_CHILD))
    LOCATION_ARRAY.forEach((members, group) =>
      members.forEach((member, index) => {
        const value = groups[group]?.[index]
        if (value !== undefined) spm[member] = value
      }),
    )
    return spm
  }

  /** Without a record, those of the link that brought the person here a short while ago. */
  getMktBizLogParam(spmObj?: Spm | null): MarketingFields {
    const hasMembers = !!spmObj && Object.keys(spmObj).length > 0
    const { openCode, channel, product, mia } = hasMembers ? spmObj : this.decode(registries.context.spm())
    const fields = { open_code: openCode, channel_name: channel, product, sharer_code: mia }
    return Object.fromEntries(
      Object.entries(fields).filter(([, value]) => value && value !== this.DEFAULT),
    ) as MarketingFields
  }
}
