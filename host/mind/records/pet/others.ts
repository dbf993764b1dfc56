/** "一只叫春卷一只叫烧麦", "公的叫珍珠，母的叫奶茶" */
const EACH = /(?:一[只个条]|公的|母的|大的|小的|哥哥|弟弟|姐姐|妹妹)叫/g
/** "还有一只英短叫烧麦" */
const ANOTHER = /(?:还有|另外?)一?[只个条][^，,。]*叫/
/** "两只小猫，春卷[和烧麦]", "春卷[和烧麦]，两只三花" */
const BOTH =
  /(?:(?<=(?:[两俩]只?|一对)[^，,。]{0,3}[猫狗兔鸟鼠]咪?[，,：:]\s*[^，,。\s]{1,3})[和、][^，,。\s]{1,3}(?=[，,。\s]|$))|(?<=^[^，,。\s]{1,3})[和、][^，,。\s]{1,3}(?=[，,\s]+(?:两只|俩|一对))/
const OF_ALL = /[，,。；;\s]*(?:都|全)[是在有]/

/** What tells of the first pet, and what of another: a form holds one. */
export function oneOf(text: string) {
  const both = BOTH.exec(text)
  if (both) return { text: text.replace(BOTH, ''), others: [both[0].slice(1)] }
  const [, second] = text.matchAll(EACH)
  const other = second ?? ANOTHER.exec(text)
  const before = text.slice(0, other?.index)
  if (!other || !/叫|名/.test(before)) return { text, others: [] }
  const rest = text.slice(other.index)
  const end = OF_ALL.exec(rest)?.index ?? rest.length
  return { text: before + rest.slice(end), others: [rest.slice(0, end)] }
}
