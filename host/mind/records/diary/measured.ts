import { NUMBER, numberOf } from '../../sentence/numbers'

/** What owners measure at home, as a visit to the vet calls it, and how much of it there can be. */
const measures: [name: string, words: RegExp, least: number, most: number][] = [
  ['体温', /体温|肛温|耳温|量温|[发退低高]烧|烧退/, 34, 43],
  ['呼吸', /呼吸/, 10, 150],
  ['心率', /心率|心跳/, 60, 350],
  ['收缩压', /血压/, 50, 300],
  ['血糖', /血糖/, 1, 40],
]
const VALUE = new RegExp(`(?<![\\d.])(${NUMBER})(?:[度点](${NUMBER}))?(?:度|℃|次|下|多|左右)?$`)

/** "量了体温，布丁三十八度六" is "体温38.6". */
export function measuredIn(said: string, text: string) {
  const [, whole, tenths] = VALUE.exec(said) ?? []
  if (!whole) return
  const value = numberOf(whole) + (tenths ? (tenths === '半' ? 0.5 : numberOf(tenths) / 10) : 0)
  // "测了两次血糖" tells no value.
  const fitting = measures.filter(([name]) => name !== '血糖' || !/[次下度℃]$/.test(said))
  const own = fitting.filter(([, words]) => words.test(said))
  const [name] =
    (own.length ? own : fitting).find(
      ([, words, least, most]) => words.test(text) && value >= least && value <= most,
    ) ?? []
  return name && `${name}${Math.round(value * 10) / 10}`
}
