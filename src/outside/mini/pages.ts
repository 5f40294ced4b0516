/*
 * Turns the path and parameters of a mini-program address into a page to show. The first word of
 * the path picks an entry of PAGES, and an unknown word gives undefined. The entry's read fetches
 * the records through the registries and answers a view with its props, so the view starts with
 * its data at hand.
 */
import { type Component, markRaw } from 'vue'
import { GONE } from '@/components/material/gone'
import LiveStage from '@/components/material/LiveStage.vue'
import type { UserGroup } from '@/framework/records'
import { registries } from '@/framework/registries'
import ContactCard from './ContactCard.vue'
import GroupContact from './GroupContact.vue'
import HomePage from './HomePage.vue'

type Params = Record<string, string | undefined>

/** A page with all that it shows. */
export interface ReadPage {
  view: Component
  props: object
}

interface PageEntry {
  title: string
  /** Rejects with the reason when there is nothing to show. */
  read(params: Params): Promise<ReadPage>
}

/**
 * markRaw keeps Vue from making the component definition reactive when the answer is stored in
 * reactive state, which would cost time and bring a warning.
 */
const show = (view: Component, props: object): ReadPage => ({ view: markRaw(view), props })

/**
 * Rejects without asking the service when the id is absent or empty, and also when the answer has
 * no id, so callers can rely on a real group.
 */
async function readGroup(id?: string): Promise<UserGroup> {
  const group = id ? await registries.service.userGroup.getGroup(id) : undefined
  if (!group?.id) throw { errorMessage: '群组不存在' }
  return group
}

/** What the app opens in the mini-program, by the first word of the path. */
export const PAGES: Record<string, PageEntry | undefined> = {
  'link-man-detail': {
    title: '名片',
    async read({ uid, gid }) {
      // A uid takes precedence: the group's card is read only when there is none, and then gid
      // must lead to a group.
      if (!uid) return show(GroupContact, { group: await readGroup(gid) })
      const { manager, user: people } = registries.service
      const user = await manager.getByUid(uid)
      people.fillUserUnderline(user)
      return show(ContactCard, { user })
    },
  },
  home: {
    title: '主页',
    // A gid is looked at first, and one that leads to no group rejects even if a uid came with it.
    // A group that is not of a group type is passed over, and the home page of the user with that
    // uid is shown.
    async read({ uid, gid }) {
      const group = gid ? await readGroup(gid) : undefined
      const isShared = group && registries.const.userGroup.Type.isGroupType(group.type)
      if (isShared) {
        const banner = typeof group.ext === 'object' ? group.ext.banner : undefined
        return show(HomePage, { group, banner })
      }
      const user = await registries.service.customer.getUserById(uid!)
      if (!user?.id) throw { errorMessage: '用户不存在' }
      return show(HomePage, { user, banner: user.userExt?.banner })
    },
  },
  live: {
    title: '服务窗',
    async read({ id }) {
      const material = await registries.service.material.getById(id!, true)
      // A material without an id counts as gone, so LiveStage is not shown without one.
      if (!material.id) throw GONE
      return show(LiveStage, { material })
    },
  },
}
