type Class = abstract new () => object
type Intersection<Union> = (Union extends unknown ? (member: Union) => void : never) extends (
  member: infer All,
) => void
  ? All
  : never

/**
 * One class with the members of several that know nothing of each other. Of the first it has everything, of
 * the others methods and accessors alone: they can have no fields of their own.
 */
export function joinClasses<Classes extends Class[]>(
  ...[first, ...others]: Classes
): new () => Intersection<InstanceType<Classes[number]>> {
  const Joined = class extends (first as new () => object) {}
  for (const { prototype } of others) {
    const { constructor: _constructor, ...members } = Object.getOwnPropertyDescriptors(prototype)
    Object.defineProperties(Joined.prototype, members)
  }
  return Joined as never
}
