import type { Methods } from '../calls'
import { manager } from './manager'
import { passport } from './passport'
import { userBind } from './user'

const namespaces: Record<string, Methods> = {
  'tamsel.drovane.spread.manage.manager': manager,
  'tamsel.drovane.spread.manage.passport': passport,
  'rzk.basic.user.bind': userBind,
}

/** By full wire name. */
export const methods = new Map<string, Methods[string]>(
  Object.entries(namespaces).flatMap(([namespace, methods]) =>
    Object.entries(methods).map(([name, method]) => [`${namespace}.${name}`, method]),
  ),
)
