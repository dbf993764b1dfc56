/*
 * Turns the words for a game into its type and name: other wordings are first brought to the
 * listed name, then looked up, and what isn't listed keeps its own words.
 */
import type { Play } from '../../../../api/diary'
import { games } from '../../../lists/daily'
import { phraseReader } from '../../sentence/phrases'

const allGames = Object.entries(games).flatMap(([playtype, things]) =>
  Object.keys(things).map((playname): Play => ({ playtype, playname })),
)
/** "晒了会太阳" is one of the games, too. */
const gamesIn = phraseReader(
  Object.fromEntries(allGames.map(({ playname: name }) => [name, `${name} ${name[0]}…${name.slice(1)}`])),
)
export function playIn(name: string, together = false): Play {
  const [said] = gamesIn(
    name
      .replace(/红外线|小?红点|激光(?!笔)/, '激光笔')
      .replace(/握手(?!击掌)|(?<!握手)击掌/, '握手击掌')
      .replace(/牵绳(?!散步)|[遛溜]猫|遛弯/, '牵绳散步'),
  )
  const known = allGames.find(({ playname }) => playname === said?.name)
  if (known) return known
  // "玩了会隧道"
  const thing = name
    .replace(/^(?:了?一?会儿?|一下)(?=.)/, '')
    // "快递箱比玩具好使"
    .replace(/(?<=.)比.*$/, '')
  // Looks at the words as given, not at the shortened `thing`: "陪他玩" names no toy.
  const nothing = /^(?:陪?[^，]?玩(?:了|的|耍|游戏)*|玩玩|疯|闹)$/.test(name)
  if (nothing) return { playtype: '亲子互动', playname: '陪玩' }
  // `together` decides the type just here; listed games keep that of their list. "会隧道" becomes
  // "隧道".
  return { playtype: together ? '亲子互动' : '自娱自乐', playname: thing }
}
