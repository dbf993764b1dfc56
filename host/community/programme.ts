import { SIGN_UP } from '../../api/activities'
import type { Context } from '../core/context'
import { plainPage, servePlainPages } from '../core/plainPages'

const LESSON = '/activity/lesson/drinking'
const HOUR = 60 * 60

interface Planned {
  title: string
  text: string
  photos: string[]
  /** In days from today, and the hour there. */
  from: [day: number, hour: number]
  to: [day: number, hour: number]
  guests?: number
  limit?: number
  type?: string
  web?: string
  app?: string
}

const planned: Planned[] = [
  {
    title: '新年第一拍',
    text: '不比相机，只比它配不配合。\n报名以后，在社区发一张你家猫的新年照片，带上 #新年第一拍。前二十名送鸡胸肉冻干，被猫抢走不补发。',
    photos: ['contest', 'horns', 'nose'],
    from: [-6, 10],
    to: [10, 20],
    guests: 326,
    limit: 500,
  },
  {
    title: '周末领养日',
    text: '十二只猫在等一个家，来之前先想好名字。',
    photos: ['adoption'],
    from: [9, 10],
    to: [9, 17],
    limit: 80,
  },
  {
    title: '冬天怎么让猫多喝水',
    text: '水碗放对地方，比换贵的水碗管用。',
    photos: ['lesson'],
    from: [-2, 9],
    to: [28, 21],
    guests: 88,
    type: '线上课堂',
    web: LESSON,
  },
  {
    title: '过完节，称一称',
    text: '每周称一次，记在体重里，看看年夜饭都去了哪儿。\n它不肯上秤，就抱着一起称，再减去你自己。',
    photos: ['scales'],
    from: [-1, 9],
    to: [28, 21],
    type: '打卡活动',
    app: '/package_daily_data_forms/weight/weight',
  },
  {
    title: '旧毛线找新主人',
    text: '家里多出来的毛线团，寄给一只还没有毛线团的猫。',
    photos: ['yarn'],
    from: [-4, 10],
    to: [6, 20],
    guests: 30,
    limit: 30,
  },
  {
    title: '初雪合影',
    text: '它和窗外的雪，谁更白。',
    photos: ['snow', 'outside'],
    from: [-30, 10],
    to: [-9, 20],
    guests: 152,
    limit: 200,
  },
  {
    title: '亚宠展集章',
    text: '逛展集章，集满换一份小礼物。\n章在各个展台，猫不用来，人来就行。',
    photos: ['fair'],
    from: [-40, 9],
    to: [-36, 17],
    type: '线下活动',
    app: '/package_vip/yachong-expo/pages/index',
  },
]

/** What there is to take part in when a host starts for the first time. */
export async function fillActivities({ db, now, time, keep }: Pick<Context, 'db' | 'now' | 'time' | 'keep'>) {
  const at = ([day, hour]: [number, number]) => time.start(time.day(now + day * 24 * HOUR * 1000)) / 1000 + hour * HOUR
  for (const { title, text, photos, from, to, guests = 0, limit = 0, type = SIGN_UP, web = '', app = '' } of planned) {
    const pictures = []
    for (const photo of photos) pictures.push(await keep('photos', new URL(`photos/${photo}.jpg`, import.meta.url)))
    db.run(
      `INSERT INTO activity
         (activity_type, start_ts, end_ts, limit_user, others, title, text, pictures, web_page, app_page)
       VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?)`,
      type,
      at(from),
      at(to),
      limit,
      guests,
      title,
      text,
      JSON.stringify(pictures),
      web,
      app,
    )
  }
}

const steps = [
  ['离饭碗远一点', '猫不爱在吃饭的地方喝水。把水碗放到客厅或窗边，常常第二天就见效。'],
  ['多放几碗', '一只猫两碗，路过就喝一口。碗要宽，胡子碰到碗边它会不高兴。'],
  ['水要新鲜，微温更好', '冬天的自来水太凉。早晚各换一次，兑一点温水。'],
  ['把水吃进去', '罐头里加一勺温水，拌开。多数猫不会发现，发现了也会原谅你。'],
  ['记下来', '每天喝多少、尿几团，记在日记里。突然喝得很多，或一天没有尿，请联系医生。'],
]
export const lessonPages = servePlainPages({
  [LESSON]: plainPage(
    '冬天怎么让猫多喝水',
    `<h1>冬天怎么让猫多喝水</h1>${steps.map(([title, text]) => `<section class="card"><h2>${title}</h2><p>${text}</p></section>`).join('')}`,
  ),
})
