import { defineComponent, markRaw } from 'vue'
import { LatestTurn } from '@/components/LatestTurn'
import { GONE } from '@/components/material/gone'
import { ReadingTime } from '@/components/material/ReadingTime'
import { askScope } from '@/components/material/settings/askScope'
import type { Material } from '@/framework/records'
import type { Stay } from '@/services/material/MaterialStatistics'
import type { SharedMaterial } from '@/utils/Native'
import coveredPage from '@/components/coveredPage'

const FIRST_LOOK = 2_000
const LOOK = 10_000
const DELETED_NOTICE = 500

/** What a closing page may tell of a material. */
export interface MaterialResult {
  deleted?: boolean
  id?: number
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
      loads: markRaw(new LatestTurn()),
      /** The full presentation: little but the material itself. */
      full: false,
      timer: 0,
      /** Undefined until it is known whether the reader has to leave his contact data first. */
      isShowPickCond: undefined as boolean | undefined,
      isViewNoted: false,
      isAskingToShare: false,
      reading: markRaw(new ReadingTime((stay) => this.sendStay(stay))),
    }
  },
  computed: {
    /** What the reader has before him: nothing before he has left the data that are asked for. */
    shown(): Partial<Material> {
      return this.isShowPickCond === false ? this.material : {}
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
    this.loads.stop()
    this.clearTimer()
    this.reading.report()
  },
  methods: {
    /** Rejects with `GONE` for a deleted material. False when the page has meanwhile asked again or closed. */
    async fetchMaterial(id: number, isConsumer = false): Promise<boolean> {
      const isLatest = this.loads.begin()
      try {
        const material = await this.service.material.getById(id, isConsumer, isConsumer)
        if (!isLatest()) return false
        if (!material.id || material.status === this.const.material.Status.DEL.value()) throw GONE
        this.material = material
        return true
      } catch (failure) {
        if (!isLatest()) return false
        throw failure
      }
    },

    onCheck(isNeeded: boolean) {
      this.isShowPickCond = isNeeded
      const { id, iPermissions } = this.material
      if (isNeeded || this.isViewNoted || !iPermissions?.consumer) return
      this.isViewNoted = true
      // Without it the material is missing in the reader's history, which he can do without.
      this.service.material.viewMaterial(id!).catch(() => {})
    },
    onAllowed(isAllowed: boolean) {
      if (!isAllowed) return this.back()
      const { id, iPermissions } = this.material
      void this.fetchMaterial(id!, iPermissions?.consumer).catch(this.leaveBecause)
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
      if (this.isAskingToShare) return
      this.isAskingToShare = true
      const isToBeShared = await this.isToBeShared(material).finally(() => (this.isAskingToShare = false))
      if (!isToBeShared) return
      await this.util.native.shareMaterial(material)
      this.service.material.sendMaterialShareStat(this.frontendTrace.getInstance(), material)
    },
    /** Whoever gets a link that leads to nothing believes that the app is broken. */
    async isToBeShared({ scope, iPermissions }: Partial<Material>): Promise<boolean> {
      const { PRIVATE, AUTHORIZE } = this.const.material.Scope
      const closed = [PRIVATE, AUTHORIZE].find((each) => each.value() === scope)
      if (!closed) return true
      const notice = `可见范围是“${closed.cname()}”，客户打开链接后看不到内容。`
      if (!iPermissions?.editScope) return this.ui.isConfirmed(`${notice}仍要分享吗？`)
      const buttons = { ok: '修改可见范围', cancel: '仍然分享' }
      const { confirm, isLeft } = await this.ui.alert(notice, '提示', buttons)
      if (!confirm) return !isLeft
      const chosen = await askScope(this, this.material)
      if (!chosen) return false
      Object.assign(this.material, chosen)
      return ![PRIVATE, AUTHORIZE].some((each) => each.value() === chosen.scope)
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
    leaveIfDeleted({ deleted, id }: MaterialResult): boolean {
      const isOther = id !== undefined && id !== this.material.id
      if (!deleted || isOther || !this.isInFront()) return false
      setTimeout(() => this.isInFront() && this.back(), DELETED_NOTICE)
      return true
    },
  },
})
