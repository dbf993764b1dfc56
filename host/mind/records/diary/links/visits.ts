/*
 * Ties a visit to the names and findings told with it, by answering 1 or leaving the pair to later
 * rules. One rule goes by a finding's wording, the other by who went, which `goersIn` works out
 * from the whole note.
 */
import type { Part } from '../../../parts'
import { clauseOf } from '../../clauses'
import { heads } from '../kinds'
import { CURE, EXAMINED } from '../mistaken/words'
import type { Note, Rule } from './pair'

/** "医生说年糕有点胖，要控制饮食" */
const ADVICE = /^(?:要(?!是)|不用|不必|先|别|少|多喝)/
const isGroup = ({ said }: Part) => /[只仨俩们都]/.test(said)

/** Of "带三只去年检，布丁没问题，年糕有牙结石" everybody named was at the one visit that it tells of. */
function goersIn({ text, parts }: Note) {
  const [visit, ...others] = parts.filter(({ is }) => heads.has(is))
  if (visit?.is !== '病' || others.length) return []
  const names = parts.filter(({ is }) => is === '谁')
  const taken = names.filter(({ at }) => at < clauseOf(text, visit)[1])
  // "去年检了，布丁没问题，年糕有牙结石"
  if (!taken.length) return names.filter(({ end }) => parts.some(({ is, at }) => is === '况' && at === end))
  // One name without a group word gives no goers; a group word lets in every name, two plain names
  // only themselves and their repeats.
  return taken.length > 1 || taken.some(isGroup)
    ? names.filter(name => taken.some(each => isGroup(each) || each.said === name.said))
    : []
}

export const ofVisits: Rule[] = [
  // "复查了，开了眼药水，滴一周", "去了医院，今天就拍了个片子"
  (first, last) =>
    first.is === '病' &&
    last.is === '况' &&
    (CURE.test(last.said) || EXAMINED.test(last.said) || ADVICE.test(last.said))
      ? 1
      : undefined,
  (first, last, note) => {
    const goers = goersIn(note)
    const isGoer = (part: Part) => goers.includes(part) || part.is === '病'
    // `||` binds tighter than `?`, so without goers `includes` fails and the rule gives up.
    if (!goers.length || first.is === last.is ? !goers.includes(first) : !isGoer(first)) return
    // "年糕｜有牙结石"
    return isGoer(last) || (last.is === '况' && goers.some(({ end }) => end === last.at)) ? 1 : undefined
  },
]
