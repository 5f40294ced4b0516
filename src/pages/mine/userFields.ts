import SparkMD5 from 'spark-md5'
import type { FieldKind } from '@/components/forms/FieldEditor.vue'
import type { User } from '@/framework/records'
import type { ProfileChange, UserService } from '@/services/UserService'

/** A user with what he may have told beyond his card. */
export type EditedUser = Partial<User> & {
  tags?: string[]
  contacter?: string
  home?: string
  about?: string
}

interface Field {
  label: string
  /** How the text is checked. */
  kind?: FieldKind
  /** The text to start with, where it isn't the record's entry of the field's name. */
  read?: (user: EditedUser, service: UserService) => string
  /** What is stored, where it isn't the text under the field's name. */
  change?: (text: string) => ProfileChange
}

/** What can be changed of a user, by the name under which it is edited. */
const userFields: Record<string, Field> = {
  name: { label: '名称' },
  job: { label: '职务' },
  userContactPhone: {
    label: '手机',
    kind: 'phone',
    read: (user, service) => service.getUserMobile(user as User),
    change: (text) => ({ userContactPhone: [text], contactPhone: [text] }),
  },
  userContactEmail: {
    label: '邮箱',
    kind: 'email',
    read: (user, service) => service.getUserEmail(user as User),
    change: (text) => ({ userContactEmail: [text], contactEmail: [text] }),
  },
  wxid: { label: '微信' },
  sign: { label: '签名' },
  // A stored digest would be digested again.
  password: {
    label: '密码',
    kind: 'password',
    read: () => '',
    change: (text) => ({ password: SparkMD5.hash(text) }),
  },
  company: { label: '组织名称' },
  address: { label: '地址' },
  contacter: { label: '联系人' },
  contactPhone: {
    label: '联系电话',
    kind: 'phone',
    read: (user) => user.contact_phone?.[0] ?? '',
    change: (text) => ({ contactPhone: [text] }),
  },
  contactEmail: {
    label: '邮箱',
    kind: 'email',
    read: (user) => user.contact_email?.[0] ?? '',
    change: (text) => ({ contactEmail: [text] }),
  },
  home: { label: '主页' },
  tags: {
    label: '标签',
    read: (user) => user.tags?.join(',') ?? '',
    change(text) {
      const tags = text.replaceAll('，', ',').split(',')
      return { tags, industry: tags.join(',') }
    },
  },
  about: { label: '简介', kind: 'description' },
}

const unknown: Field = { label: '' }

/** A field that isn't known has no label and is stored as it is typed. */
export function userField(type: string): Required<Omit<Field, 'kind'>> & Pick<Field, 'kind'> {
  return {
    read: (user) => String((user as Record<string, unknown>)[type] ?? ''),
    change: (text) => ({ [type]: text }),
    ...(userFields[type] ?? unknown),
  }
}
