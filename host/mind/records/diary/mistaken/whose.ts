import { ROBBED, type Mistake } from './words'

/** Names that tell of nobody who had or did it. */
export const whose: Mistake[] = [
  // "年糕替布丁试了新粮", "趁小黑睡觉把他的冻干吃了", "从布丁嘴里抢了半块"
  [
    '谁',
    ({ at }, { before, after, parts }) =>
      (/[替趁]$/.test(before) || (before.endsWith('从') && /^(?:嘴里|碗里|那[儿里边])/.test(after))) &&
      parts.some(other => other.is === '谁' && other.at < at),
    { is: '' },
  ],
  // "小黑把年糕的铃铛球弄沙发底下去了"
  [
    '谁',
    ({ at }, { text, before, after, parts }) =>
      before.endsWith('把') &&
      /^的[^，,。；;\s]{0,4}(?:球|玩具|老鼠|棒)/.test(after) &&
      parts.some(other => other.is === '谁' && other.at < at && !/[，,。；;\s]/.test(text.slice(other.at, at))),
    { is: '' },
  ],
  // "俩耳朵都掏干净了" are no cats.
  [
    '谁',
    ({ said }, { after }) => /^[俩两]只?$/.test(said) && /^只?(?:耳朵?|眼|[前后]?[爪脚腿])/.test(after),
    { is: '' },
  ],
  // "小黑把年糕和布丁的晚饭全包了", "小黑偷喝布丁的羊奶": whose it was had none of it.
  [
    '谁',
    ({ at }, { before, after, clause, parts }) =>
      /^(?:[和跟][^，,。；;\s]{1,6}?)?(?:的|那[份碗])/.test(after) &&
      (/[抢偷][吃喝舔]?了?(?:[^，,。；;\s]{1,6}[和跟])?$/.test(before) ||
        (/[吃喝]了?$/.test(before) && /^的(?:$|[，,。；;\s])/.test(after)) ||
        (/把(?:[^，,。；;\s]{1,6}[和跟])?$/.test(before) && /把.*[吃喝包抢炫舔干造偷][了光完掉圆]/.test(clause))) &&
      parts.some(other => other.is === '谁' && other.at < at),
    { is: '' },
  ],
  // "小黑今天的饭都让布丁吃了"
  [
    '谁',
    ({ end }, { text, parts }) =>
      parts.some(
        eater =>
          eater.is === '谁' &&
          eater.at > end &&
          /^[^，,。；;\s]{0,2}的[^，,。；;\s]{0,6}[被让叫给]$/.test(text.slice(end, eater.at)) &&
          /^[也都全给偷抢]*[吃喝舔包炫]/.test(text.slice(eater.end)),
      ),
    { is: '' },
  ],
  // "医生说他有点胖，别的都挺好"
  [
    '谁',
    ({ said }, { after, parts }) =>
      said === '别的' && /^[都也]?(?:挺|很|还)?(?:好|正常|没)/.test(after) && parts.some(({ is }) => is === '病'),
    { is: '' },
  ],
  // "刷牙就布丁肯张嘴，其他两只算了"
  ['谁', (_, { after }) => /^(?:就|都)?算了/.test(after), { is: '' }],
  // "布丁吃了30克，又去吃了小黑的10克", "小黑吃了布丁剩的罐头"
  [
    '谁',
    ({ at }, { before, after, parts }) =>
      /[吃喝舔抢](?:了|的是?)$/.test(before) &&
      /^(?:剩下?)?的/.test(after) &&
      parts.some(other => other.is === '谁' && other.at < at),
    { is: '' },
  ],
  // "给小黑喂了年糕的药", "把年糕的药喂给小黑了": whose it was, not who had it.
  [
    '谁',
    ({ at, end }, { text, after, parts }) =>
      /^的(?:药|[猫处]|粮|饭|罐|冻干)/.test(after) &&
      parts.some(
        other =>
          other.is === '谁' &&
          text.slice(0, other.at).endsWith('给') &&
          /[喂吃]/.test(other.at < at ? text.slice(other.end, at) : text.slice(end, other.at)) &&
          !/[，,。；;\s]/.test(text.slice(Math.min(at, other.at), Math.max(end, other.end))),
      ),
    { is: '' },
  ],
  // "年糕抢了布丁半碗粮"
  ['谁', (_, { before }) => ROBBED.test(before), { is: '' }],
]
