import { defineComponent, markRaw } from 'vue'
import { GONE } from '@/components/material/gone'
import { ReadingTime, type Stay } from '@/components/material/ReadingTime'
import type { Material } from '@/framework/records'
import type { SharedMaterial } from '@/utils/Native'
import coveredPage from '../coveredPage'

const FIRST_LOOK = 2_000
const LOOK = 10_000
const DELETED_NOTICE = 500

/** What a closing page may tell of a material. */
export interface MaterialResult {
  deleted?: boolean
  id?: number
  /** How many pages it has closed. */
  delta?: number
}

/**
 * What the pages that show one material have in common: its record, the visit that is counted, the full
 * presentation that begins by itself, and the ways out.
 */
export default defineComponent({
  mixins: [coveredPage],
  data() {
    return {
      material: {} as Partial<Material>,
      loads: 0,
      /** The full presentation: little but the material itself. */
      full: false,
      timer: 0,
      reading: markRaw(new ReadingTime((stay) => this.sendStay(stay))),
    }
  },
  computed: {
    /** What the reader has before him. */
    shown(): Partial<Material> {
      return this.material
    },
  },
  watch: {
    isCovered(isCovered: boolean) {
      if (isCovered) this.reading.rest()
      else this.reading.goOn()
    },
    full() {
      this.timeToHide(LOOK)
    },
  },
  beforeUnmount() {
    this.loads++
    this.clearTimer()
    this.reading.report()
  },
  methods: {
    /** Rejects with `GONE` for a deleted material. False when the page has meanwhile asked again or closed. */
    async fetchMaterial(id: number, isConsumer = false): Promise<boolean> {
      const load = ++this.loads
      try {
        const material = await this.service.material.getById(id, isConsumer, isConsumer)
        if (load !== this.loads) return false
        if (!material.id || material.status === this.const.material.Status.DEL.value()) throw GONE
        this.material = material
        return true
      } catch (failure) {
        if (load !== this.loads) return false
        throw failure
      }
    },

    beginVisit() {
      this.reading.begin()
      this.timeToHide(FIRST_LOOK)
    },
    /** The person is back from a page that he opened here. */
    resumeVisit() {
      this.timeToHide(LOOK)
    },
    sendStay(stay: Stay) {
      const { frontendTrace, service, shown } = this
      if (shown.id) service.material.sendStay(frontendTrace.getInstance(), shown, stay)
    },

    timeToHide(ms: number) {
      this.clearTimer()
      if (!this.full) this.timer = window.setTimeout(() => (this.full = true), ms)
    },
    clearTimer() {
      clearTimeout(this.timer)
    },

    async toShare({ material }: { material: SharedMaterial }) {
      await this.util.native.shareMaterial(material)
      this.service.material.sendMaterialShareStat(this.frontendTrace.getInstance(), material)
    },
    back() {
      this.callEvent('closeLive')
      this.goBack()
    },
    /** Tells why there is nothing to show, and leaves. */
    async leaveBecause(failure: unknown) {
      if (!this.isInFront()) return
      await this.ui.alert(this.errorText(failure))
      if (this.isInFront()) this.back()
    },
    /** Whoever closes two pages at once has mostly closed the deleted material's page himself. */
    leaveIfDeleted({ deleted, delta = 1, id }: MaterialResult): boolean {
      const isOther = delta > 1 && id !== this.material.id
      if (!deleted || isOther || !this.isInFront()) return false
      setTimeout(() => this.isInFront() && this.back(), DELETED_NOTICE)
      return true
    },
  },
})
