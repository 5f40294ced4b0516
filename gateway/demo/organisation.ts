/*
 * Fills the demo company with staff and departments, then adds two further companies. Each row of
 * the table becomes an account, a member of the company and, where a department is named, a member
 * of that department's group. Everything hangs on the company that mainCompany finds, so addPeople
 * has to run first.
 */
import type { Database } from 'better-sqlite3'
import { UserGroupConstants } from '@/constants/UserGroupConstants'
import { UserXGroupConstants } from '@/constants/UserXGroupConstants'
import { addMember, createGroup, customerServiceOf } from '../store/groups'
import { addPerson, demoUids, mainCompany } from './people'

const { COMPANY, DEPARTMENT } = UserGroupConstants.Type

/** The last one helps run the company without owning it. */
const staff: [department: string, name: string, job: string][] = [
  ['销售部', '吴俊杰', '销售经理'],
  ['销售部', '郑小曼', '门店导购'],
  ['销售部', '孙浩然', '大客户经理'],
  ['销售部', '钱佳怡', '渠道专员'],
  ['销售部', '冯志强', '区域经理'],
  ['设计部', '许静怡', '首席设计师'],
  ['设计部', '韩子轩', '全屋定制设计师'],
  ['设计部', '曹雅琪', '效果图设计师'],
  ['生产部', '彭大勇', '车间主任'],
  ['生产部', '董师傅', '打样师傅'],
  ['生产部', '袁立新', '质检员'],
  ['市场部', '苏梦洁', '品牌主管'],
  ['市场部', '程逸飞', '新媒体运营'],
  ['客服', '叶文静', '售后客服'],
  ['', '林晓燕', '副总经理'],
]

const colours = ['#88BF42', '#F5A953', '#3DBAFF']

export function addOrganisation(db: Database, password: string) {
  const company = mainCompany(db)
  // Seeded with the group that customerServiceOf answers, so the 客服 row finds an id and creates no
  // second group of that name.
  const departments = new Map([['客服', customerServiceOf(db, company).id]])

  staff.forEach(([department, name, job], index) => {
    // The number follows the row's index, from 13800001101 to 13800001115, and addPerson finds
    // accounts by it: a row inserted in the middle shifts the numbers of those after it.
    const uid = addPerson(db, {
      name,
      mobile: String(13800001101 + index),
      password,
      companyId: company.id,
      profile: {
        company: company.groupName,
        address: JSON.parse(company.ext).address,
        job,
        email: `staff${index + 1}@qimu.example`,
      },
    })
    addMember(db, company.id, uid)
    // An empty department gives this person the admin type, and the return keeps a group with an
    // empty name from being created.
    if (!department) return addMember(db, company.id, uid, UserXGroupConstants.Type.ADMIN.numberValue())

    if (!departments.has(department)) {
      // The map already holds customer service, so the first department created takes colours[1],
      // and the third, at size 3, wraps round to colours[0].
      const id = createGroup(db, {
        type: DEPARTMENT.numberValue(),
        ownerId: company.ownerId,
        parentId: company.id,
        groupName: department,
        remark: JSON.stringify({ color: colours[departments.size % colours.length] }),
      })
      departments.set(department, id)
    }
    addMember(db, departments.get(department)!, uid)
  })

  createGroup(db, {
    type: COMPANY.numberValue(),
    ownerId: company.ownerId,
    groupName: '杭州栖木空间设计工作室',
    shortName: '栖木设计',
    description: '为小户型和民宿做整体空间设计',
    tag: '室内设计,民宿',
    ext: JSON.stringify({
      address: '浙江省杭州市西湖区转塘街道象山艺术公社12幢',
      contacter: '许静怡',
      contactPhone: ['0571-88001066'],
      contactEmail: ['studio@qimu.example'],
    }),
  })
  addSupplier(db, password)
}

/** A company of somebody else, to which the demo owner belongs. */
function addSupplier(db: Database, password: string) {
  const address = '浙江省宁波市镇海区临江木材市场A区18号'
  const ownerId = addPerson(db, {
    name: '沈海川',
    mobile: '13800001004',
    password,
    profile: { company: '宁波海川木业有限公司', address, job: '董事长', tags: ['木材', '建材'] },
  })
  const supplier = createGroup(db, {
    type: COMPANY.numberValue(),
    ownerId,
    groupName: '宁波海川木业有限公司',
    shortName: '海川木业',
    description: '北美黑胡桃、白蜡木和橡木板材进口批发',
    tag: '木材,建材',
    ext: JSON.stringify({ address, contacter: '沈海川', contactPhone: ['0574-87001004'] }),
  })
  addMember(db, supplier, demoUids.owner)
}
