/*
 * Finds meals and drinks that stand in a note but not yet among the parts read from it. The text
 * is searched by pattern, or the remarks already read are sifted, and what remains comes back as
 * new parts, with `read` left as it was. A candidate is dropped where the parts around it already
 * tell of the same meal, so the results depend on how complete `read` is. What one cat refused can
 * name what another ate, which ties refusals to both outcomes and amounts.
 */
import type { Part } from '../../../parts'
import { marksIn, type Mark } from '../../../sentence/marks'
import { NUMBER } from '../../../sentence/numbers'
import { clauseOf } from '../../clauses'
import { ABOUT } from '../amountsOf'
import { heads, isBare } from '../kinds'
import { finder, surely, within } from './found'

/** "年糕吃了四十克，小黑没怎么吃", "小黑刚吃完又来要" */
const HARDLY = /(?<=[没不]怎么)吃(?!药)|(?<=刚[才刚]?)吃(?=[完过])/g
/**
 * The lookbehinds keep "没怎么" and "刚" out of the match, so the new part stands on 吃 itself. Without
 * a name somewhere before it nothing is kept, as nobody could be said to have eaten. The nearest
 * name is the last one in `read`, which therefore has to be in the order of the text.
 */
export const hardly = (text: string, read: readonly Part[]) =>
  [...text.matchAll(HARDLY)]
    .map(({ 0: said, index }) => surely('吃', index, said))
    .filter(part => {
      // But of "三只都吃过了，年糕没怎么吃" it's told already.
      const [name] = read.filter(({ is, at }) => is === '谁' && at < part.at).slice(-1)
      // In "三只都吃过了，年糕没怎么吃" the nearest name is 年糕 and "三只" stands before it, so the meal is
      // dropped. In "年糕吃了四十克，小黑没怎么吃" only 年糕 stands before 小黑, which is no group, so it stays.
      const isFed = read.some(({ is, at, said }) => is === '谁' && at < (name?.at ?? 0) && /[只人们猫都大]/.test(said))
      return name && !isFed && !within(text, part, read, ({ is }) => is === '吃' || is === '没')
    })

/** "年糕剩了一小半没吃完", "除了小黑都吃完了", "小黑就舔了点汤": how a meal went tells of one. */
export const OUTCOME =
  /^(?:[还就只又全都也]|全部|今天|碗里|[一两三]顿|后来|慢慢)*(?:剩(?!饭|下的(?:$|[^，,]*[梳剪洗刷滴])|[一两二三四\d]只)|没有?吃[完光]|没怎么[吃动]$|吃得?[完光干]|吃得[很挺蛮特可贼老真好香欢多少比跟和]|吃了[^，,。；;\s]{1,6}那份$|吃干净|光盘|[一半]口没|吃饱(?:了?$|喝足)|舔了(?!舔?[嘴手爪毛])|[只就光](?:[吃舔]|喝了?点?汤)|还有[一大小]*半)|一[口粒颗][都也]?没剩|(?<!水)碗里还有|[肉粮饭][都还全]*剩/
/** "食盆舔得干干净净", "小黑的碗比脸还干净" */
const CLEARED = /^(?!.*[水洗刷擦砂沙铲]).*[碗盆].*(?:干净|干干净净|精光|发亮|锃亮|反光|见底|空了?$)/
/** "布丁食欲一般般", "小黑饭量见长", where nothing else is told */
const APPETITE = /食[量欲]|饭量|饮食|(?<!没有?)胃口/
/**
 * Has to meet the comma first, so it is tried on the text from where a clause ends: "，就舔了两口罐头"
 * fits, "就舔了两口罐头" doesn't.
 */
const ONLY_THEN = /^[，,\s]+(?:最后|后来)?[就只光才]+[吃舔喝啃]/
/**
 * Turns remarks on how a meal went into meals of their own, at the place of the remark.
 */
export function outcomes(text: string, read: readonly Part[]) {
  const isOfDay = (part: Part) => within(text, part, read, ({ is }) => is === '时')
  // "布丁又不吃主食罐，只舔了汤": she had that much of it.
  const isInstead = ({ end }: Part) =>
    read.some(({ is, at, said }) => is === '况' && at >= end && /^(?:[只就光]|最后)+[吃舔喝啃]/.test(said))
  // What already tells of something taken, or asks or plans it. A refusal counts too, unless a
  // later remark says what was had instead. An empty kind has to be ruled out first, since every
  // string includes the empty one.
  const told = read.filter(
    part =>
      (part.is && '吃喝保药虫水后问'.includes(part.is)) ||
      (part.is === '没' && /[吃喝粮饭罐条干]/.test(part.said) && !isInstead(part)),
  )
  const isPlain = !read.some(({ is }) => heads.has(is))
  // Any amount in the note switches off the looser tests for clean bowls and appetite; the
  // wordings in OUTCOME count all the same.
  const isCounted = read.some(({ is }) => is === '量' || is === '共')
  // Looks at the clause from its start, since the bowl is named before the remark: "食盆舔得干干净净".
  const isTold = (clause: string) => CLEARED.test(clause) || (isPlain && APPETITE.test(clause))
  // The order of the filters matters: the last one lets the first remark that got so far pass, and
  // asks a time or a name of those after it. The food refused before is taken over only where
  // nothing else is told; otherwise the words stay empty.
  return (
    read
      .filter(
        part =>
          part.is === '况' &&
          // "早上剩一口的罐头"
          !/^的[^，,。；;\s]/.test(text.slice(part.end)) &&
          (OUTCOME.test(part.said) || (!isCounted && isTold(text.slice(clauseOf(text, part)[0], part.end)))),
      )
      // "早上剩了小半碗，晚上那顿全吃了" tells of two.
      // But "早上看碗里还剩大半碗，昨晚都没怎么吃" of one.
      .filter(
        part =>
          !told.length ||
          (told.every(({ is, ...meal }) => is === '吃' && meal.at > part.end) &&
            // "小黑吃了年糕那份，年糕我另外补了半个罐头"
            (isOfDay(part) || part.said.endsWith('那份')) &&
            !/碗里/.test(text.slice(clauseOf(text, part)[0], part.end))),
      )
      // "晚饭没怎么动，就舔了两口罐头" was one meal.
      .filter(part => !told.length || !ONLY_THEN.test(text.slice(clauseOf(text, part)[1])))
      // "没怎么动，睡了一天" tells of no bowl.
      .filter(({ said }) => !(said.endsWith('动') && /睡|躺|趴/.test(text)))
      // "布丁40克，年糕35克，都吃完了" tells of the meals before.
      .filter(part => !read.some(({ is, end }) => is === '量' && end <= clauseOf(text, part)[0]))
      // "年糕舔了舔汤，肉都剩着" was one meal.
      .filter((part, index) => !index || isOfDay(part) || within(text, part, read, ({ is }) => is === '谁'))
      .map(part => ({ ...surely('吃', part.at, ''), said: told.length ? '' : (refusedBefore(part, read) ?? '') }))
  )
}

/** "铲屎喂猫拖地" */
const FED = /(?<![没不忘该要][^，,。；;\s]{0,3})(?:喂了?猫(?=[铲换洗梳拖扫])|(?<=[屎水砂毛碗])喂了?猫)/g
/**
 * A chore has to stand right before or after: in "铲屎喂猫拖地" both do, while "喂猫" alone isn't matched.
 */
export const fed = finder('吃', FED, is => /[吃喝没后问]/.test(is), '喂')

/** "布丁喝了100毫升水，年糕喝了80" */
const DRANK = /喝(?=了?\d+(?:ml|毫升)?(?:$|[，,。；;！\s]))/g
/**
 * The number has to end the clause, with or without its unit. So "年糕喝了80" is found, but "喝了100毫升水"
 * isn't, as 水 follows the unit.
 */
export const drunkIn = finder('喝', DRANK, is => heads.has(is), '喝')

/** "给小黑煮的南瓜他不吃，倒是年糕吃了两口": what one refused is what the other had. */
function refusedBefore({ at: until }: Part, read: readonly Part[]) {
  const before = read.filter(({ is, at }) => (is === '吃' || is === '没') && at < until)
  // Refusals since the last meal: whatever was eaten in between settles those before it. With no
  // meal at all the index is -1, and adding one keeps the whole list.
  const refused = before.slice(before.findLastIndex(({ is }) => is === '吃') + 1)
  const isFood = (mark: Mark) =>
    mark.is === 'edible' || (mark.is === 'deed' && mark.kind === 'eat' && !isBare(mark.said))
  return refused.flatMap(({ said }) => {
    const foods = marksIn(said).filter(isFood)
    // Cuts from the first food to the end of the last, so words between two foods stay. Refusals
    // that name no food add nothing, and the result is undefined if none does.
    return foods.length ? said.slice(foods[0]!.at, foods.at(-1)!.end) : []
  })[0]
}

/** "布丁昨天吃了30克，今天吃了40克", "年糕吃了半罐，小黑吃了一点点" */
const ATE =
  /(?<![又再])[吃喂](?=了(?:\d+(?:克|g)|[一两三四五半\d]+[罐包碗盒]|一?点点?儿?|[一两几]口)(?:$|[，,。；;！\s]))|(?<=全)吃(?=[完光]?了(?:$|[，,。；;！\s]))/gi
/**
 * Needs something earlier to lean on: a refused food, a medicine before an amount of two digits or
 * more, or a meal. After a meal it takes a name of its own, as in "年糕吃了半罐，小黑吃了一点点", or a time if
 * that meal is a bare 吃 or 喂.
 */
export const eatenIn = (text: string, read: readonly Part[]) =>
  [...text.matchAll(ATE)]
    .map(({ 0: said, index }) => surely('吃', index, said))
    .filter(
      part =>
        !within(text, part, read, ({ is }) => heads.has(is)) &&
        // "晚饭换成生骨肉了，年糕吃了80克，小黑吃了120克" names it for all.
        !read.some(
          food =>
            food.is === '吃' &&
            food.at < part.at &&
            !/^[吃喂]/.test(food.said) &&
            !within(text, food, read, ({ is }) => is === '谁' || is === '量'),
        ) &&
        read.some(
          ({ is, said, at }) =>
            at < part.at &&
            ((is === '没' && refusedBefore(part, read) !== undefined) ||
              // "吃完药，一小时后喂了30克"
              (is === '药' && /^.了\d{2,}/.test(text.slice(part.at))) ||
              (is === '吃' &&
                within(text, part, read, ({ is }) => is === '谁' || (is === '时' && /^[吃喂]$/.test(said))))),
        ),
    )
    .map(part => ({ ...part, said: refusedBefore(part, read) ?? part.said }))

/** "出了两份，一份大概15克", "喂两顿，每顿每只25克": how many came. */
const PORTIONS = new RegExp(
  `${NUMBER}([份顿次餐])(?=[，,\\s]*[每一]\\1(?:[每一][只个人猫])?${ABOUT}${NUMBER}(?:克|g|毫升|ml))`,
  'gi',
)
/**
 * The measure word has to come again: "两份，一份大概15克" gives "两份", but "两份，一顿15克" gives nothing.
 * NUMBER mustn't capture, or the back reference would point into it. Amounts that overlap a part
 * already read are dropped.
 */
export const portions = (text: string, read: readonly Part[]) =>
  [...text.matchAll(PORTIONS)]
    .map(({ 0: said, index }) => surely('量', index, said))
    .filter(({ at, end }) => !read.some(part => part.at < end && part.end > at))
