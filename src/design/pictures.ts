import type { ComponentStruct, DesignComponent } from './types'

/** Lies on the phone and is not uploaded yet. */
export const isLocal = (address: string) => address.startsWith('file:')

/** An image shows its `src` and no other picture. */
export const pictureOf = ({ type, src, style }: ComponentStruct) =>
  String((type === 'image' ? src : style?.backgroundImage) || '')

/** The pictures of a component and all that it holds that are not uploaded yet, each as often as it is used. */
export function localPictures(component: DesignComponent): string[] {
  const own = pictureOf(component)
  return [...(isLocal(own) ? [own] : []), ...component.children.flatMap(localPictures)]
}

/** Puts the uploaded pictures in the place of the local ones. The first pair for a picture counts. */
export function replaceLocalPictures(
  component: DesignComponent,
  paths: { local: string; remote?: string }[],
): void {
  const own = pictureOf(component)
  const remote = isLocal(own) && paths.find(({ local }) => local === own)?.remote
  if (remote && component.type === 'image') component.src = remote
  else if (remote) component.style.backgroundImage = remote
  for (const child of component.children) replaceLocalPictures(child, paths)
}
