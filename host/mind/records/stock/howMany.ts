import { NUMBER, numberOf } from '../../sentence/numbers'
import { anyNameOf } from '../../sentence/pets'
import { MEASURE, PIECE } from '../prices'
import { SORT } from './tastes'

const manyOf = (said: string) => numberOf(said.replace('俩', '两').replace('仨', '三'))

/** "半打猫条", but not "一打开" */
const DOZENS = new RegExp(`(${NUMBER})打(?![开包折扫理完针到])`, 'g')
/** "俩碗" and "仨罐头", but not "我俩" or "俩猫" */
const FEW = new RegExp(
  `(?<![我你他她它们口])([俩仨])(?=[^\\s，,。；;、了都也和加一两三四五六七八九十猫狗娃人给])(?!${PIECE}(?!头))`,
  'g',
)

/** "一箱十二盒，一盒四根", where no price is that of a box within */
const PACKED_TWICE = new RegExp(
  `([一每整]箱)(?:里头?|里面)?(?:有|是|装)?(${NUMBER})([盒包袋提])[，,\\s]*[一每]\\3(?:里头?|里面)?(?:有|是|装)?(${NUMBER})(?=[根支条罐片粒包袋个])(?!.*[一每]\\3\\s*${NUMBER}(?:元|块|$))`,
)

/** "猫粮x2，洗耳液+1", but not "100片/包 x2" */
const TIMES = new RegExp(
  `(?<=\\p{Script=Han})(?<!(?:[/每]|${NUMBER})(?:${PIECE}|${MEASURE}))\\s*[x×*+]\\s*(\\d+)(?=$|[\\s，,。；;、])`,
  'giu',
)
/** "猫砂猫粮各两包" */
const JOINED = new RegExp(`(?:${SORT.source}){2,}(?=[，,\\s]*各(?:来|买|拿|要|囤)?了?${NUMBER}${PIECE})`, 'g')

/** What each cat may get one of: neither a meal nor two yuan. */
const OF_CAT = '[包袋罐盒瓶个支根条件桶片粒颗卷套张把双]'
const GOT = '(?:买|换|添|配|准备|拿|弄|整|囤)?了?'
/** "给三只猫各买了一个项圈" needs three of them. */
function forEach(text: string, pets: { petname: string }[]) {
  const names = anyNameOf(pets)
  const each = '(?:都?各自?|一[人只]|每[人只])'
  const amount = `${GOT}(${NUMBER})(?=${OF_CAT})`
  return text
    .replace(
      new RegExp(`给?(${NUMBER}|俩|仨)[只个]?(?:猫咪?|毛孩子|主子)${each}${amount}`),
      (_, cats: string, count: string) => `买了${manyOf(cats) * manyOf(count)}`,
    )
    .replace(
      new RegExp(`给?每[只个]猫咪?(?:都|各)?${amount}`),
      (_, count: string) => `买了${Math.max(1, pets.length) * manyOf(count)}`,
    )
    .replace(
      new RegExp(`给?((?:${names})(?:[和跟与、\\s]*(?:${names}))+)${each}${amount}`),
      (_, cats: string, count: string) => `买了${cats.match(new RegExp(names, 'g'))!.length * manyOf(count)}`,
    )
}

/** "一盒30袋，用掉了8袋", "24个，已经吃了一排6个" */
const USED = new RegExp(
  `(${NUMBER})(${PIECE})([^，,。；;\\s\\d]{0,4})([，,\\s]*[^，,。；;\\s\\d]{0,4}?(?:已经|都|刚)*(?:被[^，,。；;\\s\\d]{0,4}?)?[用吃喝喂种拆][掉了完]+(?:[一1][排板盒])?(${NUMBER})\\2)(?!装|多|左右)`,
)
const BOXES = new RegExp(`(${NUMBER})([盒箱袋桶])[，,\\s]*[一每]\\2(?:里?面?有|是|装)?$`)
const EATEN = new RegExp(
  `(?<=[买囤到].*[，,\\s])(?:已经|都|刚)*(?:[用喂]|吃|喝)[掉了完]+${NUMBER}(?:${PIECE})(?=$|[，,。；;\\s])`,
)
/** "90元", "90" */
const COST = new RegExp(`${NUMBER}(?:元|块|$|[，,。；;\\s])`)
/** What is left of a thing, where some was used already; what all of it cost is told of more than that. */
export function withoutUsed(text: string) {
  const [said, all = '', piece = '', name = '', gone = '', used = ''] = USED.exec(text) ?? []
  // "一盒12包，买了四盒，吃了6包"
  if (!said) return { text, used: text.match(EATEN) ?? [] }
  if (manyOf(all) <= manyOf(used)) return { text, used: [] }
  const isPriced = COST.test(text.replace(said, ''))
  // "买了两盒，一盒10包，吃了4包"
  const [boxes = '', count = ''] = BOXES.exec(text.slice(0, text.indexOf(said))) ?? []
  if (boxes && !isPriced)
    return {
      text: text.replace(boxes + said, manyOf(count) * manyOf(all) - manyOf(used) + piece + name),
      used: [],
    }
  const left = isPriced ? all : manyOf(all) - manyOf(used)
  return { text: text.replace(said, left + piece + name), used: isPriced ? [gone.replace(/^[，,\s]+/, '')] : [] }
}

/** How many there are, said in other ways than by a number and what is counted by it. */
export const withCounts = (text: string, pets: { petname: string }[]) =>
  forEach(text, pets)
    .replace(DOZENS, (_, dozens: string) => `${manyOf(dozens) * 12}个`)
    .replace(FEW, few => (few === '俩' ? '两个' : '三个'))
    .replace(
      PACKED_TWICE,
      (_, box: string, packs: string, _pack, pieces: string) => `${box}${manyOf(packs) * manyOf(pieces)}`,
    )
    .replace(JOINED, sorts => sorts.replace(new RegExp(`(?<=${SORT.source})(?=${SORT.source})`, 'g'), '、'))
    // "两盒猫条，一盒20支一盒30支"
    .replace(
      new RegExp(
        `(?:两|2)([盒箱包袋])([^，,。；;\\s\\d]{1,8})[，,\\s]*一\\1(${NUMBER})(${PIECE})[，,\\s]*一\\1(${NUMBER})\\4`,
      ),
      (_, _box, name: string, one: string, piece: string, other: string) => manyOf(one) + manyOf(other) + piece + name,
    )
    // "猫条四种口味各五根", "五种口味，每种四包"
    .replace(
      new RegExp(
        `(${NUMBER})种(?:口味|味道|味儿?)?(?:各|[，,\\s]*[一每]种)(?:来|买|拿|要|囤)?了?(${NUMBER})(?=${PIECE})`,
        'g',
      ),
      (_, sorts: string, count: string) => String(manyOf(sorts) * manyOf(count)),
    )
    // "不锈钢猫碗，仨"
    .replace(/(?<![我你他她它们口猫])([俩仨])(?=$|[，,。；;\s])/g, few => (few === '俩' ? '两个' : '三个'))
    .replace(TIMES, '$1个')
    // "清点了一下，罐头31，餐包12"
    .replace(/(?<=(?:清点|盘点|数了|清单|[柜箱架屉]子?里?[：:]).*\p{Script=Han})\s*(\d+)(?=$|[\s，,。；;、])/gu, '$1个')
    // "数量24"
    .replace(new RegExp(`数量\\s*[:：是]?\\s*(${NUMBER})(?![\\d.]|${PIECE})`, 'g'), '$1个')
    // "金枪鱼的也六个"
    .replace(new RegExp(`(?<=的)(?:也[是有]?|是|有)(?=${NUMBER}${PIECE})`, 'g'), '')

const DOSE = new RegExp(
  `(?<=.[，,。；;\\s])(?:早晚|[每一][天日晚次]|睡前|饭[前后])[各吃喂用滴打每一两三次天]*${NUMBER}[片粒颗滴包袋支勺次][^，,。；;\\s]*`,
  'g',
)
/** "30片，早晚各半片": how much is given tells nothing of how many came. */
export const dosesIn = (text: string) => text.match(DOSE) ?? []
