import { defineComponent } from 'vue'
import { closeOnBack } from './layer/closeOnBack'

/** A page that holds work which would be lost. While it has a question, it asks that before it is left. */
export default defineComponent({
  computed: {
    leavingQuestion: (): string => '',
  },
  created() {
    closeOnBack(
      () => !!this.leavingQuestion,
      () => this.leave(),
    )
  },
  methods: {
    leave() {
      this.goBack()
    },
  },
  async beforeBack(done?: () => void) {
    const isSure = !done || !this.leavingQuestion || (await this.ui.isConfirmed(this.leavingQuestion))
    // It may have closed itself meanwhile.
    if (isSure && this.isInFront()) done?.()
  },
})
