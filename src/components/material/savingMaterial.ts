/*
 * Wraps the save of the mixed-in page in a group check before the store and two events after it.
 */
import { defineComponent } from 'vue'
import type { RawParams } from '@/framework/pages'
import savingPage from '../savingPage'

/** A saving page whose material shows on other pages, too. */
export default defineComponent({
  mixins: [savingPage],
  methods: {
    saveMaterial(store: () => Promise<RawParams>): Promise<void> {
      return this.save(async () => {
        await this.service.userGroup.requireGroup()
        const result = await store()
        // Reached only once the store has resolved, so a failed save sends neither event.
        this.callEvent('reloadMaterialList')
        this.callEvent('reloadMaterialDetail')
        return result
      })
    },
  },
})
