import { isDeepStrictEqual } from 'node:util'
import { Refusal } from './context'

/**
 * Which of the fields given their sender changed, by what they took the thing for (`before`). The others may have become
 * somebody else's matter. What somebody else changed meanwhile to something else is refused in words, with the thing as
 * it is `now`: whoever asked shows it.
 */
export function changesIn<Fields extends object>(
  held: Fields,
  fields: Partial<Fields>,
  before: Partial<Fields> | undefined,
  labels: { [Name in keyof Fields]?: string } = {},
  now: object = held,
) {
  const names = (Object.keys(fields) as (keyof Fields)[]).filter(
    name => fields[name] !== undefined && (!before || !isDeepStrictEqual(fields[name], before[name])),
  )
  const clashes = names.filter(
    name =>
      before?.[name] !== undefined && ![before[name], fields[name]].some(each => isDeepStrictEqual(held[name], each)),
  )
  if (clashes.length) {
    const what = new Set(clashes.map(name => labels[name] ?? '内容'))
    throw new Refusal(`${[...what].join('、')}刚刚被其他人修改，请核对后再保存`, 409, { held: now })
  }
  return Object.fromEntries(names.map(name => [name, fields[name]])) as Partial<Fields>
}
