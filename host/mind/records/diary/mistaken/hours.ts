/*
 * Settles whether a day or hour that was read as 时 really tells when something was done. A
 * comparison with yesterday or a pickup still to come loses its kind, while a time that swallowed
 * a weight or the number of a litter box is cut short. Where a sentence names both an old date and
 * the present one, the old one is dropped only if another 时 stands on the expected side of it, so
 * that one time is left.
 */
import { sure, type Mistake } from './words'

/** Days and hours on which nothing was done, or something else. */
export const hours: Mistake[] = [
  // "跟昨天一样，三只各50克", "和昨天吃得一样多"
  [
    '时',
    (_, { before, after }) => /[跟和同像]$/.test(before) && /^[^，,。；;\s]{0,3}(?:一样|差不多|似的)/.test(after),
    { is: '' },
  ],
  // "送去绝育了，下午接"
  ['时', (_, { after }) => /^(?:再|去|来)?[接取](?:$|[，,。；;\s她他它])/.test(after), { is: '' }],
  // "上次驱虫是十月，今天又滴了一支"
  [
    '时',
    ({ at }, { before, parts }) =>
      /上[次一]?[次回][^，,。；;\s]{0,8}[是在]$/.test(before) && parts.some(part => part.is === '时' && part.at > at),
    { is: '' },
  ],
  // "每个月一号驱虫，今晚提前滴了"
  [
    '时',
    ({ said, at }, { before, parts }) =>
      /每个?(?:月|周|星期|礼拜)/.test(before.slice(-4) + said) && parts.some(part => part.is === '时' && part.at > at),
    { is: '' },
  ],
  // "半个月前吃过驱虫药，今天补记"
  [
    '时',
    ({ at }, { after, parts }) =>
      /^才?(?:来|再)?(?:补记|补录|想起)/.test(after) && parts.some(other => other.is === '时' && other.at < at),
    { is: '' },
  ],
  // "补喂了白天漏掉的那颗"
  ['时', (_, { after }) => /^(?:漏掉?|忘(?:了|记)?[喂吃滴]?|没[吃喂滴])了?的/.test(after), { is: '' }],
  // "月初4.1，现在4.3"
  [
    '时',
    ({ said }) => /[^\d.:：点]\d{1,2}\.\d+$/.test(said),
    ({ said, at }) => {
      // Only the figures at the end go, so "11号4.1" keeps its 11号.
      const day = said.replace(/[\d.]+$/, '')
      // `end` has to shrink along with the words: 月初4.1 at 0 becomes 月初 with end 2, and 4.1 no
      // longer lies inside the time.
      return { said: day, end: at + day.length }
    },
  ],
  // "圣诞那天剩的火鸡肉，今天给小黑撕了几条"
  ['时', (_, { after }) => /^(?:那天)?剩下?的/.test(after), { is: '' }],
  // "吃了一勺奶酪一点三文鱼"
  [
    '时',
    ({ said, at, end }, { text, parts }) =>
      said === '一点' &&
      /[^，,。；;\s]/.test(text[at - 1] ?? '') &&
      parts.some(other => other.is === '吃' && other.at === end),
    { is: '量', sure },
  ],
  // "今天三号盆铲出来一坨"
  [
    '时',
    ({ said }, { after }) => /.[一二三四\d]号$/.test(said) && /^(?:猫?砂|盆|碗|机)/.test(after),
    ({ said, end }) => ({ said: said.slice(0, -2), end: end - 2 }),
  ],
  // "一号猫砂盆" is no day.
  [
    '时',
    ({ said }, { text }) => /^[一二三四\d]号$/.test(said) && /[一二三四\d]号(?:猫?砂|盆|碗|机)/.test(text),
    { is: '' },
  ],
  // "元旦前最后一次喂药"
  ['时', ({ said }, { after }) => said.endsWith('前') && /^的?最后/.test(after), { is: '' }],
]
