import { NUMBER, numberOf } from '../../sentence/numbers'

/** What owners measure at home, as a visit to the vet calls it, and how much of it there can be. */
const measures: [name: string, words: RegExp, least: number, most: number][] = [
  ['体温', /体温|肛温|耳温|量温|[发退低高]烧|烧退/, 34, 43],
  ['呼吸', /呼吸/, 10, 150],
  ['心率', /心率|心跳/, 60, 350],
  ['收缩压', /血压/, 50, 300],
]
const VALUE = new RegExp(`(?<![\\d.])(${NUMBER})(?:[度点](${NUMBER}))?(?:度|℃|次|多|左右)?$`)

/** "量了体温，布丁三十八度六" is "体温38.6". */
export function measuredIn(said: string, text: string) {
  const [, whole, tenths] = VALUE.exec(said) ?? []
  if (!whole) return
  const value = numberOf(whole) + (tenths ? (tenths === '半' ? 0.5 : numberOf(tenths) / 10) : 0)
  const own = measures.filter(([, words]) => words.test(said))
  const [name] =
    (own.length ? own : measures).find(
      ([, words, least, most]) => words.test(text) && value >= least && value <= most,
    ) ?? []
  return name && `${name}${Math.round(value * 10) / 10}`
}
