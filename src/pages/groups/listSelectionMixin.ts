import { defineComponent } from 'vue'
import type { BatchAction as FooterAction } from '@/components/indexed-list/VyIndexedListManage.vue'
import { closeOnBack } from '@/components/layer/closeOnBack'
import type { Next } from '@/components/scroll/VyScroll.vue'

/** Something that can be done to many entries of a list. */
export interface BatchAction extends FooterAction {
  /** What the button says that goes on from the ticked entries. */
  nextName?: string
  /** Entries are ticked first; then this runs. */
  afterCheckedFromList?(): unknown
}

/** By then the tap on the button below the list is over. */
const GROUPS_DELAY = 200

const noAction = (): Partial<BatchAction> => ({})

/** A page with a list whose entries can be ticked for a batch action. Its host has `fromCheckedList` and `cancelEdit`. */
export default defineComponent({
  data: () => ({
    /** Nothing is edited, the actions are offered, one has been taken, or it waits for ticks. */
    currentStatus: 'cancel' as 'cancel' | 'selectAction' | 'selectedAction' | 'selectFromList',
    currentAction: noAction(),
    state: 'loading' as 'loading' | 'ready' | 'failed',
    /** Counts the loads, to tell a late answer. */
    loads: 0,
    isGroupAdmin: false,
    /** The groups are shown into which people can be moved. */
    isShowGroups: false,
    /** A change is on its way. */
    isChanging: false,
  }),
  computed: {
    /** The back key ends it before it leaves the page. */
    isEditing(): boolean {
      return this.currentStatus !== 'cancel'
    },
    isFromListCanSelect(): boolean {
      return this.currentStatus === 'selectFromList'
    },
    isOnCheckFromList(): boolean {
      return !!this.currentAction.afterCheckedFromList
    },
    isOfferingActions(): boolean {
      return this.currentStatus === 'selectAction' || this.currentStatus === 'selectedAction'
    },
  },
  created() {
    closeOnBack(
      () => this.isEditing,
      () => (this as unknown as { cancelEdit(): void }).cancelEdit(),
    )
  },
  methods: {
    /** The list comes all at once. What is shown stays until the answer is there, and after a failure. */
    async loadList<Found>(
      read: () => Promise<Found>,
      take: (found: Found) => void,
      next?: Next,
      tell = (failure: unknown): unknown => this.ui.toast(this.errorText(failure)),
    ) {
      const load = ++this.loads
      try {
        const found = await read()
        if (load !== this.loads) return
        take(found)
        this.state = 'ready'
      } catch (failure) {
        if (load !== this.loads) return
        if (this.state === 'loading') this.state = 'failed'
        tell(failure)
      } finally {
        next?.('end')
      }
    },
    /** Whoever runs the group in which he works runs those below it, too. */
    async checkAdmin(groupId: number) {
      const { userGroup } = this.service
      const rootId = this.context.getCurrentGroupId()
      this.isGroupAdmin =
        (await userGroup.isGroupAdmin(groupId)) || (!!rootId && (await userGroup.isGroupAdmin(rootId)))
    },
    superReset() {
      this.currentStatus = 'selectedAction'
      this.currentAction = noAction()
    },
    confirmActionHandler(action: BatchAction) {
      this.currentStatus = action.afterCheckedFromList ? 'selectFromList' : 'selectedAction'
      this.currentAction = action
    },
    afterCheckedFromList() {
      const { fromCheckedList } = this as unknown as { fromCheckedList: unknown[] }
      if (fromCheckedList.length === 0) this.ui.toast('请先选中项目')
      else void this.currentAction.afterCheckedFromList?.()
    },
    openGroups() {
      setTimeout(() => (this.isShowGroups = true), GROUPS_DELAY)
    },
    /** One change at a time, of which lists learn by an event. Resolves with whether it was made; else the person knows why. */
    async change(
      event: 'staffChange' | 'refreshUser' | 'reloadLinkmanList',
      request: () => Promise<unknown>,
    ): Promise<boolean> {
      if (this.isChanging) return false
      this.isChanging = true
      try {
        await request()
        this.callEvent(event)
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
