import { defineComponent } from 'vue'
import type { Material } from '@/framework/records'
import type { SharedMaterial } from '@/utils/Native'

const FIRST_LOOK = 2_000
const LOOK = 10_000
const DELETED_NOTICE = 500

/** Why a material that once was there can't be shown. */
export const GONE = { errorMessage: '样册不存在或已删除' }

/** What a closing page may tell of a material. */
export interface MaterialResult {
  deleted?: boolean
  /** How many pages it has closed. */
  delta?: number
}

/**
 * What the pages that show one material have in common: the visit that is counted, the full presentation
 * that begins by itself, and the ways out. A page calls `endVisit` in its `beforeBack`.
 */
export default defineComponent({
  data: () => ({
    /** The full presentation: little but the material itself. */
    full: false,
    timer: 0,
    /** 0 while no visit is counted. */
    currentTimestamp: 0,
  }),
  watch: {
    full() {
      this.timeToHide(LOOK)
    },
  },
  beforeUnmount() {
    this.clearTimer()
  },
  methods: {
    beginVisit() {
      this.currentTimestamp = Date.now()
      this.timeToHide(FIRST_LOOK)
    },
    /** The person is back from a page that he opened here: the time there does not count. */
    resumeVisit() {
      this.currentTimestamp = Date.now()
      this.timeToHide(LOOK)
    },
    endVisit(material: Partial<Material>) {
      this.clearTimer()
      if (!material.id || !this.currentTimestamp) return
      const { frontendTrace, service, currentTimestamp } = this
      service.material.sendPv(frontendTrace.getInstance(), material, Date.now() - currentTimestamp)
      this.currentTimestamp = 0
    },

    timeToHide(ms: number) {
      this.clearTimer()
      if (!this.full) this.timer = window.setTimeout(() => (this.full = true), ms)
    },
    clearTimer() {
      clearTimeout(this.timer)
    },

    /** Results reach every living page, those behind and the one that is just closing too. */
    isInFront(): boolean {
      return this.util.helper.getCurrentRoute() === this.$currentRoute
    },
    toShare({ material }: { material: SharedMaterial }) {
      void this.util.native.shareMaterial(material)
    },
    back() {
      this.callEvent('closeLive')
      this.goBack()
    },
    /** Rejects with `GONE` for a material that was deleted. */
    async fetchMaterial(id: number, isConsumer = false): Promise<Material> {
      const material = await this.service.material.getById(id, isConsumer, isConsumer)
      const isGone = !material.id || material.status === this.const.material.Status.DEL.value()
      if (isGone) throw GONE
      return material as Material
    },
    /** Tells why there is nothing to show, and leaves. */
    async leaveBecause(failure: unknown) {
      if (!this.isInFront()) return
      await this.ui.alert(this.errorText(failure))
      if (this.isInFront()) this.back()
    },
    /** Whoever closes two pages at once has closed the deleted material's page himself. */
    leaveIfDeleted({ deleted, delta = 1 }: MaterialResult): boolean {
      if (!deleted || delta > 1 || !this.isInFront()) return false
      setTimeout(() => this.isInFront() && this.back(), DELETED_NOTICE)
      return true
    },
  },
})
