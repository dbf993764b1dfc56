import type { Place } from '../../parts'
import { petsIn, type Named } from '../../sentence/pets'
import { thingsIn } from './goods'
import { PIECE as COUNTED } from '../prices'

const PIECE = /[^，,。；;\s]+/g
/** "要200", "一共30元": whose it is stands before it. */
const BARE = /^(?:(?:一共|总共|共|才|就|又|也|要|得|是|花|付|给|收|卖|我|她|他|了|元|块钱?|钱|¥|￥)|[\d.])*$/

/** "买了10罐" tells of no other sum. */
const COUNTS = new RegExp(`(?<=[买拿囤]了)\\d+${COUNTED}`, 'g')

/** What tells of one price, before it and after. */
export interface Told {
  before: string
  after: string
  /** What the sentence begins with, before any price: "退款 猫砂39 猫粮100". */
  opening: string
}

/**
 * Answers which words tell of a price: the piece of the sentence in which it stands, and those beside it that name none. Of
 * "罐头60 猫爬架400 没舍得买" only the last thing wasn't bought.
 */
export function toldOf(text: string, prices: readonly Place[], pets: Named[]) {
  const nameIn = (said: string) => petsIn(said, pets)[0]?.petname
  /** "布丁疫苗80 小黑没打", "年糕衣服35 小黑太胖没买", but "看中一个窝199 布丁不喜欢没买". */
  function isOfOther(said: string, own: string) {
    // "拍片180，药还没买"
    const [thing] = thingsIn(said, [])
    if (thing && said.startsWith(thing) && !own.includes(thing)) return true
    const name = nameIn(said)
    if (!name || !said.startsWith(name)) return false
    return (nameIn(own) ?? name) !== name || /^[的都也就还]*没[^，]{1,3}$/.test(said.slice(name.length))
  }
  const pieces = [...text.matchAll(PIECE)].map(({ 0: said, index }) => {
    const end = index + said.length
    return { said, at: index, end, own: prices.filter(price => price.at < end && price.end > index) }
  })
  const priced = pieces.filter(({ own }) => own.length)
  return (price: Place): Told => {
    const piece = priced.find(({ own }) => own.some(({ at }) => at === price.at))
    if (!piece) return { before: '', after: '', opening: '' }
    const [earlier, later] = [piece.own.findLast(({ at }) => at < price.at), piece.own.find(({ at }) => at > price.at)]
    const [last, next] = [priced[priced.indexOf(piece) - 1], priced[priced.indexOf(piece) + 1]]
    const before = pieces.filter(({ at }) => at < piece.at && at >= (last?.end ?? 0))
    // "旧猫包卖了120 买了新的199": a sum that nobody marked has words of its own.
    const between = before.slice(before.findLastIndex(({ said }) => /\d(?:元|块钱?)?$/.test(said)) + 1)
    const following = pieces.filter(({ at }) => at > piece.at && at < (next?.at ?? Infinity))
    // "定金50 尾款150还没付" tells of another sum, and "小黑没打" of another cat.
    const other = following.findIndex(({ said }) => /\d/.test(said.replace(COUNTS, '')) || isOfOther(said, piece.said))
    const after = other < 0 ? following : following.slice(0, other)
    // "药是之前买的没花钱，挂号费10块"
    const own = between.filter(
      ({ said }) => !(/[没不]/.test(said) && thingsIn(piece.said, []).length && isOfOther(said, piece.said)),
    )
    const ahead = earlier ? [] : last ? (BARE.test(piece.said) ? between.slice(-1) : []) : own
    const behind = later ? [] : next && BARE.test(next.said) ? after.slice(0, -1) : after
    return {
      opening: text.slice(0, priced[0]!.at),
      before: [...ahead.map(({ said }) => said), text.slice(earlier?.end ?? piece.at, price.at)]
        .filter(Boolean)
        .join('，'),
      after: [text.slice(price.end, later ? price.end : piece.end), ...behind.map(({ said }) => said)].join('，'),
    }
  }
}
