import { readdirSync, readFileSync } from 'node:fs'
import type { Sign } from './words/signs'

/** A way to say something, and what it is about. */
export interface Way {
  topic: string
  said: string
}

/** What a sentence is close to, the closest first: 1 is the very same words. */
export type Chooser = (said: string) => { topic: string; near: number }[]

/** The characters of a sentence by one, two and three. Numbers and signs of a pause are the same everywhere. */
function piecesOf(said: string) {
  const text = said.replace(/\d+(?:\.\d+)?/g, '0').replace(/[^一-龥a-z0]+/gi, ' ')
  const pieces = new Set<string>()
  for (let at = 0; at < text.length; at++)
    for (let to = at + 1; to <= at + 3 && to <= text.length && text[to - 1] !== ' '; to++)
      pieces.add(text.slice(at, to))
  return [...pieces]
}

/** Learns from examples how people speak of each topic: a sentence is close where it shares what is rare elsewhere. */
export function learn(ways: Way[]): Chooser {
  const topics = [...new Set(ways.map(({ topic }) => topic))]
  const known = ways.map(({ topic, said }) => ({ at: topics.indexOf(topic), pieces: piecesOf(said) }))
  const times = new Map<string, number>()
  for (const { pieces } of known) for (const piece of pieces) times.set(piece, (times.get(piece) ?? 0) + 1)
  const rarity = (piece: string) => Math.log((ways.length * 2) / (times.get(piece) ?? 1))
  const sizeOf = (pieces: string[]) => Math.sqrt(pieces.reduce((sum, piece) => sum + rarity(piece) ** 2, 0))
  /** How much each piece speaks for each topic; what was said once speaks for nothing. */
  const speaks = new Map<string, Float32Array>()
  for (const { at, pieces } of known) {
    const size = sizeOf(pieces)
    for (const piece of pieces) {
      if (times.get(piece) === 1) continue
      let by = speaks.get(piece)
      if (!by) speaks.set(piece, (by = new Float32Array(topics.length)))
      by[at]! += rarity(piece) / size
    }
  }
  const far = new Float64Array(topics.length)
  for (const by of speaks.values()) by.forEach((weight, at) => (far[at]! += weight ** 2))
  return said => {
    const pieces = piecesOf(said)
    const size = sizeOf(pieces)
    const near = new Float64Array(topics.length)
    for (const piece of pieces) speaks.get(piece)?.forEach((weight, at) => (near[at]! += weight * rarity(piece)))
    return topics
      .map((topic, at) => ({ topic, near: near[at]! / size / Math.sqrt(far[at]!) || 0 }))
      .sort((a, b) => b.near - a.near)
  }
}

/** In the folder "ways" stands what owners say, a line each, under the topic that they mean. */
function readWays() {
  const folder = new URL('./ways/', import.meta.url)
  return readdirSync(folder).flatMap(file => {
    let topic = ''
    return readFileSync(new URL(file, folder), 'utf8')
      .split('\n')
      .flatMap((line): Way[] => {
        if (line.startsWith('# ')) topic = line.slice(2)
        return line && !line.startsWith('#') ? [{ topic, said: line.replace(names, '它') }] : []
      })
  })
}
/** Those in the examples. Whoever asks has "它" in place of names already. */
const names = /布丁|年糕|小黑/g

/** Topics that can't wait, and the sign that each is told by; none where any sign would tell too much. */
const urgent: Record<string, Sign | undefined> = {
  尿不出: '尿不出',
  难产: '难产',
  吞了线: '吞了线',
  中毒: '中毒',
  喘: '喘',
  抽搐: '抽搐',
  后腿瘫: '后腿瘫',
  重伤: '重伤',
  肚子胀: '肚子胀',
  便血: '便血',
  别的急事: undefined,
  低血糖: '低血糖',
  下身流脓: '下身流脓',
  眼睛急: '眼睛急',
}

let chooser: Chooser | undefined
/** What a sentence sounds like, also where it has none of the words that the lists know. */
export function soundsLike(plain: string) {
  const close = (chooser ??= learn(readWays()))(plain)
  const grave = close.find(({ topic }) => topic in urgent)!
  const calm = close.find(({ topic }) => !(topic in urgent))!
  return {
    topic: close[0]!,
    /** Sooner too careful than too late, but two or three words tell nothing. */
    urgent: grave.near > calm.near * 1.15 && grave.near > 0.06 && plain.replace(/[^一-龥]/g, '').length > 4,
    sign: urgent[grave.topic],
    calm: calm.near > grave.near * 2,
  }
}
