/*
 * Corrects the labels of the parts found in a text by the words around them, and drops those that
 * would count one event twice. The checks run in order and the first that fits decides, so moving
 * one changes the outcome for parts that fit several. They look at the parts as they came in, not
 * at labels changed on the way. Only the labels in named get as far as the later checks on food,
 * medicine and play.
 */
import type { Part } from '../parts/learn'
import { marksIn } from '../sentence/marks'

const NOT_DONE = new Set(['量', '况', '没', '后', '问', '谁', '时'])
/** Something that was done. */
export const isEntry = (part: Part | undefined) => part !== undefined && !NOT_DONE.has(part.is)
export const care = new Set(['洗澡', '刷牙', '剃脚毛', '梳毛', '剪指甲', '洗耳朵', '擦眼屎'])
export const cleaning = new Set(['洗猫砂盆', '换猫砂', '换滤芯', '换干燥剂', '洗碗', '消毒'])

/**
 * Narrower than isBare: "夜宵" or "饭" names no food, yet is a meal worth keeping, so only what fits
 * here may be dropped at the end of tidy.
 */
const VERB = /^(?:[玩耍逗](?:[了会]*)|偷?[吃喝喂舔啃炫嚼造旋干饮](?:[饭水了的光完]*)|[开干]饭|加餐)$/
/** "吃" and "干饭" tell no food, and "玩了会" no game. */
export const isBare = (name: string) =>
  /^(?:[玩耍逗](?:[了会]*)|偷?[吃喝喂舔啃炫嚼造旋干饮](?:[饭水了的光完]*)|[早中午晚]?[饭餐]|[开干]饭|加餐|夜宵|正餐|饭饭|粮食?)$/.test(
    name,
  )
export const eaten = new Set(['吃', '喝', '保', '药'])
const named = new Set([...eaten, '玩'])

const DO = '[喂吃给洗刷剪滴打换梳擦玩铲]'
const FORGOTTEN = new RegExp(`^(?:又|都|也)?忘(?:记|了)?${DO}`)
/**
 * Looks at the text before a part, as in "忘给它" before "刷牙", while FORGOTTEN looks at what follows
 * it, as in "忘喂了" after "药".
 */
const FORGOT = new RegExp(`忘(?:记|了)?(?:${DO}[^，,。\\s]{0,4})?$`)
/**
 * "喂了年糕两根猫条" names the food, so that the verb is no meal of its own; "开了眼药水" tells what was prescribed, not
 * that it was given.
 */
export function tidy(text: string, parts: readonly Part[]) {
  const names = (part: Part | undefined) => part && named.has(part.is) && !isBare(text.slice(part.at, part.end))
  return parts.flatMap((part, index): Part[] => {
    // "晚上的药忘喂了", "忘给它刷牙了"
    const forgotten = FORGOTTEN.test(text.slice(part.end)) || FORGOT.test(text.slice(0, part.at))
    if (forgotten && isEntry(part)) return [{ ...part, is: '没' }]
    // "明天得给它掏耳朵"
    const last = parts[index - 1]
    // The plan reaches only as far as the same breath; after a comma or a space the next part
    // counts as done.
    if (last?.is === '后' && isEntry(part) && !/[，,。；;！\s]/.test(text.slice(last.end, part.at)))
      return [{ ...part, is: '后' }]
    // "把猫厕所那块消了毒"
    const scrubbed = cleaning.has(part.is) && !/[洗刷擦冲涮烫换加添倒]/.test(text.slice(part.at, part.end))
    // A place without a verb of washing, followed by "消毒", is the same cleaning, and the next part
    // stands for it.
    if (scrubbed && part.is !== '消毒' && parts[index + 1]?.is === '消毒') return []
    // "屎铲完了" tells nothing of how it was.
    const scooped = /^(?:都|也)?铲/.test(text.slice(part.end)) || /铲(?:了|完)?(?:个|的)?$/.test(text.slice(0, part.at))
    if (scooped && (part.is === '便' || part.is === '尿')) return [{ ...part, is: '况' }]
    if (!named.has(part.is)) return [part]
    // "小黑跑掉了" is no game.
    if (part.is === '玩' && /^(?:跑(?:[掉了开走]|$)|溜|逃|躲)/.test(text.slice(part.at, part.end)))
      return [{ ...part, is: '没' }]
    const before = text.slice(0, part.at)
    // "布丁的粮吃完了" asks for more, and nobody ate.
    if (
      before.endsWith('的') &&
      /^(?:都|也|又|快)*[吃喝用]?(?:完|没|光)了?(?=$|[，,。！\s])/.test(text.slice(part.end))
    )
      return [{ ...part, is: '没' }]
    // "水都放好了" gets a bath ready.
    if (/^(?:都|也)?(?:(?:放|准备|倒|弄|备|烧|接)好|给?换)/.test(text.slice(part.end))) return []
    const marks = marksIn(text.slice(part.at, part.end))
    const ill = part.is === '药' && marks.some(({ is }) => is === 'worry') && !marks.some(({ is }) => is === 'medicine')
    // A medicine part that holds a worry but no medicine tells how the pet is, not what it was
    // given.
    if (ill || /[开配]了/.test(text.slice(part.at, part.end))) return [{ ...part, is: '况' }]
    const [prescribed] = /[开配]了?(?:的|点|些|[^，,。；;\s]{1,4})?$/.exec(before) ?? []
    if (prescribed && (part.is === '药' || part.is === '保') && parts.some(({ is }) => is === '病'))
      return [{ is: '况', at: part.at - prescribed.length, end: part.end }]
    if (!VERB.test(text.slice(part.at, part.end))) return [part]
    // Amounts and names of pets are skipped, so in "喂了年糕两根猫条" the verb meets "猫条" and is dropped.
    const after = parts.slice(index + 1).find(({ is }) => is !== '量' && is !== '谁')
    if (
      names(after) &&
      (part.is === '玩') === (after!.is === '玩') &&
      !/[，,。；;！\n]/.test(text.slice(part.end, after!.at))
    )
      return []
    const done = parts.slice(0, index).findLast(isEntry)
    // "拿逗猫棒跟布丁耍了二十分钟", "化毛膏除了年糕都吃了", "12:30吃的"
    const between = text.slice(done?.end ?? 0, part.at)
    // A pause, "又", "再" or a time of day between the two starts another meal or game, so the verb
    // stays.
    const same = done && (done.is === '玩') === (part.is === '玩') && !/[，,。；;！\n]|又|再|[早晚]/.test(between)
    // With "的" behind it, as in "12:30吃的", the verb speaks of the food named before, even across a
    // comma.
    return names(done) && (same || text.startsWith('的', part.end)) ? [] : [part]
  })
}
