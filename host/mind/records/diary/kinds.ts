import { BasicKind, type RecordKind } from '../../../../api/diary'
import { marksIn } from '../../sentence/marks'

/** The kind of record that holds what a sentence tells, by the label that it has there. */
export const kinds: Record<string, RecordKind> = {
  吃: 'eat',
  喝: 'drink',
  水: 'drink',
  保: 'health',
  药: 'medication',
  病: 'treatment',
  虫: 'insectrepellent',
  苗: 'vaccinum',
  重: 'weight',
  玩: 'playplay',
  便: 'pupuniao',
  尿: 'pupuniao',
  洗澡: 'cleaningcare',
  刷牙: 'cleaningcare',
  剃脚毛: 'cleaningcare',
  梳毛: 'cleaningcare',
  剪指甲: 'cleaningcare',
  洗耳朵: 'cleaningcare',
  擦眼屎: 'cleaningcare',
  洗猫砂盆: 'cleaningdisinf',
  换猫砂: 'cleaningdisinf',
  换滤芯: 'cleaningdisinf',
  换干燥剂: 'cleaningdisinf',
  洗碗: 'cleaningdisinf',
  消毒: 'cleaningdisinf',
}

/** What names a thing, or says that it was none. */
export const heads = new Set([...Object.keys(kinds), '铲', '没', '后', '问'])

export const isBasic = (kind: RecordKind): kind is BasicKind => BasicKind.options.includes(kind as BasicKind)

/** What lists know better than the way it's said: "吃了阿莫西林" is no meal. */
export function kindOf(is: string, name: string): RecordKind {
  const kind = kinds[is]!
  if (!isBasic(kind)) return kind
  const marks = marksIn(name)
  if (marks.some(mark => mark.is === 'deed' && mark.kind === 'insectrepellent')) return 'insectrepellent'
  if (marks.some(mark => mark.is === 'medicine' && mark.name)) return 'medication'
  return marks.some(mark => mark.is === 'deed' && mark.kind === 'health') ? 'health' : kind
}

/** "吃" and "干饭" tell no food, and "玩了会" no game. */
export const isBare = (name: string) =>
  /^(?:[玩耍逗拉尿](?:[了会]*)|[补给倒加开添放出](?:了|过|上)*|偷?[吃喝喂舔啃炫嚼造旋干饮整](?:东西|[早中午晚]饭|[饭水了的光完点上]*)|[早中午晚]?[饭餐]|第?[一二两三四]+[顿餐]|喂?食|投喂|喂了?[猫饭]|放[饭粮]|开饭|(?:干饭)+中?|吃[新旧]的(?:那几[颗粒口])?|加餐|换粮|夜宵|宵夜|正餐|份例|饭饭|粮食?)$/.test(
    name,
  )
