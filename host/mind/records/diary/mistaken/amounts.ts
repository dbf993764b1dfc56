/*
 * Corrections for amounts: some rows turn loose words into a 量 and cut them down to the amount
 * itself, others take the label off what was merely bought or denied.
 */
import { isBare } from '../kinds'
import { sure, type Mistake } from './words'

/**
 * The amount stands in a lookahead, so it is checked but isn't part of the match. That lets the
 * same pattern cut the comparison off.
 */
const MORE = /^(?:比[^，,。；;\s]{1,4})?[多少](?=(?:\d+(?:克|g)|[一两三四五六七八九十\d]+[颗粒根条勺块])$)/i

const BOUGHT = /买了?(?:点|些|[\d一两三四五六七八九十半]+(?:公斤|千克|kg|[斤克包袋罐箱盒个条根]))*$/i

/** How much it was, and what says nothing of that. */
export const amounts: Mistake[] = [
  // "早上不到20克", "一包餐包，85克的那种"
  ['况', ({ said }) => /^(?:不到)?[\d半]+(?:克|g|毫升|ml|[罐碗根条勺])$/i.test(said), { is: '量' }],
  // "昨天剩的半罐热了热给布丁吃了"
  [
    '况',
    ({ said }) => /剩下?的[半一两三\d]+[罐碗包盒根]$/.test(said),
    ({ end, said }) => ({
      is: '量',
      at: end - said.length + said.lastIndexOf('的') + 1,
      said: said.replace(/^.*的/, ''),
    }),
  ],
  // "饭倒是一口没少吃", "一粒粮都没剩"
  [
    '量',
    ({ said }, { after }) => /^一[口点粒颗滴]$/.test(said) && /^[^，,。；;\s]{0,2}[都也]?[没不][少剩]/.test(after),
    { is: '' },
  ],
  // "布丁35克，小黑多15克", "布丁比他少20克"
  [
    '况',
    ({ said }) => MORE.test(said),
    ({ said, end }) => {
      // "比他少20克" loses "比他少" and leaves "20克".
      const much = said.replace(MORE, '')
      // Counted back from `end`, so that the part covers just the amount.
      return { is: '量', said: much, at: end - much.length }
    },
  ],
  // "俩罐头全造了"
  [
    '谁',
    ({ said, end }, { parts }) =>
      /^[俩仨]$/.test(said) && parts.some(({ is, at, said }) => is === '吃' && at === end && !isBare(said)),
    { is: '量', sure },
  ],
  // "去宠物店买粮，顺手称了一下", "买了十斤猫粮", but not "买了罐头，年糕吃了"
  ...['吃', '量'].map((is): Mistake => [
    is,
    (part, { before, after }) =>
      BOUGHT.test(before) &&
      (is === '量' || /(?:粮|罐头?|零食|猫条|冻干)$/.test(part.said)) &&
      !/[吃喂舔给]/.test(after),
    { is: '' },
  ]),
]
