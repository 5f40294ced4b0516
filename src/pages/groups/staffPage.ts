import { type ComponentPublicInstance, defineComponent } from 'vue'
import type { Department, Employee } from '@/services/CompanyGroupService'
import listSelectionMixin from './listSelectionMixin'

/**
 * What to raise when people have left the company. Who has removed himself works in another group from now on, and
 * can't read the lists of this one any more.
 */
export const leavingEvent = ({ context }: Pick<ComponentPublicInstance, 'context'>, uids: number[]) =>
  uids.includes(context.userId()!) ? 'refreshUser' : 'staffChange'

/** A page with staff that can be moved between departments. */
export default defineComponent({
  mixins: [listSelectionMixin],
  data: () => ({
    staffs: [] as Employee[],
    /** The departments into which people can be moved. */
    groups: [] as Department[],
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
    untick() {
      for (const entry of [...this.staffs, ...this.groups]) entry.selected = false
    },
  },
})
