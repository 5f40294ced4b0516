import { defineComponent } from 'vue'
import type { BatchAction as FooterAction } from '@/components/indexed-list/VyIndexedListManage.vue'
import { LatestTurn } from '@/components/LatestTurn'
import { closeOnBack } from '@/components/layer/closeOnBack'
import type { Next } from '@/components/scroll/VyScroll.vue'

/** Something that can be done to many entries of a list. */
export interface BatchAction extends FooterAction {
  /** What the button says that goes on from the ticked entries. */
  nextName?: string
  /** Entries are ticked first; then this runs. */
  afterCheckedFromList?(): unknown
}

/** What the page's frame shows of it. */
export interface Batch {
  isEditing: boolean
  /** The actions are offered. */
  isOffering: boolean
  /** The one that waits for ticks. */
  action: Partial<BatchAction>
  /** How many entries are ticked. */
  count: number
}

/** By then the tap on the button below the list is over. */
const GROUPS_DELAY = 200

const noAction = (): Partial<BatchAction> => ({})

/** A page with a list whose entries can be ticked for a batch action. */
export default defineComponent({
  data: () => ({
    /** Nothing is edited, the actions are offered, one has been taken, or it waits for ticks. */
    currentStatus: 'cancel' as 'cancel' | 'selectAction' | 'selectedAction' | 'selectFromList',
    currentAction: noAction(),
    state: 'loading' as 'loading' | 'ready' | 'failed',
    loads: new LatestTurn(),
    isGroupAdmin: false,
    /** The groups are shown into which people can be moved. */
    isShowGroups: false,
    /** A change is on its way. */
    isChanging: false,
  }),
  computed: {
    /** The host's ticked entries. */
    fromCheckedList(): object[] {
      return []
    },
    /** The back key ends it before it leaves the page. */
    isEditing(): boolean {
      return this.currentStatus !== 'cancel'
    },
    isFromListCanSelect(): boolean {
      return this.currentStatus === 'selectFromList'
    },
    batch(): Batch {
      return {
        isEditing: this.isEditing,
        isOffering: this.currentStatus === 'selectAction' || this.currentStatus === 'selectedAction',
        action: this.currentAction,
        count: this.fromCheckedList.length,
      }
    },
  },
  created() {
    closeOnBack(
      () => this.isEditing,
      () => this.cancelEdit(),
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
      const isLatest = this.loads.begin()
      try {
        const found = await read()
        if (!isLatest()) return
        take(found)
        this.state = 'ready'
      } catch (failure) {
        if (!isLatest()) return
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
    /** The host's entries lose their ticks. */
    untick() {},
    /** Back to the choice of an action. */
    reset() {
      this.currentStatus = 'selectedAction'
      this.currentAction = noAction()
      this.untick()
    },
    cancelEdit() {
      this.reset()
      this.currentStatus = 'cancel'
    },
    confirmActionHandler(action: BatchAction) {
      this.currentStatus = action.afterCheckedFromList ? 'selectFromList' : 'selectedAction'
      this.currentAction = action
    },
    afterCheckedFromList() {
      if (this.fromCheckedList.length === 0) this.ui.toast('请先选中项目')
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
