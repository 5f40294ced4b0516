/*
 * Builds the table that leads from the full name of a call to the method that answers it. Each
 * namespace is paired with an object of methods, and at load time the pairs are flattened into a
 * Map with keys of the form namespace.method. The rename of folder, for one, is found under
 * tamsel.drovane.spread.material.folder.rename. The functions are stored apart from their objects,
 * so a method should not count on `this`.
 */
import type { Methods } from '../calls'
import { aclPassport, logs } from './acl'
import { authorize } from './authorize'
import { cdrs, viewRecords } from './cdrs'
import { comments } from './comments'
import { customer, customerContact } from './customer'
import { folder } from './folder'
import { im } from './im'
import { mail } from './mail'
import { library, libraryAnalysis, libraryTags, themes } from './library'
import { manager } from './manager'
import { partner } from './partner'
import { passport } from './passport'
import { picks } from './picks'
import { programmeResources, programmes, programmeStages } from './programmes'
import { specimen } from './specimen'
import { stats } from './stats'
import { templateInstances } from './templateInstances'
import { templates } from './templates'
import { activity, banners, marketing, sharing, shop } from './tp'
import { groupUsers, user, userBind, userGroups, userRelations } from './user'
import { market, usermt } from './usermt'

/**
 * A method added to one of these objects can be called by its wire name without further entry; a
 * new object needs a line here. Names that begin alike, such as rzk.basic.user and
 * rzk.basic.user.group, do not get in each other's way, as keys are compared whole. Where several
 * objects are spread into one namespace, a later one replaces a method of the same name from an
 * earlier one.
 */
const namespaces: Record<string, Methods> = {
  'tamsel.drovane.spread.manage.manager': manager,
  'tamsel.drovane.spread.manage.passport': passport,
  'tamsel.drovane.spread.manage.authorize': authorize,
  'tamsel.drovane.spread.manage.cdrs': viewRecords,
  'tamsel.drovane.spread.material.specimen': { ...specimen, ...comments, ...picks, ...mail },
  'tamsel.drovane.spread.material.program': programmes,
  'tamsel.drovane.spread.material.program_x_stage': programmeStages,
  'tamsel.drovane.spread.material.stage_x_res': programmeResources,
  'tamsel.drovane.spread.material.usermt': usermt,
  'tamsel.drovane.spread.material.mkt': market,
  'tamsel.drovane.spread.material.stats': stats,
  'tamsel.drovane.spread.material.cdrs': cdrs,
  'tamsel.drovane.spread.material.folder': folder,
  'tamsel.drovane.spread.customer': customer,
  'tamsel.drovane.spread.customer.contact': customerContact,
  'rzk.basic.user': user,
  'rzk.basic.user.bind': userBind,
  'rzk.basic.user.rel': userRelations,
  'rzk.basic.user.group': userGroups,
  'rzk.basic.user.user_x_group': groupUsers,
  'rzk.basic.partner.x.biz': partner,
  'rzk.basic.acl.passport': aclPassport,
  'rzk.basic.acl.logs': logs,
  'rzk.basic.im': im,
  'rzk.tp.mtk': marketing,
  'rzk.tp.mtk.index_area': banners,
  'rzk.tp.mtk.activity': activity,
  'rzk.tp.mtk.weixin.shop': sharing,
  'rzk.tp.shop': shop,
  'tamsel.shop.assistant.res.tpl': templates,
  'tamsel.shop.assistant.res.repository': library,
  'tamsel.shop.assistant.res.repositoryTag': libraryTags,
  'tamsel.shop.assistant.res.repositoryAnalyse': libraryAnalysis,
  'tamsel.shop.assistant.ins.tplins': templateInstances,
  'tamsel.shop.assistant.engine.view': themes,
}

/** By full wire name. */
export const methods = new Map<string, Methods[string]>(
  Object.entries(namespaces).flatMap(([namespace, methods]) =>
    Object.entries(methods).map(([name, method]) => [`${namespace}.${name}`, method]),
  ),
)
