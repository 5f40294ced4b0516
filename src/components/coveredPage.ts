import { defineComponent } from 'vue'

/** A page on which something plays or moves. */
export default defineComponent({
  data: () => ({
    /** Another page lies over this one, or the app is in the background: nothing plays. */
    isCovered: false,
  }),
  onShow() {
    this.isCovered = false
  },
  onHide() {
    this.isCovered = true
  },
})
