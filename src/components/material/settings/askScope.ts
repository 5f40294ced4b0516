import type { ComponentPublicInstance } from 'vue'
import type { Material } from '@/framework/records'

type ScopeFields = Pick<Partial<Material>, 'attribute' | 'scope'>

/** Lets the person choose who may see the material. A stored one has changed by then. */
export async function askScope(
  asker: Pick<ComponentPublicInstance, 'askPage'>,
  { id, attribute, scope }: Partial<Material>,
): Promise<ScopeFields | undefined> {
  const answer = await asker.askPage('setting', { material: { id, attribute, scope } })
  return answer?.scope ? { attribute: answer.attribute, scope: answer.scope } : undefined
}
