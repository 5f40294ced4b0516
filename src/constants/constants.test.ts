import { describe, expect, it } from 'vitest'
import { AuthorizeConstants } from './AuthorizeConstants'
import { IMConstants } from './IMConstants'
import { MaterialConstants } from './MaterialConstants'
import { UserGroupConstants } from './UserGroupConstants'
import { UserXGroupConstants } from './UserXGroupConstants'

const { Type, Attribute } = UserGroupConstants
const MATERIAL_VIEW_MEMBER = 2 ** 28

it.each([
  [1, true, true],
  ['3', true, false],
  [2, false, true],
  [11, false, false],
  [undefined, false, false],
])('group kind %j: group type %j, only one root %j', (kind, isGroupType, isRootOnlyOne) => {
  expect([Type.isGroupType(kind), Type.isRootOnlyOne(kind)]).toEqual([isGroupType, isRootOnlyOne])
})

describe('the shared space of a group', () => {
  it.each([
    [1, undefined, 2 ** 23],
    [2, undefined, 2 ** 23 + 2 ** 24],
    ['3', undefined, 2 ** 23 + 2 ** 24 + 2 ** 25],
    [3, MATERIAL_VIEW_MEMBER, 327155712],
    [2, MATERIAL_VIEW_MEMBER + 2 ** 25, MATERIAL_VIEW_MEMBER + 2 ** 23 + 2 ** 24],
    [1, MATERIAL_VIEW_MEMBER + 2 ** 24 + 2 ** 25, MATERIAL_VIEW_MEMBER + 2 ** 23],
  ])('upload choice %j on the word %j', (choice, word, expected) => {
    const changed = Attribute.setRepoUploadRadioValue(choice, word)
    expect(changed).toBe(expected)
    expect(Attribute.getRepoUploadRadioValue(changed)).toBe(Number(choice))
  })

  it('is open to holders of a code whatever else is set', () => {
    expect(Attribute.getRepoUploadRadioValue(2 ** 25)).toBe(3)
  })

  it('keeps the code flag when everyone may see it', () => {
    const changed = Attribute.setRepoViewRadioValue(2, 2 ** 19 + 2 ** 20)
    expect([changed, Attribute.getRepoViewRadioValue(changed)]).toEqual([2 ** 20, 2])
    expect(Attribute.getRepoViewRadioValue(Attribute.setRepoViewRadioValue('1', null))).toBe(1)
  })
})

describe('the view mode of a material', () => {
  const { VIEW_3D, VIEW_ORIGIN, VIEW_FULL_SCREEN, VIEW_LIVE, AUTO_CREATE } = MaterialConstants.Attribute
  const word = (...flags: { value(): number }[]) => flags.reduce((sum, flag) => sum + flag.value(), 0)

  it.each([
    [word(VIEW_3D, VIEW_ORIGIN, VIEW_FULL_SCREEN), VIEW_3D, 0],
    [word(VIEW_LIVE, VIEW_3D), VIEW_3D, word(VIEW_LIVE)],
    [word(AUTO_CREATE, VIEW_ORIGIN), VIEW_ORIGIN, word(AUTO_CREATE)],
    [word(VIEW_LIVE), null, word(VIEW_LIVE)],
    [undefined, null, 0],
  ])('of the word %j', (attribute, view, cleared) => {
    expect(MaterialConstants.Attribute.getViewAttr(attribute)).toBe(view)
    expect(MaterialConstants.Attribute.clearViewAttr(attribute)).toBe(cleared)
  })
})

it('tells conversations from tracks', () => {
  expect(IMConstants.EventCode.getChatEventCodes()).toEqual(['chat', 'specimen.comment'])
})

it('uses the gateway’s values where they leave the row', () => {
  expect(AuthorizeConstants.Permission.getEnumList().map((right) => right.value())).toEqual([
    1, 2, 4, 8, 16, 32, 64,
  ])
  expect(UserXGroupConstants.Type.getByValue(3)).toBe(UserXGroupConstants.Type.OUT_MEMBER)
  expect(IMConstants.EventCode.getByValue(32)).toBeNull()
})
