/*
 * Finds washing, scooping, baths, grooming and weights that the reading so far left out. The
 * finders take the text and the parts already read in `read`, match their own pattern, and drop a
 * match that `read` already covers. `again` and `byAnother` can't tell from a bare verb what was
 * done, so they borrow kind and words from an earlier part. None of them changes `read` or sees
 * what the others found.
 */
import type { Part } from '../../../parts'
import { heads } from '../kinds'
import { finder, surely, within } from './found'

/** "水盆滑溜溜的我给刷干净了", "冲了下饮水机" */
const WASHED =
  /(?:[水饭食粮猫]盆|碗|饮水机|盆子)[^，,。；;\s没不砂]{1,10}?[刷洗冲](?=干净|了)|[刷洗冲]了一?[下遍](?:饮水机|[水饭食粮猫]?[盆碗])/g
/**
 * A 没 or 后 in the same clause stops it too, so a bowl that was missed or is still due doesn't
 * count as washed.
 */
export const washed = finder('洗碗', WASHED, is => /[洗刷没后问]/.test(is))

/** "睡前刷了牙小黑梳毛砂盆铲了", "打扫了猫砂盆", "集便仓满了，刚倒掉" */
const SCOOPED =
  /(?<![没不忘该要给][^，,。；;\s]{0,3})(?:铲(?:屎|干净|了|完|好)|(?:打扫|清理|收拾)(?:了|完)?猫?(?:[砂沙]盆|厕所)|集便[仓盒袋抽][^。；;没忘该要]{0,8}?(?:倒|清|换)(?:了|掉|空|理))/g
/**
 * Only `said` is replaced by 铲屎. `at` and `end` still span the words in the text, which the clause
 * check needs.
 */
export const scooped = (text: string, read: readonly Part[]) =>
  [...text.matchAll(SCOOPED)]
    .map(({ 0: said, index }) => ({
      ...surely('洗猫砂盆', index, said),
      ...(/^[铲集]/.test(said) && { said: '铲屎' }),
    }))
    .filter(part => !within(text, part, read, ({ is }) => /铲|砂|没|后|问/.test(is)))

/** "洗了三只猫" */
const BATHED = /(?<![没不忘该要][^，,。；;\s]{0,3})洗了?(?=(?:[一两三四几\d]只)?猫(?![砂沙盆窝碗粮爬抓包毯垫床]))/g
export const bathed = finder('洗澡', BATHED, is => heads.has(is))

/** "宠物店洗的，布丁" */
const AT_SHOP = /(?<=宠物店|洗护店)(?:给|帮忙)?洗(?=[的了](?:$|[，,。；;！\s]))/g
export const washedAway = finder('洗澡', AT_SHOP, is => heads.has(is))

/** "洗完布丁我就累趴了" */
export const washedUp = (text: string, read: readonly Part[]) =>
  read
    .filter(({ is, at }) => is === '谁' && /(?:^|[，,。；;\s])洗完$/.test(text.slice(0, at)))
    .map(({ at }) => surely('洗澡', at - 2, '洗'))
    .filter(part => !within(text, part, read, ({ is }) => heads.has(is)))

/** "给布丁刷了毛，又给小黑刷了", "布丁刷牙，年糕也刷了", "刚滴了眼药水，昨天也滴了": the same for another, or again. */
const SAME = /(?:(?:又|再|也|还)给[^，,。；;\s]{1,4}?|[又也])([刷洗剪梳滴打抹擦喂])了(?=$|[，,。；;\s]|忘|一[次回遍])/g
/**
 * Takes the kind from the last deed with the same verb, and gives only the verb as its place.
 */
export const again = (text: string, read: readonly Part[]) =>
  [...text.matchAll(SAME)].flatMap(({ 0: said, 1: verb, index }) => {
    // Each match ends in the verb and 了, so the verb is two from the end: "又给小黑刷了" has six
    // characters, and 刷 is at 4.
    const at = index + said.length - 2
    // Looks from three characters before the earlier part, since its verb may stand outside it, as
    // 刷了 before 毛.
    const before = read.findLast(
      part => heads.has(part.is) && part.end <= index && text.slice(Math.max(0, part.at - 3), part.end).includes(verb!),
    )
    // The words come from the earlier part, so `said` may be longer than the span from `at` to
    // `end`.
    const part = before && { ...surely(before.is, at, verb!), said: before.said }
    const isOther =
      said.includes('给') ||
      read.some(({ is, end }) => '谁时'.includes(is) && end === index) ||
      // "早上喂过了，我不知道又喂了一次"
      /不(?:知道|晓得)$/.test(text.slice(0, index))
    // Without another name, an hour or a 给, the verb may just repeat the same deed, so nothing is
    // added.
    return part && isOther && !within(text, part, read, ({ is }) => heads.has(is)) ? [part] : []
  })

/** "七点喂了布丁，小黑是我妈九点喂的" */
const BY_ANOTHER = /[刷洗剪梳滴打喂](?=的(?:$|[，,。；;！\s]))/g
export const byAnother = (text: string, read: readonly Part[]) =>
  [...text.matchAll(BY_ANOTHER)].flatMap(({ 0: verb, index }) => {
    const isNamed = (part: Part) => within(text, part, read, ({ is }) => is === '谁')
    const before = read.findLast(({ is, said, end }) => heads.has(is) && end <= index && said.startsWith(verb))
    const part = before && { ...surely(before.is, index, verb), said: before.said }
    // Both clauses must name someone, and the later one may hold no deed of its own. Otherwise
    // "喂的" could be the first feeding told again.
    const isOther = part && isNamed(before) && isNamed(part) && !within(text, part, read, ({ is }) => heads.has(is))
    return isOther ? [part] : []
  })

/** "月初4.1，现在4.3": what was weighed, right behind its day. */
const WEIGHED = /\d{1,2}\.\d+(?![\d.]|\s*(?:度|元|块|点))/g
/**
 * Needs a weight somewhere in the text, then a decimal starting exactly where an hour or day ends.
 * In "月初4.1", 月初 ends at 2 and 4.1 starts there. A number where a part already starts is left
 * alone.
 */
export const weighed = (text: string, read: readonly Part[]) =>
  read.some(({ is }) => is === '重')
    ? [...text.matchAll(WEIGHED)]
        .map(({ 0: said, index }) => surely('重', index, said))
        .filter(({ at }) => read.some(({ is, end }) => is === '时' && end === at) && !read.some(part => part.at === at))
    : []
