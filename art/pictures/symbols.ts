// What a finger taps or an eye skims: tabs, modes, small buttons and marks.
import { silhouette } from '../cat'
import type { Group } from '../group'
import type { Ink } from '../pen'
import { colour, disc, ring, symbol } from '../symbols'

type Pictures = Group['pictures']
const tab = (file: string, says: string, name: string): Pictures => ({
  [`${file}.png`]: [says, () => [ring('ink-2'), symbol(name, 'ink-2', { s: 0.54 })]],
  [`${file}.purple.png`]: [says, () => [disc('accent'), symbol(name, 'on-accent', { s: 0.54 })]],
})
const chip = (ground: string, name: string, ink: string): Ink => [disc(ground), symbol(name, ink, { s: 0.56 })]

export default [
  {
    folder: 'images/tabbar',
    pixels: 88,
    colours: 24,
    pictures: {
      ...tab('square.and.pencil.circle', '记录', 'pencil-simple-fill'),
      ...tab('calendar.circle', '日志', 'calendar-blank-fill'),
      ...tab('shippingbox.circle', '囤货', 'package-fill'),
      ...tab('person.circle', '我的', 'user-fill'),
      'tabbar_calendar.png': ['日期', () => symbol('calendar-dots-bold', 'accent')],
    },
  },
  {
    folder: 'images/tabbar',
    pixels: 120,
    colours: 24,
    ground: '#8a5cb0',
    pictures: {
      'white_cat_head.png': [
        '助手',
        () => silhouette({ x: 128, y: 120, s: 1.36, fill: colour('on-accent'), ink: colour('accent-press') }),
      ],
    },
  },
  {
    folder: 'images/picker',
    pixels: 72,
    colours: 24,
    pictures: {
      'filter.png': ['筛选', () => symbol('funnel-simple-bold', 'ink-2')],
      'minus.png': ['减', () => symbol('minus-bold', 'accent')],
      'plus.png': ['加', () => symbol('plus-bold', 'accent')],
      'record-calendar-mode.svg': ['日历', () => symbol('calendar-dots-bold', 'ink-2')],
      'record-list-mode.svg': ['列表', () => symbol('list-bullets-bold', 'ink-2')],
    },
  },
  {
    folder: 'images/drcattab',
    pixels: 72,
    colours: 24,
    pictures: {
      'pawprint.png': ['宠物注册', () => symbol('paw-print-fill', 'accent')],
      'square.and.pencil.png': ['智能录入', () => symbol('note-pencil-bold', 'accent')],
      'magnifyingglass.png': ['智能查询', () => symbol('magnifying-glass-bold', 'accent')],
      'shippingbox.png': ['库存管理', () => symbol('package-bold', 'accent')],
      'calculator.png': ['记账管理', () => symbol('calculator-bold', 'accent')],
      'sparkle.png': ['全能管家', () => symbol('sparkle-fill', 'accent')],
    },
  },
  {
    folder: 'drcat',
    pixels: 72,
    colours: 24,
    pictures: {
      'list.bullet.png': ['问诊列表', () => symbol('list-bullets-bold', 'ink')],
      'plus.png': ['新问诊', () => symbol('plus-bold', 'ink')],
      'document.on.document.fill.png': ['复制', () => symbol('copy-fill', 'ink-2')],
      'selection.pin.in.out.png': ['选取文字', () => symbol('cursor-text-bold', 'ink-2')],
      'deepthinking.png': ['思考', () => symbol('brain-bold', 'ink-2')],
      'deepthinking.dark.png': ['思考，当前', () => symbol('brain-bold', 'accent-press')],
      'bolt.fill.png': ['快速', () => symbol('lightning-fill', 'ink-2')],
      'bolt.png': ['快速，当前', () => symbol('lightning-bold', 'accent-press')],
    },
  },
  {
    folder: 'drcat',
    pixels: 120,
    colours: 24,
    pictures: { 'stop.circle.png': ['停止', () => chip('accent', 'stop-fill', 'on-accent')] },
  },
  {
    folder: 'images',
    pixels: 120,
    colours: 24,
    pictures: {
      'paperplane.circle.png': [
        '发送',
        () => [disc('accent'), symbol('paper-plane-right-fill', 'on-accent', { s: 0.54 })],
      ],
      'wave.3.right.circle.png': ['语音', () => [ring('ink-2'), symbol('wifi-high-bold', 'ink-2', { s: 0.58, r: 90 })]],
      'click.png': [
        '点击',
        () =>
          [
            [116, 6, 0.35],
            [84, 10, 0.6],
          ].map(
            ([r, w, o]) =>
              `<circle cx="128" cy="128" r="${r}" fill="none" stroke="${colour('accent')}" stroke-width="${w}" opacity="${o}"/>`,
          ),
      ],
    },
  },
  {
    folder: 'images',
    pixels: 88,
    colours: 24,
    pictures: {
      'camera.png': ['拍照', () => symbol('camera-bold', 'ink-2')],
      'keyboard.png': ['键盘', () => symbol('keyboard-bold', 'ink-2')],
      'document.on.document.png': ['复制', () => symbol('copy-bold', 'accent')],
      'photo.png': ['有照片', () => symbol('image-fill', 'accent')],
    },
  },
  {
    folder: 'images/login',
    pixels: 88,
    colours: 24,
    pictures: {
      'apple.logo.png': ['Apple 登录', () => symbol('apple-logo-fill', 'ink')],
      'wechat.logo.png': ['微信登录', () => symbol('wechat-logo-fill', 'ink')],
      'iphone.gen1.png': ['本机号码登录', () => symbol('device-mobile-fill', 'accent-press')],
    },
  },
  {
    folder: 'appimages/login',
    pixels: 72,
    colours: 24,
    pictures: {
      'uncheckedImage.png': ['未同意', () => [disc('card-solid'), ring('ink-3')]],
      'checkedImage.png': ['已同意', () => chip('accent', 'check-bold', 'on-accent')],
    },
  },
  {
    folder: 'icons',
    pixels: 72,
    colours: 24,
    pictures: {
      'eye-open.png': ['显示密码', () => symbol('eye-bold', 'ink-3')],
      'eye-close.png': ['隐藏密码', () => symbol('eye-slash-bold', 'ink-3')],
      'info.circle.png': ['说明', () => symbol('info-bold', 'ink-3')],
    },
  },
  {
    folder: 'appimages/weight',
    pixels: 64,
    pictures: {
      'stat-change-up.svg': ['变重', () => chip('ks-eat', 'trend-up-bold', 'red-fill')],
      'stat-change-down.svg': ['变轻', () => chip('ks-drink', 'trend-down-bold', 'blue-ink')],
      'stat-max.svg': ['最高', () => chip('ks-treatment', 'arrow-line-up-bold', 'k-ink')],
      'stat-min.svg': ['最低', () => chip('ks-pupuniao', 'arrow-line-down-bold', 'k-ink')],
      'stat-days.svg': ['天数', () => chip('ks-vaccinum', 'calendar-check-bold', 'k-ink')],
      'stat-avg.svg': ['平均', () => chip('ks-insectrepellent', 'approximate-equals-bold', 'k-ink')],
      'stat-latest.svg': ['最近', () => chip('ks-weight', 'clock-bold', 'k-ink')],
    },
  },
] satisfies Group[] as Group[]
