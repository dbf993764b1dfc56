import type { Part } from '../../../parts'
import { marksIn } from '../../../sentence/marks'
import { isCheck, UNKNOWN, vaccinesIn } from '../../events'
import { heads } from '../kinds'
import { gainedIn } from '../gained'
import { measuredIn } from '../measured'
import { EXAMINED, ONCE, sure, type Around, type Mistake } from './words'

/** "医生说小黑有点牙结石", "今天医院量的小黑血压是150": whoever knows has been there. */
const VET_FOUND =
  /(?:医生|大夫|兽医|医院)[^，,。；;]{0,10}?(?:说是?|[看摸听]了|[量测查验]|诊断)[^，,。；;]{0,8}(?:[，,]说是?)?$/

const medicineIn = (said: string) => marksIn(said).find(({ is }) => is === 'medicine')?.said
const isVaccine = (said: string) => !vaccinesIn(said).includes(UNKNOWN)

const VALUED = /^([a-z一-龥]+?)[是有]?\s*\d+(?:\.\d+)?$/i

const DOSED = /(?:医生|大夫)[^。；;粮饭罐]*[一每]天[^，,。]{0,3}[一二两三\d][次回顿][，,][^，,。粮饭罐]*$/

const TAKEN_HOME = /(?:拿|带|领|取)(?:了|回来?)+[^，,。；;\s]{0,4}$/

const VALUES = /血糖|血压|体温|肛温|温度|心率|心跳|呼吸|比重|体重|称|上秤/g

/** "血糖14.2", and "39.5" of which nobody says that it's a weight: so warm is a cat. */
function isOtherValue(said: string, text: string, before: string) {
  if (!/^\d+(?:\.\d+)?$/.test(said)) return false
  const value = before.match(VALUES)?.at(-1)
  return value ? !/重|称|秤/.test(value) : /^(?:3[6-9]|4[01])\.\d$/.test(said) && !/[斤重秤称抱]|kg/i.test(text)
}

const LONG_AGO = new RegExp(`${ONCE}$`)
/** "上个月还4.4，今天一称4.2了": what is told only to compare it with today's. */
const isFormer = (part: Part, { text, parts }: Pick<Around, 'text' | 'parts'>) =>
  part.is === '重' &&
  LONG_AGO.test(text.slice(0, part.at)) &&
  (/比[^，,。；;]*[瘦胖轻重]了/.test(text) ||
    parts.some(other => other !== part && other.is === '重' && !LONG_AGO.test(text.slice(0, other.at))))

/** What a vet saw, and what was measured. */
export const visits: Mistake[] = [
  [
    '时',
    ({ end }, around) => {
      const next = around.parts.find(({ is, at }) => is === '重' && at >= end)
      return next !== undefined && LONG_AGO.test(around.text.slice(0, end)) && isFormer(next, around)
    },
    { is: '' },
  ],
  ['重', isFormer, { is: '' }],
  // "小黑绝育第五天，伤口干的" tells how it heals.
  [
    '病',
    ({ said }, { after }) => /绝育|手术|拔牙/.test(said) && /^[完后]?的?第[一二两三四五六七八九十\d]+天/.test(after),
    { is: '况' },
  ],
  // "绝育的线上午拆了"
  [
    '病',
    ({ said }, { after }) => /绝育|手术/.test(said) && /^[^，,。；;]{0,3}线[^，,。；;]{0,5}拆/.test(after),
    { said: '拆线', sure },
  ],
  // Of "针照打, 血糖9.8" everybody knows which one.
  ['药', ({ said }, { text }) => said === '针' && /血糖|单位|胰岛素/.test(text), { said: '胰岛素' }],
  // "洗牙回来后第一次刷牙" was on another day.
  ['病', (_, { after }) => /^(?:回来)?(?:[之以])?后的?(?:第一|头一)[次回顿]/.test(after), { is: '' }],
  // "路上堵了一个多小时"
  ['况', ({ said }) => /^路上堵|堵车|打车/.test(said), { is: '' }],
  // "有点便秘，给揉了揉肚子" needs no vet.
  ['病', ({ said }, { text }) => /^[按揉]/.test(said) && !/医|诊/.test(text), { is: '况' }],
  // "布丁打完第一针，观察了半小时"
  ...['况', '量'].map((is): Mistake => [
    is,
    ({ said }, { before, parts }) =>
      /^第[一二三四两\d]针$/.test(said) &&
      /打[完了]+$/.test(before) &&
      !parts.some(({ is }) => is === '苗' || is === '药'),
    { is: '苗', sure },
  ]),
  // "打完第二针了，年糕"
  ['病', ({ said }) => /^打[完了]?了?第[一二三四两\d]针$/.test(said), { is: '苗', sure }],
  // "打完疫苗那块有个小包" tells of another day's.
  ['苗', (_, { after }) => /^的?(?:那[块里儿]|地方|位置)/.test(after), { is: '况' }],
  // "称重顺便量了个体温，38度4" tells it once more.
  ...['况', '病', '药'].map((is): Mistake => [
    is,
    ({ said }, { text, parts }) =>
      /^[量测]?[了个]*(?:体温|呼吸|血压|心率|心跳|血糖)$/.test(said) && parts.some(part => measuredIn(part.said, text)),
    { is: '' },
  ]),
  [
    '况',
    ({ said, at }, { before, parts }) =>
      (VET_FOUND.test(before + (/^说是?/.exec(said)?.[0] ?? '')) ||
        /^(?:医生|大夫|兽医)(?:说|给[她他它]?|把|重新|清[创理洗]|处理)/.test(said)) &&
      // But "南瓜泥拌粮里，医生说对便便好" is told of that.
      !parts.some(other => other.is === '病' || other.is === '苗' || (heads.has(other.is) && other.at < at)),
    ({ said }, { before, parts }) => {
      // "医生说再吃三天就｜可以停"
      const [told = ''] = /说是?[^，,。；;\s]*$/.exec(before) ?? []
      const names = parts.flatMap(part => (part.is === '谁' ? part.said : []))
      return {
        is: '病',
        said: names.reduce((rest, name) => rest.replace(name, ''), told).replace(/^说的/, '说') + said,
        sure,
      }
    },
  ],
  // "餐前血糖7.8": a dose is named only to tell when that was.
  [
    '病',
    ({ said }, { after }) => /^打[了完]?针前?$/.test(said) && (said.endsWith('前') || /^之?前/.test(after)),
    { is: '' },
  ],
  // "大夫又给开了半个月的药"
  [
    '况',
    ({ said }, { before, parts }) =>
      /^[开配]了/.test(said) &&
      /(?:医生|大夫|兽医)[又再还]?给?[^，,。；;\s]{0,3}$/.test(before) &&
      !parts.some(({ is }) => heads.has(is) && !'没后'.includes(is)),
    { is: '病', sure },
  ],
  // "牙结石有点多，医生让先刷着牙，开春再洗"
  [
    '况',
    ({ said }, { text, parts }) =>
      /^(?:医生|大夫|兽医)(?:让|叫|建议|嘱咐)/.test(said) &&
      !/电话|微信|视频|上[次回]|之前/.test(text) &&
      !parts.some(({ is }) => heads.has(is) && !'没后'.includes(is)),
    { is: '病', sure },
  ],
  // "三只体重加起来12.7公斤" says nothing of any.
  [
    '重',
    (_, { before }) => !/抱/.test(before) && /(?:加起来|一共|总共|合计)[^，,。；;\d]{0,3}$/.test(before),
    { is: '况' },
  ],
  // "血糖早14.2晚11.6", "下午39.5，现在退到38.9" weighed nobody.
  ...['重', '况', '量'].map((is): Mistake => [
    is,
    // "血糖8.6，胰岛素打了1个单位": what a dose goes by is told with it.
    ({ said }, { text, parts }) =>
      measuredIn(said, text) !== undefined &&
      !(
        /血糖/.test(text) &&
        parts.some(({ is }) => is === '药') &&
        parts.filter(({ said }) => /\.\d$/.test(said) && measuredIn(said, text)).length < 2
      ),
    ({ said }, { text, parts }) => ({
      // "量了体温，布丁38.5，年糕38.7"
      is: parts.some(part => part.is === '病' && !measuredIn(part.said, text)) ? '况' : '病',
      said: measuredIn(said, text)!,
      sure,
    }),
  ]),
  ['重', ({ said }, { text, before }) => isOtherValue(said, text, before), { is: '况', sure }],
  // "当场给洗了，还拿回来一瓶滴耳朵的": nobody had any of it yet.
  [
    '药',
    ({ at }, { text, before }) => TAKEN_HOME.test(before) && /医院|医生|大夫|诊/.test(text.slice(0, at)),
    ({ said, at }, { before }) => {
      const taken = TAKEN_HOME.exec(before)![0]
      return { is: '况', at: at - taken.length, said: taken + said }
    },
  ],
  // "医生说一天两次，我就喂上一次"
  ['吃', ({ said }, { before }) => /^[喂吃]$/.test(said) && DOSED.test(before), { is: '药', said: '药', sure }],
  // "长黑下巴了，擦了点药水"
  [
    '况',
    ({ said }, { parts }) =>
      /^[擦抹涂滴喷敷上泡][了过]/.test(said) && medicineIn(said) !== undefined && !parts.some(({ is }) => is === '病'),
    ({ said }) => ({ is: '药', said: medicineIn(said)!, sure }),
  ],
  // "妙三多最后一针", but not "狂犬抗体合格"
  ...['况', '量', '药'].map((is): Mistake => [
    is,
    ({ said }, { parts }) =>
      /针|[打补]了/.test(said) && isVaccine(said) && !/抗体|反应/.test(said) && !parts.some(({ is }) => is === '苗'),
    { is: '苗', sure },
  ]),
  // "ALT 98，上次是160"
  [
    '况',
    ({ said }, { parts }) =>
      VALUED.test(said) && isCheck(VALUED.exec(said)![1]!) && !parts.some(({ is }) => '病药'.includes(is)),
    { is: '病', sure },
  ],
  // "肌酐二百三，尿素氮十五"
  ...['药', '保', '吃'].map((is): Mistake => [
    is,
    ({ said }) => isCheck(said),
    ({ said, end }, { parts }) => {
      const value = parts.find(({ is, at }) => is === '量' && at === end)
      return { is: '病', said: said + (value?.said ?? ''), sure }
    },
  ]),
  // "猫瘟抗体测了，三只都合格"
  ['消毒', ({ said }) => /抗体|抗原|试纸/.test(said), { is: '病', sure }],
  // "打了抗生素针，医生说明天还要来一针"
  ['况', ({ said }) => /^(?:医生|大夫)说$/.test(said), { is: '' }],
  // "瘦到3.4了"
  ['况', ({ said }) => /^[又都也]*[瘦胖掉涨长降减轻重]到了?\d/.test(said), { is: '重', sure }],
  // "记恨那支喂药的针筒，两毫升还是喂进去了"
  ['药', ({ said }) => /药.*(?:[针管]筒|针管|[器杯勺])$/.test(said), { said: '药' }],
  // "开了五天的消炎药"
  [
    '况',
    ({ said, end }, { after, parts }) =>
      /^(?:(?:医生|大夫)?给?)[开配]了[^，,。]*$/.test(said) &&
      after.startsWith('的') &&
      parts.some(({ is, at }) => is === '药' && at === end + 1),
    ({ said, end }, { parts }) => {
      const medicine = parts.find(({ at }) => at === end + 1)!
      return { said: `${said}的${medicine.said}`, end: medicine.end }
    },
  ],
  // "去了医院，拍了个片子" is one visit.
  [
    '病',
    ({ said, at }, { parts }) => {
      const visit = parts.findLast(other => other.is === '病' && other.at < at)
      const isOfAnother = parts.some(({ is, ...name }) => is === '谁' && name.at > (visit?.at ?? 0) && name.at < at)
      return visit !== undefined && EXAMINED.test(said) && !isOfAnother
    },
    { is: '况', sure },
  ],
  // "疫苗抗体检测合格"
  ['苗', (_, { before, after }) => !/打了?$/.test(before) && /^的?抗体/.test(after), { is: '病', sure }],
  // "打了猫三联，然后体重5.1"
  [
    '量',
    ({ said }, { before }) => /^\d+(?:\.\d+)?$/.test(said) && /体重[^，,。；;\d]{0,3}$/.test(before),
    { is: '重', sure },
  ],
  // "小黑4.8没变，布丁胖了一百克", but "胖了二两，现在4.9" says how heavy
  [
    '况',
    ({ said, at }, { parts }) => {
      const next = parts.find(({ is, at: from }) => is === '谁' && from > at)?.at ?? Infinity
      const name = parts.findLast(({ is, at: from }) => is === '谁' && from < at)?.at ?? 0
      return (
        gainedIn(said) !== undefined &&
        (gainedIn(said) !== 0 || (name > 0 && parts.some(({ is }) => is === '重'))) &&
        !parts.some(({ is, at: from }) => is === '重' && from > name && from < next)
      )
    },
    { is: '重', sure },
  ],
  // "6公斤了，上次5.7", "要控制在4.5公斤以内", "按5公斤一片喂的"
  [
    '重',
    (_, { before, after }) =>
      // "比上次轻了0.2公斤"
      !/比[^，,。]*了$/.test(before) &&
      /(?:上[次回]|(?<![苗针饭药])之前|原来|目标|控制在|减到|超过|还差)[^，,。\d]{0,5}$|按照?$/.test(before) &&
      // "减到四公斤六了"
      !(before.endsWith('减到') && after.startsWith('了')),
    { is: '况' },
  ],
  // "布丁年糕各四十克小黑五十克" tells no weight.
  [
    '重',
    ({ said }, { text }) =>
      /^(?:\d{2}|[二三四五六七八九]?十[一二三四五六七八九]?)(?:克|g)$/i.test(said) && !/称|重/.test(text),
    { is: '量', sure },
  ],
  ['病', ({ said }) => /^(?:溜达|散步|遛弯)$/.test(said), { is: '玩', said: '牵绳散步', sure }],
  // "年糕38.9度，打了一针消炎针", "猫瘟和冠状都是阴性", "抗体合格"
  [
    '况',
    ({ said }, { parts }) =>
      /^打了[^，,]{0,5}(?<!疫苗|预防)针$|^抽了?[^，,]{0,3}血$|[阴阳]性|^抗体/.test(said) &&
      !parts.some(({ is }) => is === '病' || is === '苗'),
    { is: '病', sure },
  ],
  // "医院刚回来，年糕查出来有点牙结石"
  [
    '况',
    // "带去看了，说是耳螨"
    ({ said }, { text, before, parts }) =>
      (/查出来?$|说是?$/.test(before) || said.startsWith('说是')) &&
      /医院|体检|带[^，,。；;]{0,4}去看了/.test(text) &&
      !parts.some(({ is }) => is === '病'),
    { is: '病', sure },
  ],
  // "打了疫苗，医生说体重3.6"
  ['况', ({ said }) => /体重[是有]?\d+(?:\.\d+)?(?:公斤|kg|斤)?$/.test(said), { is: '重', sure }],
  // "布丁20克，年糕30克": no cat weighs so little; and "掰了四分之一" is some of a pill.
  ['重', ({ said }, { before }) => /^\d{1,2}(?:克|g)$/i.test(said) || /[掰切分剪]了$/.test(before), { is: '量' }],
]
