import { defineComponent } from 'vue'
import type { Department, Employee } from '@/services/CompanyGroupService'
import listSelectionMixin from './listSelectionMixin'

/** A page with staff that can be moved between departments. */
export default defineComponent({
  mixins: [listSelectionMixin],
  data: () => ({
    staffs: [] as Employee[],
    /** The departments into which people can be moved. */
    groups: [] as Department[],
    state: 'loading' as 'loading' | 'ready' | 'failed',
    isGroupAdmin: false,
    isShowGroups: false,
    /** A change is on its way. */
    isChanging: false,
  }),
  computed: {
    fromCheckedList(): Employee[] {
      return this.staffs.filter(({ selected }) => selected)
    },
    fromCheckedIds(): number[] {
      return this.fromCheckedList.map(({ uid }) => uid)
    },
    toCheckedIds(): number[] {
      return this.groups.filter(({ selected }) => selected).map(({ id }) => id)
    },
  },
  methods: {
    /** Whoever is ticked stays so. */
    takeStaffs(staffs: Employee[]) {
      const ticked = new Set(this.fromCheckedIds)
      for (const staff of staffs) staff.selected = ticked.has(staff.uid)
      this.staffs = staffs
    },
    reset() {
      this.superReset()
      for (const entry of [...this.staffs, ...this.groups]) entry.selected = false
    },
    cancelEdit() {
      this.reset()
      this.currentStatus = 'cancel'
    },
    openGroups() {
      setTimeout(() => (this.isShowGroups = true), 200)
    },
    /** One change at a time. Resolves with whether it was made; the person has been told why not. */
    async change(request: () => Promise<unknown>): Promise<boolean> {
      if (this.isChanging) return false
      this.isChanging = true
      try {
        await request()
        this.callEvent('staffChange')
        return true
      } catch (failure) {
        this.ui.toast(this.errorText(failure))
        return false
      } finally {
        this.isChanging = false
      }
    },
  },
})
