import type { Part } from '../../../parts'
import { heads } from '../kinds'
import { AS_EVER } from '../mistaken/words'
import { again, bathed, byAnother, scooped, washed, washedAway, washedUp, weighed } from './care'
import { caredIn, dosesIn, nextDoses, shotsIn } from './cared'
import { surely, within } from './found'
import { accidents, examined, recovered, seen, shots, stools } from './health'
import { madeUpIn } from './madeUp'
import { drunkIn, eatenIn, fed, hardly, outcomes, portions } from './meals'
import { played, playedWith, romped, walked } from './play'

/** Each of what went as ever. */
const asEver = (text: string, read: readonly Part[]) =>
  [...text.matchAll(new RegExp(AS_EVER, 'g'))].flatMap(({ 0: said, 1: drinks, 2: stool, 3: too, index }) =>
    (drinks || stool || too) && !within(text, surely('', index, said), read, ({ is }) => heads.has(is))
      ? [
          surely('吃', index, '吃'),
          ...(drinks ? [surely('喝', index + 1, '喝')] : []),
          ...(stool || too ? [surely('便', index + 2, '便便')] : []),
        ]
      : [],
  )

/** "母的那只洗了澡", "今天公猫打了疫苗", "我们家三位祖宗今晚吃了一盘水煮鸡" */
const SEXED =
  /(?<=^|[，,。；;\s家]|[今昨前]天|[早晚]上|给)(?:[公母]的(?:那[只个])?|[公母]猫|[两三四][个位]小?(?:祖宗|主子|毛孩子|家伙))/g
const sexedIn = (text: string, read: readonly Part[]) =>
  [...text.matchAll(SEXED)]
    .map(({ 0: said, index }) => surely('谁', index, said))
    .filter(({ at, end }) => !read.some(part => part.is === '谁' && part.at < end && part.end > at))

/** What was done to what stands before it. */
const byVerb = ({ is, at, said }: Pick<Part, 'is' | 'at' | 'said'>) => ({ ...surely(is, at, said), end: at + 1 })

export interface Overseen {
  /** What goes with the last name and hour before it. */
  overseen: Part[]
  /** What was drunk, eaten or washed, of which only its own words tell. */
  drunk: Part[]
  /** A meal of which only how it went is told. */
  outcomes: Part[]
  /** How many there were of what is measured next. */
  counted: Part[]
  /** What was missed, and then made up for. */
  madeUp: Part[]
}

/** What nobody marked in a text, and can be nothing else. */
export function overseenIn(text: string, read: readonly Part[]): Overseen {
  const madeUp = madeUpIn(text, read)
  return {
    overseen: [
      ...stools(text, read),
      ...hardly(text, read),
      ...scooped(text, read),
      ...washed(text, read),
      ...playedWith(text, read),
      ...fed(text, read),
      ...played(text, read),
      ...again(text, read),
      ...byAnother(text, read),
      ...shots(text, read),
      ...examined(text, read),
      ...weighed(text, read),
      ...bathed(text, read),
      ...washedAway(text, read),
      ...romped(text, read),
      ...caredIn(text, read).map(byVerb),
      ...walked(text, read),
      ...asEver(text, read),
      ...accidents(text, read),
    ],
    drunk: [
      ...drunkIn(text, read),
      ...eatenIn(text, read),
      ...washedUp(text, read),
      ...seen(text, read),
      ...recovered(text, read),
      ...sexedIn(text, read),
      ...nextDoses(text, read),
      ...shotsIn(text, read),
      ...(madeUp.length ? [] : dosesIn(text, read).map(byVerb)),
    ],
    outcomes: outcomes(text, read),
    counted: portions(text, read),
    madeUp,
  }
}
