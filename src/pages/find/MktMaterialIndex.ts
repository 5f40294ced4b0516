import { defineComponent } from 'vue'
import MaterialIndex from './MaterialIndex.vue'

/** The same lists for markets, to be looked at only. */
export default defineComponent({
  name: 'MktMaterialIndex',
  extends: MaterialIndex,
  props: { isMarket: { type: Boolean, default: true } },
})
