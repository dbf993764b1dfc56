import { sure, type Mistake } from './words'

/** What was drunk. */
export const drinks: Mistake[] = [
  // "年糕偷喝我杯子里的水"
  ['况', ({ said }) => /^偷?喝了?[^了不没]{1,7}[水奶汤]$/.test(said), { is: '喝', sure }],
  // "吃了半罐罐头，水都有喝"
  ['况', ({ said }) => /^喝了?水$|^水[也都]*有?喝[了过]?$/.test(said), { is: '喝', said: '水', sure }],
  // "喝了我杯子里的白开水"
  [
    '况',
    ({ said }, { before }) => /喝了?$/.test(before) && /的[^，,。；;\s的]{0,3}[水奶汤]$/.test(said),
    ({ said }) => ({ is: '喝', said: said.replace(/^.*的/, ''), sure }),
  ],
  // "水煮了块鸡胸肉", "白水涮的牛肉"
  ['喝', ({ said }, { after }) => said.endsWith('水') && /^[煮焯涮]/.test(after), { is: '' }],
  // "小黑偷喝了我的牛奶"
  ['喝', ({ said }, { before }) => said === '牛奶' && /我[爸妈]?的$/.test(before), { said: '人喝的牛奶' }],
]
