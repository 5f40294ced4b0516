import { defineComponent } from 'vue'
import type { UserGroup, UserGroupExt } from '@/framework/records'

const UPLOAD_FAILED = '上传群组头像失败！请检查网络是否正常'

/** A page on which those who manage a group change how it presents itself. */
export default defineComponent({
  data: () => ({
    group: undefined as UserGroup | undefined,
    isGroupAdmin: false,
    isUploading: false,
  }),
  methods: {
    /** Shows the group as it is stored now. What can't be had stays as it is. */
    async readGroup() {
      const groups = await this.service.userGroup.getAllRootGroupList().catch(() => [])
      this.group = groups.find(({ id }) => id === this.group?.id) ?? this.group
    },
    /** Only what changes is sent: the rest of the record may be old by now. */
    async store(fields: Partial<UserGroup & UserGroupExt>) {
      try {
        await this.service.userGroup.updateUserGroup({ id: this.group!.id, ...fields })
      } finally {
        // It may be stored although its answer got lost.
        this.callEvent('refreshUser')
      }
    },
    async change(fields: Partial<UserGroup>) {
      await this.store(fields)
      Object.assign(this.group!, fields)
    },
    async editAvatar() {
      if (!this.isGroupAdmin || this.isUploading) return
      this.isUploading = true
      try {
        const logo = await this.service.userGroup.uploadImage()
        if (!logo) return
        await this.change({ logo })
        this.ui.toast('更新群组头像成功！')
      } catch {
        this.ui.toast(UPLOAD_FAILED)
      } finally {
        this.isUploading = false
      }
    },
  },
})
