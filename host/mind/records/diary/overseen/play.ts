/*
 * Finds play and walks that the parts read from a note don't hold yet, and gives them back as new
 * parts. Play with toys or people is dropped where play is told close by, while a walk gives way
 * to play, plans or questions anywhere in the note.
 */
import type { Part } from '../../../parts'
import { clauseOf } from '../../clauses'
import { heads } from '../kinds'
import { ROMPS } from '../mistaken/words'
import { finder, surely, within } from './found'

/** "小黑玩了会球", "逗猫喂粮铲屎" */
const PLAYED_WITH =
  /(?<![没不])玩了(?:一?会儿?)?([^，,。；;\s了]{0,3}?(?:球|棒|笔|老鼠|纸箱|毛线))|(?<![没不忘该要])(逗了?猫)(?=$|[喂铲换洗，,。\s])/g
/**
 * Counts back from the end of the match to where the toy starts: in "小黑玩了会球" that is 2 + 4 - 1 =
 * 5. "逗猫" has no toy, so the part starts with the match and says 玩.
 */
export const playedWith = (text: string, read: readonly Part[]) =>
  [...text.matchAll(PLAYED_WITH)]
    .map(({ 0: whole, 1: toy, index }) => surely('玩', index + whole.length - (toy ?? whole).length, toy ?? '玩'))
    .filter(part => !within(text, part, read, ({ is }) => is === '玩'))

/** "喂了粮，陪小黑玩", "陪他闹了二十分钟", but not "没空陪小黑玩" */
const PLAYED =
  /(?<!(?:没|不|想|忘|该|[让叫]多?)[^，,。；;\s]{0,6})(陪(?!娃|孩子|[儿女老])[^，,。；;\s]{1,6})(?:玩(?=$|[，,。；;\s了]|会儿?)|[闹疯](?=了))/g
export const played = (text: string, read: readonly Part[]) =>
  [...text.matchAll(PLAYED)]
    .map(({ 1: before, index }) => surely('玩', index + before!.length, '玩'))
    .filter(part => !within(text, part, read, ({ is }) => is === '玩'))

/** "年糕和布丁打着玩" */
export const romped = finder('玩', new RegExp(ROMPS, 'g'), is => heads.has(is), '追逐打闹')

/** "牵绳带小黑下楼转了一圈", "带布丁散步", but not "想带小黑出去遛弯" */
const WALKED =
  /(?<![没不想忘该要][^，,。；;\s]{0,6})(?:遛弯|遛猫|散步|溜达|遛了|(?<=[带牵抱推][^，,。；;]{0,8}(?:下楼|楼[下道里]|走廊|出门|外面|花园|公园|小区|院子)[^，,。；;\s]{0,4})[转走逛])/g
/**
 * The words are replaced by the name of the game, while the place stays that of the walk. One walk
 * a note is enough.
 */
export const walked = (text: string, read: readonly Part[]) =>
  [...text.matchAll(WALKED)]
    .map(({ 0: said, index }) => ({
      ...surely('玩', index, said),
      said: text.includes('推车') ? '坐猫推车' : '牵绳散步',
    }))
    .filter(({ at, end }) => {
      // "我散步回来给布丁开了个罐头"
      const [from] = clauseOf(text, { at, end })
      // The name has to stand before the walk, in its clause. In "我散步回来给布丁开了个罐头" 布丁 comes later
      // and nobody is led or carried, so it's no walk of the cat's.
      const isCat = read.some(part => part.is === '谁' && part.at >= from && part.end <= at)
      return isCat || /[带牵抱推遛]/.test(text.slice(from, end))
    })
    .filter(() => !read.some(({ is }) => is === '玩' || is === '后' || is === '问'))
    .slice(0, 1)
