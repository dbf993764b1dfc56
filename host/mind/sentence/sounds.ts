import pinyin from 'tiny-pinyin'
import { heard, meantSo } from './words/heard'

/** A phone that hears or spells a word wrong still has its sound: "猫沙", "剪之家", "年高吃了". */

const sounds = new Map<string, string>()
/** One character at a time, each looked up once: long texts have the same ones over and over. */
const soundOf = (text: string) =>
  Array.from(text, one => sounds.get(one) ?? sounds.set(one, pinyin.convertToPinyin(one, '', true)).get(one)!).join(' ')
const segmenter = new Intl.Segmenter('zh', { granularity: 'word' })
const isWord = (text: string) => [...segmenter.segment(text)].length === 1
const chinese = /^[一-龥]+$/
/** They hold a sentence together: whoever writes one of them means it, and a number is a number. */
const joints = /[不没了的是我你他她它们这那和就都也很太在有要会能把被两一二三四五六七八九十几半个只]/

const bySound = (words: string[]) => new Map(words.map(word => [soundOf(word), word]))
const known = bySound(heard.split(/\s+/))
const kept = meantSo.split(' ')

/** Words that stand where a name could, and what follows a name. */
const named = /^(?:[今昨前早晚中上下刚又也都还在]|[吃喝拉尿吐玩睡洗刷剪称打体便驱掉抱]|和|跟|的|$|[\s，,。])/

/** What a name can follow, where something new begins. */
const begins = /(?:^|[，,。；;！!\s]|然后|后来|接着|还有|[早晚]上|[上中下]午|[今昨前][天早晚]|刚[才刚]|[点半])$/
const body = /^[左右]?(?:眼睛?|耳朵?|[前后]?[腿脚爪]|鼻子?|嘴巴?|牙|肚子|屁股|尾巴|下巴)/

/** Where words end in a text. */
const endsIn = (text: string) => new Set([...segmenter.segment(text)].map(({ index }) => index)).add(text.length)

/** Writes what only sounds like a pet's name, or like a word that everybody needs here, as it was meant. */
export function asMeant(text: string, names: string[]) {
  const called = bySound(names.filter(name => chinese.test(name) && name.length > 1))
  let rest = text
  for (const words of [called, known]) {
    let ends = endsIn(rest)
    for (let at = 0; at < rest.length; at++) {
      if (kept.some(word => rest.startsWith(word, at))) continue
      for (const length of [4, 3, 2]) {
        const said = rest.slice(at, at + length)
        if (said.length < length || !chinese.test(said)) continue
        const meant = words.get(soundOf(said))
        if (!meant || meant === said || names.includes(said)) continue
        const after = rest.slice(at + length)
        // "给不丁洗的澡", "不丁的药", "后来不丁也吃了", "不定左眼有点流泪", "不定今天大便有点软"
        const given =
          words === called &&
          (/[给带帮喂抱]/.test(rest[at - 1] ?? '') ||
            (begins.test(rest.slice(0, at)) &&
              (after.startsWith('的') ||
                body.test(after) ||
                /^[今昨刚]/.test(after) ||
                (!isWord(said) && named.test(after)))))
        if (!given && [...said].some((one, index) => one !== meant[index] && joints.test(one))) continue
        const clear =
          words === called
            ? !isWord(said) || named.test(after) || body.test(after)
            : // "小区宠物" holds other words.
              !isWord(said) && ends.has(at) && ends.has(at + length)
        if (!clear) continue
        rest = rest.slice(0, at) + meant + after
        ends = endsIn(rest)
        break
      }
    }
  }
  return rest
}
