import { defineComponent } from 'vue'
import type { RawParams } from '@/framework/pages'
import { SaveFailure } from './saveFailure'

/**
 * A page that stores what it holds and then closes. After a failure it stays open with everything in it. Who leaves
 * during a save stays where he went: the save goes on, and closes no page but its own.
 */
export default defineComponent({
  data: () => ({
    isSaving: false,
    /** What the page hands back, once everything is stored. */
    result: undefined as RawParams | undefined,
  }),
  methods: {
    /** One save at a time. Rejects with what made it fail. */
    async save(store: () => Promise<RawParams>) {
      if (this.isSaving || this.result) return
      this.isSaving = true
      try {
        this.result = await store()
      } finally {
        this.isSaving = false
      }
      this.closeSaved()
    },
    /** The same for a page that only says what went wrong. */
    async saveOrTell(store: () => Promise<RawParams>) {
      try {
        await this.save(store)
      } catch (failure) {
        this.ui.toast(this.failureText(failure))
      }
    },
    failureText(failure: unknown): string {
      return failure instanceof SaveFailure ? failure.message : this.errorText(failure)
    },
    /** Another page may lie over this one: then it closes as soon as that one is gone. */
    closeSaved() {
      if (this.result && this.isInFront()) this.goBack(this.result)
    },
  },
  onShow() {
    this.closeSaved()
  },
})
