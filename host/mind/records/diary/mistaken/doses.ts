/*
 * Corrects parts that were misread around medicine. A rule pairs a kind with a test and a
 * replacement, and the list works both ways: a bare 吃 that means a dose becomes 药, while a
 * prescription, a wet wipe or a pill being ground stops counting as one. Several tests look
 * through the sentence's other parts, so an earlier 没 that names 药 lets a later 喂了 count as the
 * dose.
 */
import type { Part } from '../../../parts'
import { isBare } from '../kinds'
import { isAmount, sure, type Around, type Mistake } from './words'

/** "医生给开了处方罐", "去看病开了点益生菌", "医生说是便秘，给了乳果糖": nobody has had any yet. */
const ORDERED = /开了[^，,。；;\s]{0,6}$|(?<=(?:医生|大夫)(?:(?!刚|今)[^。；;\s])*说[^。；;\s]*[，,])(?:给|配)了$/

/**
 * Food needs the vet within three characters before 开了, because 开了 can also mean that a can was
 * opened; for medicine and supplements a vet or a visit anywhere before will do. A later 喂了 or 吃完
 * cancels the rule, since then something was given.
 */
const isOrdered = ({ is }: Part, { before, after }: Around) =>
  ORDERED.test(before) &&
  (is === '吃' ? /(?:医生|大夫|医院)[^，,。；;\s]{0,3}开了/ : /医[生院]|大夫|看病|复查/).test(before) &&
  !/[喂吃滴涂抹打](?:[了过完上掉光进]|下去)/.test(after)

const asOrdered = ({ at, said }: Part, { before }: Around) => {
  // The `!` holds only because isOrdered has matched the same `before`. In "去看病开了点益生菌" the match
  // is 开了点, so the start moves from 6 back to 3 and the remark reads 开了点益生菌.
  const [words] = ORDERED.exec(before)!
  return { is: '况', at: at - words.length, said: words + said }
}

/** Medicine and supplements. */
export const doses: Mistake[] = [
  // "叫醒了才慢悠悠吃了"
  ['药', ({ said }) => /^(.)\1$/.test(said), { is: '' }],
  // "早上没喂药，晚上回来喂的", "想起没喂药，给年糕喂了一粒"
  [
    '吃',
    ({ said, at }, { before, after, parts }) =>
      /^[喂吃]$/.test(said) &&
      /[没忘要该想][^，,。；;]{0,4}[喂吃]药(?!.*[粮饭罐条肉冻干])/.test(before) &&
      !parts.some(part => part.is === '药' && part.at < at) &&
      !/^[了的]?(?:猫|[^，,。；;]*(?:克|g|[粮饭罐勺碗]))/.test(after),
    { is: '药', said: '药', sure },
  ],
  ['药', isOrdered, asOrdered],
  ['保', isOrdered, asOrdered],
  ['吃', isOrdered, asOrdered],
  // "吃了半颗吐了"
  [
    '吃',
    ({ said }, { after }) => isBare(said) && /^了?(?:半|0\.\d+)[颗片粒](?![^，,。；;\s]*[粮干肉条罐])/.test(after),
    { is: '药', said: '喂' },
  ],
  // "小黑在吃药，先不驱虫" tells of no dose.
  [
    '药',
    ({ said }, { before, belongsTo }) => said === '药' && before.endsWith('在吃') && !belongsTo(isAmount),
    { is: '况' },
  ],
  // "早上的药忘了，晚上补了半片"
  ['药', (_, { after }) => /^(?:都|又|也)?忘(?:了|记了)(?=$|[，,。；;\s])/.test(after), { is: '没', sure }],
  // "昨天没吃药，今天吃了一片"
  [
    '吃',
    ({ said }, { belongsTo }) =>
      isBare(said) && belongsTo(part => isAmount(part) && /^[半一两二三\d.]+片$/.test(part.said)),
    { is: '药', said: '药', sure },
  ],
  // "最后磨成粉灌进去了"
  ['药', ({ said }) => /^(?:磨|碾|掰|兑|化)[成开水]/.test(said), { is: '况' }],
  // "他在吃药，医生让先缓缓"
  ['药', ({ said }, { before }) => said === '药' && before.endsWith('在吃'), { is: '况', said: '在吃药' }],
  // "用湿巾给小黑擦了擦背"
  ['药', ({ said }) => /^(?:宠物|婴儿)?湿?(?:纸巾|湿巾|棉片|棉签|毛巾)$/.test(said), { is: '' }],
  // "早上那顿药没喂成，晚上八点的喂了", "今天没给布丁喂药，昨天喂了两次"
  [
    '吃',
    ({ said, at }, { before, parts, belongsTo }) =>
      isBare(said) &&
      // "小黑没吃药，是布丁吃了"
      (/的$|[，,]是[^，,。；;\s]{1,4}$/.test(before) ||
        (/[昨前][天晚]$/.test(before) && !belongsTo(part => isAmount(part) && /[克g罐碗]$/i.test(part.said)))) &&
      parts.some(other => other.is === '没' && other.at < at && other.said.includes('药')),
    { is: '药', said: '喂', sure },
  ],
]
