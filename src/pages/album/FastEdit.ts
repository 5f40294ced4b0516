import { defineComponent } from 'vue'
import AlbumEditor from './AlbumEditor.vue'

/** The album editor for photos alone. */
export default defineComponent({
  name: 'FastEdit',
  extends: AlbumEditor,
  props: { isFast: { type: Boolean, default: true } },
})
