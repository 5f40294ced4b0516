import type { ComponentCustomProperties } from 'vue'
import type { Customer } from '@/services/contactRecords'

type App = Pick<ComponentCustomProperties, 'context' | 'open' | 'ui' | 'util'>

export interface CustomerAction {
  label: string
  icon: string
  color: string
  /** What the customer's record has to hold for it, and the name by which that is edited. */
  needs?: { field: 'email' | 'wxid' | 'contactMobile'; type: string }
  run(app: App, customer: Partial<Customer>): unknown
}

/** What the user can do with a customer, beside writing to him here. */
export const customerActions: CustomerAction[] = [
  {
    label: '邮件',
    icon: 'e632',
    color: '#24CDA3',
    needs: { field: 'email', type: 'email' },
    run: ({ util }, customer) => util.native.composeMail({ to: customer.email!, subject: nameOf(customer) }),
  },
  {
    label: '短信',
    icon: 'e635',
    color: '#FCBA30',
    needs: { field: 'contactMobile', type: 'mobile' },
    run: ({ util }, { contactMobile }) => util.native.composeSms(contactMobile!),
  },
  {
    label: '电话',
    icon: 'e633',
    color: '#7CB0FA',
    needs: { field: 'contactMobile', type: 'mobile' },
    run: ({ util }, { contactMobile }) => util.native.dial(contactMobile!),
  },
  {
    label: '电子册',
    icon: 'e631',
    color: '#FC6666',
    run: (app, customer) => app.open('/pages/material/material-index', { type: 'SELECTION', customer }),
  },
  {
    label: '微信',
    icon: 'e62d',
    color: '#73C91E',
    needs: { field: 'wxid', type: 'wxid' },
    async run({ ui, util }, { wxid }) {
      await util.native.toClipboard(wxid!).then(
        () => ui.toast('微信号已复制到剪切板！'),
        () => ui.toast('复制失败'),
      )
    },
  },
]

/** Answers the name of the field that has to be filled in first, if any. */
export function runCustomerAction(
  app: App,
  { needs, run }: CustomerAction,
  customer: Partial<Customer>,
): string | undefined {
  if (needs && !customer[needs.field]) return needs.type
  void run(app, customer)
  return undefined
}

export const nameOf = ({ remarkName, nickname }: Partial<Customer>) => remarkName || nickname || ''

/** Offered when a customer's tags are edited. */
export const customerClasses = ['供货商', '意向客户', 'A类客户', 'B类客户', 'C类客户', 'D类客户']
