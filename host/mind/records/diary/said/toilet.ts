import { NUMBER } from '../../../sentence/numbers'

const TIMES = `${NUMBER}[次趟回]`
/** How often a cat went, unless it's told of a person: "我上了两趟厕所，布丁都跟着". */
const BOX = '(?:厕所|猫?[砂沙]盆)'
const TRIPS = `(?<!我[^，,。；;\\s]{0,3})(?:[上去进用][了过]?(${TIMES})${BOX}|[上去]${BOX}[了过]?(${TIMES}))`
const EACH = `(${TIMES})是?([大小])的?`
const did = (size: string) => (size === '大' ? '拉' : '尿')

/** How owners speak of the litter box, in plain words. */
export const toilet = (text: string) =>
  text
    // "上了两趟厕所，一次大的一次小的"
    .replace(
      new RegExp(`${TRIPS}[，,\\s]*${EACH}[，,和\\s]*${EACH}`, 'g'),
      (...[, , , many, size, more, other]: string[]) => `${did(size!)}了${many}，${did(other!)}了${more}`,
    )
    // "上了三次厕所，都是小的"
    .replace(
      new RegExp(`${TRIPS}[，,\\s]*[都全]?是?([大小])的(?=$|[，,。；;！\\s])`, 'g'),
      (...[, before = '', after = '', size]: string[]) => `${did(size!)}了${before}${after}`,
    )
    // "今天上厕所两次", where nothing tells more exactly what it was
    .replace(
      new RegExp(`${TRIPS}(?![，,\\s]*(?:[都全]?是|[都全就只才]*[拉尿]|一大一小))`, 'g'),
      (...[, before = '', after = '']: string[]) => `大小便了${before}${after}`,
    )
