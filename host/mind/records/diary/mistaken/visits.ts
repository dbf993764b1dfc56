/*
 * Corrects parts whose marked kind the words around them contradict, mostly at the vet's. Each row
 * holds the kind a part came with, a test on it and its surroundings, and the change, either fixed
 * or worked out by a function. Such a function may look up again what its test has just found, so
 * the two must be changed together. An empty `is` leaves the part without a kind.
 */
import { marksIn } from '../../../sentence/marks'
import { isCheck, UNKNOWN, vaccinesIn } from '../../events'
import { heads } from '../kinds'
import { measuredIn } from '../measured'
import { EXAMINED, sure, type Mistake } from './words'

/** "医生说小黑有点牙结石", "今天医院量的小黑血压是150": whoever knows has been there. */
const VET_FOUND =
  /(?:医生|大夫|兽医|医院)[^，,。；;]{0,10}?(?:说是?|[看摸听]了|[量测查验]|诊断)[^，,。；;]{0,8}(?:[，,]说是?)?$/

/**
 * Gives undefined where no medicine is named. The row for 擦 and 抹 rules that out in its test,
 * which is why its replacement may use `!`.
 */
const medicineIn = (said: string) => marksIn(said).find(({ is }) => is === 'medicine')?.said
const isVaccine = (said: string) => !vaccinesIn(said).includes(UNKNOWN)

/**
 * The name is matched lazily, so a closing 是 or 有 stays out of it: "ALT 98" gives "ALT", "肌酐是230"
 * gives "肌酐". Only digits count as the value, and nothing may follow them.
 */
const VALUED = /^([a-z一-龥]+?)[是有]?\s*\d+(?:\.\d+)?$/i

/**
 * Has to reach the end of what stands before the part: a vet, a daily count, one comma and no
 * other, as in "医生说一天两次，我就" before 喂. A 粮, 饭 or 罐 after the comma keeps it a meal.
 */
const DOSED = /(?:医生|大夫)[^。；;粮饭罐]*[一每]天[^，,。]{0,3}[一二两三\d][次回顿][，,][^，,。粮饭罐]*$/

/** What a vet saw and did. */
export const visits: Mistake[] = [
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
  // "布丁打完第一针，观察了半小时"
  ...['况', '量'].map((is): Mistake => [
    is,
    ({ said }, { before, parts }) =>
      /^第[一二三四两\d]针$/.test(said) &&
      /打[完了]+$/.test(before) &&
      !parts.some(({ is }) => is === '苗' || is === '药'),
    { is: '苗', sure },
  ]),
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
      // From "医生说小黑" before "有点牙结石", `told` is "说小黑"; without the name the part becomes "说有点牙结石".
      // Where no 说 stands before it, nothing is added.
      const names = parts.flatMap(part => (part.is === '谁' ? part.said : []))
      return {
        is: '病',
        said: names.reduce((rest, name) => rest.replace(name, ''), told).replace(/^说的/, '说') + said,
        sure,
      }
    },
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
      // The amount must start exactly where the name ends: 肌酐 and 二百三 become "肌酐二百三". With
      // anything between them, the name stands alone.
      const value = parts.find(({ is, at }) => is === '量' && at === end)
      return { is: '病', said: said + (value?.said ?? ''), sure }
    },
  ]),
  // "猫瘟抗体测了，三只都合格"
  ['消毒', ({ said }) => /抗体|抗原|试纸/.test(said), { is: '病', sure }],
  // "打了抗生素针，医生说明天还要来一针"
  ['况', ({ said }) => /^(?:医生|大夫)说$/.test(said), { is: '' }],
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
      // The test saw a medicine at end + 1, right behind 的. With "开了五天" at 0 to 4 and "消炎药" at 5
      // to 8, the part now ends at 8 and covers both.
      const medicine = parts.find(({ at }) => at === end + 1)!
      return { said: `${said}的${medicine.said}`, end: medicine.end }
    },
  ],
  // "去了医院，拍了个片子" is one visit.
  [
    '病',
    ({ said, at }, { parts }) => {
      const visit = parts.findLast(other => other.is === '病' && other.at < at)
      // A name between the visit and this part means that somebody else was examined, and then it
      // stays a visit of its own. The rest pattern keeps the name's `at` apart from the part's.
      const isOfAnother = parts.some(({ is, ...name }) => is === '谁' && name.at > (visit?.at ?? 0) && name.at < at)
      return visit !== undefined && EXAMINED.test(said) && !isOfAnother
    },
    { is: '况', sure },
  ],
  // "疫苗抗体检测合格"
  ['苗', (_, { before, after }) => !/打了?$/.test(before) && /^的?抗体/.test(after), { is: '病', sure }],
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
]
