import { type Component, markRaw } from 'vue'
import { GONE } from '@/components/material/gone'
import LiveMedia from '@/components/material/LiveMedia.vue'
import { registries } from '@/framework/registries'

type Params = Record<string, string | undefined>

/** A page with all that it shows. */
export interface ReadPage {
  view: Component
  props: object
}

interface PageEntry {
  title: string
  /** Rejects with the reason when there is nothing to show. */
  read(params: Params): Promise<ReadPage>
}

/** What the app opens in the mini-program, by the first word of the path. */
export const PAGES: Record<string, PageEntry | undefined> = {
  live: {
    title: '服务窗',
    async read({ id }) {
      const material = await registries.service.material.getById(id!, true)
      if (!material.id) throw GONE
      return { view: markRaw(LiveMedia), props: { material } }
    },
  },
}
