import type { RecordKind } from '../../../api/diary'
import { drinks, games, medicines, supplements } from '../../lists/daily'

/** A name out of a list, however long; the longest first, as some begin alike. */
export const oneOf = (names: string[]) => names.toSorted((a, b) => b.length - a.length).join('|')
const namesOf = (catalogue: Record<string, Record<string, string>>) =>
  oneOf(Object.values(catalogue).flatMap(Object.keys))

/** "晒了会太阳" is one of the games, too. */
export const saidGame = (name: string) => `${name[0]}(?:了|过|着|会儿?|一)*${name.slice(1)}`
const gameNames = Object.values(games)
  .flatMap(Object.keys)
  .toSorted((a, b) => b.length - a.length)
  .map(saidGame)
  .join('|')

/** Something that a diary holds: its kind and, where days hold each such thing once, its name. */
export interface Thing {
  kind: RecordKind
  name?: string
}

/** How people say it. What says more comes first, and takes its words with it: who eats a medicine doesn't eat. */
const words: [RecordKind, string, string?][] = [
  ['cleaningdisinf', '(?:洗|刷|清洗).{0,3}(?:猫砂盆|砂盆|厕所)|砂盆.{0,3}洗', '洗猫砂盆'],
  ['cleaningdisinf', '换.{0,4}猫?砂|猫砂.{0,3}换', '换猫砂'],
  ['cleaningdisinf', '换.{0,5}滤芯|滤芯.{0,3}换', '换滤芯'],
  ['cleaningdisinf', '换.{0,5}干燥剂|干燥剂.{0,3}换', '换干燥剂'],
  ['cleaningdisinf', '洗.{0,4}碗|碗.{0,3}洗', '洗碗'],
  ['cleaningdisinf', '消.{0,2}毒', '消毒'],
  ['cleaningcare', '洗.{0,3}澡|泡澡', '洗澡'],
  ['cleaningcare', '刷.{0,3}牙|牙.{0,2}刷', '刷牙'],
  ['cleaningcare', '[剃剔剪修].{0,3}脚(?:底)?毛|脚毛', '剃脚毛'],
  ['cleaningcare', '梳.{0,3}毛|毛.{0,2}梳', '梳毛'],
  ['cleaningcare', '[剪修].{0,4}(?:指甲|爪子?)|指甲.{0,3}剪', '剪指甲'],
  ['cleaningcare', '(?:洗|掏|清理?|擦).{0,3}耳朵?|耳朵.{0,3}洗', '洗耳朵'],
  ['cleaningcare', '擦.{0,4}眼(?:屎|睛|角)', '擦眼屎'],
  ['insectrepellent', '(?:[吃喂滴用]了?)?[驱打]了?.{0,2}虫药?|内驱|外驱'],
  ['vaccinum', '疫苗|预防针|[一二三四五]联|狂犬'],
  [
    'treatment',
    '医院|诊所|看(?:过|了)?(?:次|几次)?病|看(?:过|了)?医生|手术|医生|就医|就诊|体检|复查|生(?:过|了)?(?:什么|哪些)?病',
  ],
  ['medication', `(?:[吃喂用滴涂上]了?)?[^，。、]{0,4}(?:药|${namesOf(medicines)})`],
  ['health', `(?:[吃喂加]了?)?[^，。、]{0,4}(?:保健品?|营养品|营养补充|${namesOf(supplements)})`],
  ['pupuniao', '拉|便秘|腹泻|便便|大便|小便|[粑噗]{2}|排便|尿|屎|嘘嘘|上.{0,2}厕所'],
  ['weight', '体重|多重|[几多]少?[斤克]|胖|瘦|公斤|千克|kg|[\\d一二两三四五六七八九十]斤|称'],
  ['playplay', `玩|${gameNames}`],
  ['drink', `喝|饮(?!水机)|${oneOf(drinks.filter(name => name.length > 1 && name !== '其他'))}`],
  ['eat', '吃|喂|饭|食|餐|粮|罐头|冻干|零食|猫条|胃口'],
]
const patterns = words.map(([kind, word, name]) => ({ kind, name, pattern: new RegExp(word, 'g') }))

/** What of a diary a sentence speaks of. */
export function thingsIn(text: string): Thing[] {
  const found: Thing[] = []
  let rest = text
  for (const { kind, name, pattern } of patterns) {
    const without = rest.replace(pattern, ' ')
    if (without !== rest) found.push(name ? { kind, name } : { kind })
    rest = without
  }
  return found
}
