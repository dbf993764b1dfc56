// How the stamp card works.
import { arm, head, sitting, tail } from '../cat'
import type { Group } from '../group'
import { words } from '../letters'
import { ACCENT, QUIET, TEXT, card, left, page, pages } from '../pages'
import { at, flat, line, oval } from '../pen'
import * as T from '../things'

const seal = (x: number, y: number, tone: string, name: string, r = 62) => [
  flat(oval(x, y, r), '#fff'),
  line(`M${x} ${y - r}A${r} ${r} 0 0 1 ${x} ${y + r}A${r} ${r} 0 0 1 ${x} ${y - r}`, { w: 10, c: tone }),
  words(name, { x, y: y + r * 0.3, size: r * 0.85, c: tone }),
]
const step = (n: number, y: number, text: string, more: string) => [
  card(40, y, 520, 104, '#fff', 28),
  flat(oval(94, y + 52, 28), ACCENT),
  words(String(n), { x: 94, y: y + 63, size: 32, c: '#fff' }),
  left(text, 144, y + 48, 28),
  left(more, 144, y + 82, 21, QUIET),
]
const stamps = () => [
  [
    ['#9BB3D5', '蓝'],
    ['#C2C172', '绿'],
    ['#BA2048', '红'],
  ].map(([tone, name], i) => seal(130 + i * 170, 256, tone!, name!)),
  step(1, 352, '打开「我的二维码」', '进入活动页就能看到'),
  step(2, 474, '请工作人员扫码盖章', '蓝、绿、红各一枚'),
  step(3, 596, '集齐三枚印章', '终极奖励在等你'),
]
const officer = () => [
  at({ x: 300, y: 450, s: 1.7 }, () => [
    tail('M52 46Q104 50 96 4'),
    T.backpack({ y: 4 }),
    sitting({ y: 4, s: 0.94 }),
    T.straps({ y: 4 }),
    arm('M34-2Q96-14 104-70'),
    arm('M34-2Q96-14 104-70', 0),
    line('M100-72L101-79M109-71L110-78'),
    head({ y: -72, s: 0.92, eyes: 'happy', mouth: 'open' }),
  ]),
  card(60, 620, 480, 112, '#fff', 30),
  words('找到背黄色背包的福利官', { x: 300, y: 668, size: 29, c: TEXT }),
  words('出示二维码，领取终极奖励', { x: 300, y: 706, size: 22, c: QUIET }),
]

export default [
  pages('appimages/event', {
    'page1.jpg': page('#f0e4f7', '#e6d5f1', '集章攻略', '三枚印章，换一份终极奖励', stamps),
    'page2.jpg': page('#fff3d0', '#ffe9b0', '终极奖励', '集齐蓝、绿、红三枚印章之后', officer),
  }),
] satisfies Group[] as Group[]
