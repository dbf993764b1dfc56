import type { Item } from './item'

/** "皇家K36幼猫粮", "维生素b12", but not "85g x24" */
const CODE = /(?<![a-z\d/])(?!x)[a-z]{1,2}\d{2,3}(?![\d.a-z*×%])/gi

/** The text without what only packages say, which would look like a count or a price, and what it was. */
export function withoutCodes(text: string) {
  const codes = [...text.matchAll(CODE)].map(({ 0: code, index }) => ({
    code,
    before: text.slice(0, index).trim().slice(-2),
    after: text
      .slice(index + code.length)
      .trim()
      .slice(0, 2),
  }))
  return { text: text.replace(CODE, ''), codes }
}

/** The same things, each with its code where that was said. */
export function withCodes(items: Item[], codes: ReturnType<typeof withoutCodes>['codes']) {
  const named = items.map(item => ({ ...item }))
  for (const { code, before, after } of codes) {
    const item = named.find(({ itemname }) => [before, after].some(beside => beside && itemname.includes(beside)))
    if (!item) continue
    const { itemname } = item
    const at = before && itemname.includes(before) ? itemname.indexOf(before) + before.length : itemname.indexOf(after)
    item.itemname = itemname.slice(0, at) + code + itemname.slice(at)
  }
  return named
}
