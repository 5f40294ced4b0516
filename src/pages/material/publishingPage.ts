import { defineComponent, markRaw } from 'vue'
import askingPage from '@/components/askingPage'
import { LEAVES_EDITS, LEAVES_SAVE } from '@/components/design/albumRules'
import { DesignFile, type StoredMaterial } from '@/components/design/DesignFile'
import savingMaterial from '@/components/material/savingMaterial'
import type { Material } from '@/framework/records'
import type { ClearableField, MaterialDraft } from '@/services/material/MaterialEdits'
import type { PickedMedia } from '@/utils/Native'

const CLEARABLE: ClearableField[] = ['description', 'tag', 'location', 'startTime', 'endTime']

/** A page that makes a material of what the person picks on his phone. */
export default defineComponent({
  mixins: [askingPage, savingMaterial],
  data() {
    const stored: StoredMaterial = {}
    return {
      title: '',
      description: '',
      place: {} as Pick<Material, 'location' | 'lng' | 'lat'>,
      /** In the order of the pages. */
      media: [] as PickedMedia[],
      uploads: markRaw(this.util.upload),
      file: markRaw(new DesignFile(this.service.material, stored)),
      isAway: false,
    }
  },
  computed: {
    leavingQuestion(): string {
      if (this.isSaving) return LEAVES_SAVE
      const hasEdits = !!this.title || !!this.description || this.media.length > 0
      return hasEdits && !this.result ? LEAVES_EDITS : ''
    },
  },
  beforeUnmount() {
    this.isAway = true
    if (this.isSaving) this.ui.loading(false)
  },
  methods: {
    removeMedia(item: PickedMedia) {
      this.media = this.media.filter(({ url }) => url !== item.url)
    },
    /** Says what is being done, to somebody who is still there. Without a text it is over. */
    wait(text?: string) {
      if (!this.isAway) this.ui.loading(text)
    },
    /** Answers the id. However often it is tried, there is one material. */
    async make(draft: MaterialDraft, isLive = false, mode?: string): Promise<number> {
      const { material } = this.service
      const { content, cover, name } = material.createMaterial(draft, isLive, mode)
      const isNew = await this.file.write(content, cover, name, (replaced) =>
        replaced
          ? material.uploadOl(name, replaced, content, cover)
          : material.genMaterial(draft, isLive, mode),
      )
      const id = this.file.stored.id!
      // An earlier try had arrived after all, perhaps with other words.
      if (!isNew) {
        const { address: location, time, startTime = time } = draft
        const changed = { ...draft, cover, name, location, startTime }
        const emptied = CLEARABLE.filter((field) => !changed[field])
        await material.update(id, changed, emptied)
      }
      return id
    },
  },
})
