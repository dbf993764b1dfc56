/*
 * Rewrites a sentence about food or water so that amounts it only implies, by a spoon's weight, a
 * leftover, a sinking water level or a share, stand as plain ones like 吃了22克. Bowl levels, spoons,
 * leftovers and servings are worked out in that order, then halves and fractions. The order
 * matters: the first two steps supply the units and weights that the leftover step subtracts from.
 * A helper that finds nothing it can work out hands the text back unchanged.
 */
import { NUMBER, numberOf } from '../../../sentence/numbers'
import { anyNameOf, type Named } from '../../../sentence/pets'

const MEASURE = '(克|g|毫升|ml)'
const ABOUT = '(?:大概|差不多|大约|约|估计|也就|应该|都?是|得?有|能有)*'
/**
 * One decimal is kept, which also hides floating-point drift: (1.2 - 0.9) * 1000 falls just short
 * of 300 but is written 300.
 */
const rounded = (much: number) => String(Math.round(much * 10) / 10)

const SPOON = new RegExp(
  `[，,\\s]*(?<![\\d一二两三四五六七八九十各只个人猫])[一每]([勺碗杯把管])猫?粮?${ABOUT}(${NUMBER})${MEASURE}`,
  'i',
)
/** "舀了两勺，一勺大概15克" is 30克. */
function bySpoons(text: string) {
  const [told, spoon, much, unit] = SPOON.exec(text) ?? []
  if (!told) return text
  // The clause giving the weight is cut first, or its own 一勺 would be counted as a spoonful too.
  const rest = text.replace(told, '')
  const weighed = rest.replace(
    new RegExp(`(${NUMBER})[大小]?${spoon}`, 'g'),
    (_, many: string) => rounded(numberOf(many) * numberOf(much!)) + unit,
  )
  // With no other spoons to count, the weight has to stay in the text, so the cut is undone.
  return weighed === rest ? text : weighed
}

/**
 * A number without a unit counts only where the clause ends. The last lookahead turns down a rest
 * that was passed on, as in 剩20克被小黑吃了.
 */
const LEFT = new RegExp(
  `(?:[，,\\s]+|(?<=克|g|毫升|ml))([^，,。；;\\s\\d]*?)(?:还有|还?差|还?剩(?:下|了|有|个)*|收回来?了?)${ABOUT}(?:(${NUMBER})来?\\s*${MEASURE}|(\\d{2,3}|[二三四五六七八九]?十[一二三四五六七八九]?|一半)(?=$|[，,。；;\\s)）]))(?:没[吃喝]完?|在碗里)?(?![都全]*[被让叫给归])`,
  'i',
)
const PUT = new RegExp(
  `(?:[称倒放盛舀留添加给喂冲]满?(?:了|的)?${ABOUT})?(${NUMBER})\\s*${MEASURE}(?:[放在到进]*碗里)?`,
  'gi',
)
const FOR_EACH = /[各每都]|统一|一[只人猫]/
/** "放了28克，剩6克没吃" is 22克, and so is "三只各28克，小黑剩了6克" for one of them. */
function withoutRest(text: string, name: string): string {
  const found = LEFT.exec(text)
  if (!found) return text
  const [told, before = '', measured, said, bare] = found
  const puts = [...text.slice(0, found.index).matchAll(PUT)]
  const [other] = new RegExp(`.*${name}`, 'i').exec(before) ?? []
  // "早上放的60克粮布丁吃剩20克": nobody else is named.
  const isOfOther = other !== undefined && new RegExp(name, 'i').test(text.slice(0, found.index))
  const isForEach = FOR_EACH.test(text.slice(0, found.index))
  // After 三只各28克 the amount told of each is what the leftover is subtracted from. If the leftover
  // has a name, a pet was named earlier too, and nothing was told of each, no amount is picked and
  // the text stays.
  const put =
    other && (isOfOther || isForEach) ? puts.find(({ index }) => FOR_EACH.test(text.slice(0, index))) : puts.at(-1)
  if (!put) return text
  const unit = said ?? put[2]!
  const all = numberOf(put[1]!)
  const had = bare === '一半' ? all / 2 : all - numberOf(measured ?? bare!)
  // "吃了50克，还剩200克" says how much it had.
  const isEaten = /[吃喝][了掉]$/.test(text.slice(0, put.index))
  if (had <= 0 || unit.toLowerCase() !== put[2]!.toLowerCase() || isEaten) return text
  const much = `${/[克g]/i.test(unit) ? '吃' : '喝'}了${rounded(had)}${unit}`
  const rest = text.slice(found.index + told.length)
  // The amount for all is kept for the other cats, and the call repeats for the next leftover:
  // 三只各28克，小黑剩6克，布丁剩3克 ends in 小黑吃了22克，布丁吃了25克.
  if (other && isForEach) return withoutRest(`${text.slice(0, found.index)}，${other}${much}${rest}`, name)
  // "60克猫粮剩了10克" names the food between them.
  const food = /^[，,\s]/.test(told) && !other ? '' : before.replace(/吃$/, '')
  return text.slice(0, put.index) + much + text.slice(put.index + put[0].length, found.index) + food + rest
}

/** "晚上喂了猫粮50克，年糕只吃了15克": what was put out tells nothing more. */
function withoutPut(text: string, name: string) {
  const less = new RegExp(`[就只才][吃喝]了${ABOUT}(${NUMBER})${MEASURE}`, 'i').exec(text)
  const before = text.slice(0, less?.index ?? 0)
  const [put, ...others] = before.matchAll(new RegExp(`(${NUMBER})${MEASURE}的?`, 'gi'))
  // With two names or a word like 各 before it, the amount may be another cat's, so it is kept.
  const isOfOne = new Set(before.match(new RegExp(name, 'gi'))).size < 2 && !FOR_EACH.test(before)
  const isMore = less && put && !others.length && isOfOne && numberOf(put[1]!) > numberOf(less[1]!)
  return isMore && /[喂放倒盛称给添加]/.test(before) && !/[吃喝]了/.test(before) ? text.replace(put[0], '') : text
}

const BOWL = /水[碗盆位]|水[加添倒]|[饮喂]水[机器]/
const BARE = /(?<=[加添倒放剩到满还有](?:了|到|有)?)(\d{2,4})(?=$|[，,。；;\s])/g
const SUNK = new RegExp(
  `从?(${NUMBER})(升|毫升|ml)?[^，,。；;\\s\\d]{0,2}(?:降|掉|减|少|变|喝)[到成了]+(${NUMBER})(?:升|毫升|ml)?了?`,
  'i',
)
const PART_OF_DAY = /(?:[今昨]天)?(?:早上|上午|中午|下午|晚上|[今昨][早晚])/
/** "水碗中午加到300，这会儿剩180", "饮水机从1.2升掉到0.9了": how much went is what was drunk since. */
function fromBowl(text: string) {
  if (!BOWL.test(text)) return text
  // Units are added before the last step, which looks for 毫升 and drops the hour of filling. The
  // leftover step then turns 加了300毫升 and 剩180毫升 into 喝了120毫升, no longer tied to 中午.
  return text
    .replace(SUNK, (said: string, before: string, unit = '', after: string) => {
      // Both levels are read in the first one's unit, and a level that didn't sink leaves the
      // words alone.
      const much = (numberOf(before) - numberOf(after)) * (unit === '升' ? 1000 : 1)
      return much > 0 ? `喝了${rounded(much)}毫升` : said
    })
    .replace(BARE, '$1毫升')
    .replace(/([加添倒][满到]+)(?=\d)/g, '加了')
    .replace(
      new RegExp(
        `${PART_OF_DAY.source}(?=[^，,。；;\\s]*毫升[，,\\s]*(?:现在|这会儿?|目前|刚才?)[^，,。；;\\s]*[剩有])`,
      ),
      '',
    )
}

/** Amounts that take some reckoning, as they are meant. */
export const reckoned = (text: string, pets: readonly Named[]) =>
  withoutPut(withoutRest(bySpoons(fromBowl(text)), anyNameOf(pets)), anyNameOf(pets))
    // "放了100毫升水，喝掉了60"
    .replace(
      new RegExp(`(${NUMBER})${MEASURE}([^。；;]*[吃喝][了掉]+)(\\d{2,3})(?=$|[，,。；;\\s])`, 'i'),
      '$1$2$3$4$2',
    )
    // "重新开了一罐她吃了一半"
    .replace(
      /(?<=[开拆])了?(?:[一1]个?)?(罐头?|餐包|包|盒)[，,\s]?([^，,。；;\s\d]{0,4})[吃动]了?(?:一半|0\.5)(?=$|[，,。；;\s])/,
      (_, what: string, who: string) => `了，${who}吃了半${what === '罐头' ? '个' : ''}${what}`,
    )
    // "早上倒了一碗粮，到晚上还剩一半"
    .replace(
      /(?<=[倒放加添盛]了)[一1]([大小]?[碗勺包罐盒])([^，,。；;\s水]{0,4})[，,\s]+(?:到?(?:现在|这会儿|中午|下午|晚上)|回来)?(?:碗里|都|也|就)?(?:还有|还?剩[了下]?)一?半(?=$|[，,。；;\s])/,
      '半$1$2',
    )
    // "开了个85克的罐头，她吃了一半"
    .replace(
      new RegExp(`(${NUMBER})${MEASURE}的(罐头|餐包)([，,\\s][^，,。；;\\s\\d]{0,4}[吃动][了掉]+)(0\\.\\d+|一半)`, 'i'),
      (_, all: string, unit: string, what: string, did: string, share: string) =>
        what + did.replace('动', '吃') + rounded(numberOf(all) * (Number(share) || 0.5)) + unit,
    )
    // "85克的那种布丁吃了三分之二", "早上放的60克小黑就动了一半"
    .replace(
      new RegExp(
        `(?:放的)?(${NUMBER})${MEASURE}(?:的(?:那种|那个)?|(?<=放的[^，,。；;\\s]*))([^，,。；;\\s\\d]{0,6})([吃喝动][了掉]+)(0\\.\\d+|一半)`,
        'i',
      ),
      (_, all: string, unit: string, who: string, did: string, share: string) =>
        who + did.replace('动', '吃') + rounded(numberOf(all) * (Number(share) || 0.5)) + unit,
    )
    // "三只吃了一盘鸡肉，差不多150克，小黑占一半"
    .replace(
      new RegExp(`(?:大概|差不多)?(${NUMBER})${MEASURE}[，,\\s]+(${anyNameOf(pets)})独?占了?(一半|0\\.\\d+)`, 'i'),
      (_, all: string, unit: string, who: string, share: string) =>
        `${who}吃了${rounded(numberOf(all) * (Number(share) || 0.5))}${unit}`,
    )
    // "放了60克，吃掉45克"
    .replace(new RegExp(`(?<=[吃喝])掉了?(?=${NUMBER}${MEASURE})`, 'gi'), '了')
