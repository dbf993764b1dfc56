import type { StockItem } from '../../../../api/stock'
import { NUMBER } from '../../sentence/numbers'
import { clauseOf } from '../clauses'
import {
  UNKNOWN,
  addToVisit,
  dewormingIn,
  excretionIn,
  isCheck,
  playIn,
  vaccinesIn,
  visitIn,
  weighedIn,
} from '../events'
import type { Entry } from './entries'
import { gainedIn } from './gained'
import { kindOf } from './kinds'
import { ONCE } from './mistaken/words'
import type { ParsedRecord } from './parsed'
import { portionsOf } from './portions'

type Bare<R> = R extends ParsedRecord ? Omit<R, 'petid' | 'record_ts' | 'dateymd'> : never
/** A record without whose it is and when it was; `dated` where a day holds it once. */
type Told = Bare<ParsedRecord> & { dated?: boolean }

/** What it's sold as; records only tell inside from outside. */
const BRAND = /大宠爱|福来恩|海乐妙|拜宠清|爱沃克|博来恩|超可信|贝卫多|拜耳|犬心保|欧倍宠/

/** "体内体外一起": the record says that. */
const INSIDE_OUT = /^体?[内外](?:驱虫?)?的?(?:[和跟、]?体?[内外])?的?(?:都|一起|一块)?(?:做|驱)?了?$/

/** "拌在罐头里", "塞鸡肉里骗下去的": nobody misses it. */
const HIDDEN_IN = /^是?驱|^(?:[碾磨压]碎|磨粉)?了?[拌藏塞混夹裹包掺][^，,]{0,8}[里中]/

const PLAIN_SHOT = /^(?:打?[了完]?(?:疫苗|预防针|针)|打?[了完]?第.针|加强针)$/
const vaccineIn = (text: string) => !vaccinesIn(text).includes(UNKNOWN)

/** "体重5.4，比上个月涨了一斤，买了十斤猫粮" tells its weight in kilograms. */
const OTHER_WEIGHT = new RegExp(
  `${ONCE}${NUMBER}来?斤|[重轻瘦胖涨掉长增减多少][^，,。；;\\s\\d]{0,4}?${NUMBER}来?斤|斤[^，,。；;\\s]{0,2}[粮砂肉]`,
  'g',
)

/** "白切鸡被年糕顺走一小块" was no meal. */
const BITE = /(?<!偷)偷(?![懒偷])|顺走|叼[走了]|抢走|拖走|舔了一/

/** "追激光追到喘", "玩到瘫": so it should be, and who is out of breath is spoken of by itself. */
const SPENT = /[累喘瘫]|玩疯/

/** "陪布丁玩了二十分钟捉迷藏" */
const TOGETHER = /(?:陪|[和跟](?=我)|我[和跟])[^，,。；;\s]*$/

/** "胖了二两", "比上个月轻了半斤", "一两没少": the weight tells that. */
const CHANGED =
  /^(?:比[^，,。]{1,6}|体重|[又才都就还也只]|有点|稍微|居然)*(?:长胖|发胖|掉秤|[胖瘦轻重涨长减]|[掉增]了?|[多少](?=了[^，,。]*[斤两克]))(?:[了回到\d一两几半]|$)|没[变少涨]|^没胖$/

/** "开了滴耳朵的药，一天两回" is what the vet said. */
const DOSE = /^[，,\s]*([一每]天[^，,。]{0,3}[一二两三四\d][次回顿])/

const RESULT = /^(?:都|是|有点|偏|也)*(?:[阴阳]性|正常|合格|[高低]|没问题|[\d一二两三四五六七八九十百]+$)/
const OF_VALUE = /^比(?:上|之前|以前)|^(?:医生说|大夫说)?(?:稍微?|有点|偏|略微?)[高低]/

interface Fields {
  records: Told[]
  /** What such a record has no room for. */
  rest: string[]
  /** A deworming is taken to be inside and outside, as nobody said. */
  bothWays?: boolean
  /** So much heavier than the last time, in kilograms. */
  gained?: number
  /** It was weighed more exactly than the diary keeps it. */
  rounded?: boolean
}

/** What an entry says, as its kind of record keeps it. */
export function fieldsOf(entry: Entry, text: string, items: StockItem[]): Fields {
  const { is, name, amounts, remarks } = entry
  // "左眼两滴，右眼一滴" tells the eyes already.
  const remark = remarks
    .filter(each => !amounts.some(much => much.length > each.length && much.includes(each)))
    .join('，')
  const done = [...remarks, ...amounts].join('，')
  const all = (...records: Told[]) => ({ records, rest: [] })
  const kind = kindOf(is, name)
  const whole = entry.parts.map(({ said }) => said).join(' ')
  // "吃的驱虫药" goes down, "滴的" on the neck: "驱虫了，三只都吃的"
  const last = Math.max(entry.head.end, entry.parts.at(-1)!.end)
  const [after = ''] = /^[^，,。；;\s]{0,3}/.exec(text.slice(last)) ?? []
  const around = text.slice(Math.max(0, entry.head.at - 4), last) + after
  switch (kind) {
    case 'treatment': {
      const visit = visitIn(text.slice(0, entry.parts.at(-1)!.end))
      const doses = [...amounts, DOSE.exec(text.slice(last))?.[1] ?? ''].filter(much => DOSE.test(much))
      const named = visit.hospitalname.includes(name) ? '' : name.replace(/^.*(?:医院|诊所|兽医站|宠物店|医疗中心)/, '')
      return all({
        input_type: kind,
        ...[
          ...(isCheck(name) ? [] : [named]),
          // "肌酐210，比上个月降了点" and "肌酐178，医生说稍微高一点" tell one thing.
          ...[...remarks, ...doses].reduce<string[]>(
            (all, each) =>
              (OF_VALUE.test(each) && /\d$/.test(all.at(-1) ?? '')) ||
              (/^\d+(?:\.\d+)?$/.test(each) && all.length) ||
              // "皮肤刮片阴性"
              (isCheck(all.at(-1) ?? '') && RESULT.test(each))
                ? [...all.slice(0, -1), all.at(-1)! + each.replace(/^.{2}说|^(?=\d)/, '，')]
                : [...all, each],
            isCheck(name) ? [name] : [],
          ),
        ].reduce(addToVisit, visit),
      })
    }
    case 'playplay':
      return {
        records: [{ input_type: kind, ...playIn(name, TOGETHER.test(text.slice(0, last))) }],
        rest: remarks.filter(each => !SPENT.test(each)),
      }
    case 'pupuniao':
      return all({ input_type: kind, ...excretionIn(is === '尿' ? '尿' : '便', name, amounts, remarks) })
    case 'insectrepellent': {
      // "体内驱虫做了，体外的没做"
      const done = around
        .replace(/体?[内外][^，,。；;\s]{0,3}[没不][做滴吃用][^，,。；;\s]*/g, '')
        // "昨天体内驱虫今天体外驱虫，三只都做了": the other had a day of its own.
        .replace(/(?<=[内外]驱虫?[^，,。；;\s]{0,3})[，,]?(?:[昨今前][天早晚]|周.)体?[内外].*/, '')
        // "今天驱了体外，体内的上周刚吃过"
        .replace(/(?<=体?[内外][^，,。；;\s]{0,3})[，,\s]体?[内外]驱?虫?的?(?:[昨前]|上个?(?:周|月|次|礼拜)).*/, '')
      // "每个月驱虫，今晚提前滴了"
      const [drops = ''] = /滴[了掉上完](?![^，,。；;\s]*[眼耳])/.exec(text.slice(last)) ?? []
      const near = dewormingIn(whole + done + (/内外/.exec(text)?.[0] ?? ''))
      const said = near.length ? near : dewormingIn(drops)
      return {
        records: [{ dated: true, input_type: kind, irtype_list: said.length ? said : ['内驱', '外驱'] }],
        // One pill is what everybody gives.
        rest: [
          ...(BRAND.exec(text) ?? []),
          ...amounts.filter(each => !/^[一1]/.test(each)),
          ...remarks.filter(each => !INSIDE_OUT.test(each) && !HIDDEN_IN.test(each)),
        ],
        bothWays: !said.length,
      }
    }
    case 'vaccinum':
      return {
        records: [{ dated: true, input_type: kind, irtype_list: vaccinesIn(whole) }],
        rest: [
          ...(/(?<!(?:后|再|下)[^，,。；;\s]{0,4})第[一二三四]针/.exec(text) ?? []),
          ...amounts,
          ...remarks.filter(each => !vaccineIn(each) && !/^打[了完]?第.针$/.test(each)),
          ...(vaccineIn(whole) || PLAIN_SHOT.test(name) ? [] : [name]),
        ],
      }
    case 'weight': {
      const bare = !/[a-z斤克两]/i.test(name) && /(?<!公)斤/.test(text.replace(OTHER_WEIGHT, ''))
      // "布丁8.3年糕11.6，都是斤"
      // "瘦了得有半斤" tells how much less.
      // but "瘦了 4.05" and "瘦了才3.6公斤" how heavy.
      const changed =
        !/^\d+\.\d+$/.test(name) && /[瘦胖轻重掉涨长]了[^，,。\d称才现只]{0,4}$/.test(text.slice(0, entry.head.at))
      const exact = changed ? undefined : weighedIn(bare ? `${name}斤` : name)
      const gained = exact
        ? undefined
        : (gainedIn(name) ?? gainedIn(text.slice(clauseOf(text, entry.head)[0], entry.head.end)))
      if (!exact) return { records: [], rest: [whole], gained }
      const weight = Math.round(exact * 10) / 10
      return {
        records: [{ input_type: kind, weight }],
        rest: remarks.filter(each => !CHANGED.test(each)),
        rounded: weight !== exact,
      }
    }
    case 'cleaningcare':
      return all({ dated: true, input_type: kind, cleaning_care_type_list: { [is]: done } })
    case 'cleaningdisinf':
      return all({ dated: true, input_type: kind, cleaning_disinf_type_list: { [is]: done } })
    default:
      return all(
        ...portionsOf(kind, name, amounts, remark, items, BITE.test(text)).map(msg_json => ({
          input_type: kind,
          msg_json,
        })),
      )
  }
}
