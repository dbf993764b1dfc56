import { isDeepStrictEqual } from 'node:util'

/**
 * Which of the fields given their sender changed, by what they took the thing for, and what of that somebody else changed
 * meanwhile to something else.
 */
export function compare<Fields extends object>(held: Fields, fields: Partial<Fields>, before?: Partial<Fields>) {
  const names = (Object.keys(fields) as (keyof Fields)[]).filter(
    name => !before || !isDeepStrictEqual(fields[name], before[name]),
  )
  return {
    changes: Object.fromEntries(names.map(name => [name, fields[name]])) as Partial<Fields>,
    clashes: names.filter(
      name => before && ![before[name], fields[name]].some(each => isDeepStrictEqual(held[name], each)),
    ),
  }
}
