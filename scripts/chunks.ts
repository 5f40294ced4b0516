import { fileURLToPath } from 'node:url'

interface Modules {
  getModuleInfo(id: string): { importedIds: string[] } | null
}

const source = (path: string) => fileURLToPath(new URL(`../src/${path}`, import.meta.url))
const entry = (program: string) => source(`${program}/main.ts`)

let main: Set<string> | undefined
let customer: Set<string> | undefined
let designer: Set<string> | undefined

/**
 * Keeps what the main app starts with in three files, since in many small ones it would be a tenth larger. One
 * holds what the page behind a shared link needs as well, one what the designer does. What only that page starts
 * with, most of all the drawing of a designed page, is one file for the same reason.
 */
export function chunkOf(id: string, modules: Modules): string | null {
  main ??= reach(entry('main'), modules)
  customer ??= reach(entry('outside/customer'), modules)
  designer ??= reach(source('designer/manage/DesignManage.vue'), modules, reach(entry('designer'), modules))
  // The designer shares these files, and must not start the main app.
  if (id === entry('main')) return null
  if (!main.has(id)) return customer.has(id) && !id.startsWith(source('outside/')) ? 'reader' : null
  if (customer.has(id)) return 'common'
  return designer.has(id) ? 'shared' : 'start'
}

/** A module and all that it imports at once. */
function reach(id: string, modules: Modules, found = new Set<string>()): Set<string> {
  if (found.has(id)) return found
  found.add(id)
  for (const imported of modules.getModuleInfo(id)?.importedIds ?? []) reach(imported, modules, found)
  return found
}
