import { vaccines } from '../../../lists/health'

/** Of which nobody said what it was. */
export const UNKNOWN = '未知疫苗'

/** What vets and owners call them by. */
const brands: Record<string, RegExp> = { 猫三联: /妙三多|喵三多/, 狂犬病疫苗: /瑞比克|卫佳/ }

export function vaccinesIn(text: string) {
  const names = [...vaccines.main, ...vaccines.others]
  const said = names.filter(
    name => brands[name]?.test(text) || text.includes(name) || text.includes(name.replace(/^猫|病?疫苗$/g, '')),
  )
  return said.length ? said : undefined
}

/** In which ways worms and fleas were fought; none where nobody said. */
export function dewormingIn(told: string): ('内驱' | '外驱')[] {
  // "除年糕外都驱虫了", but "内外都做了"
  const text = told.replace(/另外|(?<!内)外(?=都|全)/g, '')
  // "外驱滴了，大宠爱": whoever says so means just that.
  const [only, ...more] = (['内驱', '外驱'] as const).filter(way => new RegExp(`${way}|体${way[0]}`).test(text))
  if (only && !more.length && !/内外/.test(text)) return [only]
  if (/内外|爱沃克|博来恩|大宠爱/.test(text)) return ['内驱', '外驱']
  if (/福来恩|滴剂/.test(text)) return ['外驱']
  if (/海乐妙|拜宠清/.test(text)) return ['内驱']
  const said = (['内驱', '外驱'] as const).filter(way => text.includes(way[0]!))
  if (said.length) return said
  // Drops go on the neck, pills go down.
  return /滴/.test(text) ? ['外驱'] : /[吃喂]|药片|[\d一二两半][片颗粒]/.test(text) ? ['内驱'] : []
}
