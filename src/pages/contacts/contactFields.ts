export interface Field {
  /** In the contact's record. */
  name:
    | 'remarkName'
    | 'contactMobile'
    | 'contactPhone'
    | 'wxid'
    | 'job'
    | 'company'
    | 'email'
    | 'address'
    | 'remark'
  label: string
  /** What the helper checks, and how the text is called when it is wrong. */
  rule?: { check: 'isMobile' | 'isTel' | 'isEmail'; name: string }
}

/** What can be noted about a contact, by the name under which it is edited. */
export const contactFields: Record<string, Field> = {
  remarkName: { name: 'remarkName', label: '名称' },
  mobile: { name: 'contactMobile', label: '手机', rule: { check: 'isMobile', name: '手机号码' } },
  phone: { name: 'contactPhone', label: '电话', rule: { check: 'isTel', name: '电话号码' } },
  wxid: { name: 'wxid', label: '微信' },
  job: { name: 'job', label: '职务' },
  company: { name: 'company', label: '组织' },
  email: { name: 'email', label: '邮箱', rule: { check: 'isEmail', name: '邮箱' } },
  address: { name: 'address', label: '地址' },
  remark: { name: 'remark', label: '备注' },
}
