import { accountOf } from '../account/accounts'
import type { Context } from '../core/context'
import { addComment, addReply } from './comments'
import { addFeed } from './feeds'
import { putMark } from './marks'
import { follow } from './people'
import { fillActivities } from './programme'
import { fillTalks } from './talks'

/** Who else is there, by the number they sign in with, and the cat in their picture. */
const neighbours: Record<string, [phonenumber: string, face?: string]> = {
  橘座在上: ['13700137001', 'ginger'],
  芝麻和汤圆: ['13700137002', 'tuxedo'],
  阿蓝没有班上: ['13700137003', 'grey'],
  煤球几斤了: ['13700137004', 'black'],
  花卷: ['13700137005', 'calico'],
  小雨和团子: ['13700137006', 'siamese'],
  不吃香菜的猫: ['13700137007', 'white'],
  老王不吃鱼: ['13700137008', 'tabby'],
  楼下便利店的猫: ['13700137009'],
  今天也要梳毛: ['13700137010'],
}

type Said = [by: string, text: string, ...replies: [by: string, text: string][]]

interface Shown {
  by: string
  /** How many hours ago. */
  ago: number
  title: string
  text: string
  photos: string[]
  likes: number
  pinned?: boolean
  comments?: Said[]
}

const me = '布丁妈妈'

/** Oldest first. */
const feeds: Shown[] = [
  { by: me, ago: 620, title: '午睡', text: '年糕的午睡，从早饭后开始。', photos: ['diary/nap'], likes: 3 },
  {
    by: '橘座在上',
    ago: 560,
    title: '今天起，少了两个烦恼',
    text: '它看我的眼神也变了。#绝育日记',
    photos: ['cone', 'coneful'],
    likes: 11,
    pinned: true,
    comments: [
      ['花卷', '戴着圈也要吃饱，是个好孩子。', ['橘座在上', '一口都没剩，圈都舔干净了。']],
      ['小雨和团子', '我们家的戴了两天，撞了三次门框。'],
    ],
  },
  {
    by: me,
    ago: 510,
    title: '年糕的饭量',
    text: '碗比脸大，刚好。',
    photos: ['diary/eat'],
    likes: 6,
    comments: [['老王不吃鱼', '我家那位看了一眼自己的碗，又看了一眼我。']],
  },
  {
    by: '小雨和团子',
    ago: 430,
    title: '说好拍一张正脸',
    text: '它觉得镜头能吃。',
    photos: ['nose'],
    likes: 9,
    comments: [['今天也要梳毛', '这个距离，毛孔都看清了。']],
  },
  {
    by: me,
    ago: 330,
    title: '洗澡不用按住的一天',
    text: '布丁自己走进盆里，坐下，抬头看我。\n我怀疑它有事求我。\n\n#猫咪洗澡 #布丁和年糕',
    photos: ['diary/bath', 'diary/brush'],
    likes: 7,
    comments: [['芝麻和汤圆', '求教程！', [me, '水温38度，先放水再请猫。']]],
  },
  {
    by: '老王不吃鱼',
    ago: 250,
    title: '新窝和纸箱',
    text: '新窝299，纸箱0元。它选了纸箱。',
    photos: ['bed'],
    likes: 10,
  },
  {
    by: '橘座在上',
    ago: 210,
    title: '年度体检',
    text: '它坚持说是毛重。#体重管理',
    photos: ['scales'],
    likes: 8,
    comments: [['煤球几斤了', '同款秤，同款表情。']],
  },
  {
    by: '老王不吃鱼',
    ago: 170,
    title: '新逗猫棒，活了三分钟',
    text: '现在它是一团毛线了。',
    photos: ['yarn'],
    likes: 5,
  },
  {
    by: '煤球几斤了',
    ago: 140,
    title: '凌晨三点',
    text: '醒来的时候，它就坐在那里。不知道坐了多久。',
    photos: ['three'],
    likes: 9,
  },
  {
    by: me,
    ago: 86,
    title: '从打架到挤一张沙发',
    text: '用了整整一年。#布丁和年糕',
    photos: ['together'],
    likes: 10,
    pinned: true,
    comments: [
      ['煤球几斤了', '沙发求个链接。', [me, '楼下旧货店搬的，没有链接。']],
      ['橘座在上', '它俩到底谁是老大？'],
    ],
  },
  { by: '橘座在上', ago: 66, title: '一溜烟', text: '我只是拿出了指甲剪。', photos: ['dash'], likes: 6 },
  { by: '花卷', ago: 52, title: '晒太阳', text: '晒太阳', photos: ['sun'], likes: 4 },
  {
    by: '不吃香菜的猫',
    ago: 40,
    title: '羊年造型',
    text: '试戴三秒，拍照一秒，剩下两秒在逃跑。',
    photos: ['horns'],
    likes: 7,
  },
  {
    by: '不吃香菜的猫',
    ago: 30,
    title: '第一次出门就下雪',
    text: '它以为是我弄的。',
    photos: ['outside'],
    likes: 8,
    comments: [['楼下便利店的猫', '外面冷，进来坐坐。']],
  },
  { by: '煤球几斤了', ago: 22, title: '跨年饭还没开席', text: '鱼先被盯上了', photos: ['dinner'], likes: 9 },
  {
    by: '芝麻和汤圆',
    ago: 17,
    title: '洗手池被征用了',
    text: '今天全家都别洗脸',
    photos: ['basin'],
    likes: 6,
    comments: [['老王不吃鱼', '水龙头都给它擦亮了。']],
  },
  {
    by: '阿蓝没有班上',
    ago: 13,
    title: '年终总结写到一半',
    text: '我去倒了杯水，回来它已经替我写了两行。',
    photos: ['desk'],
    likes: 11,
    comments: [
      ['小雨和团子', '我家那位上周把我的辞职信发出去了，现在我们俩都在家。'],
      ['花卷', 'jjjj 翻译过来是：先开个罐头。'],
      [
        '橘座在上',
        '写得很好，明年它来上班。',
        ['阿蓝没有班上', '它要求带薪晒太阳。'],
        ['煤球几斤了', '这个要求很合理。'],
      ],
    ],
  },
  {
    by: '橘座在上',
    ago: 3,
    title: '下雪了',
    text: '它在窗边坐了一下午，谁叫都不回头',
    photos: ['snow'],
    likes: 8,
    comments: [['今天也要梳毛', '是在等谁回家吧。']],
  },
]

/** Who follows whom, the longest known first. */
const following: Record<string, string[]> = {
  [me]: ['橘座在上', '煤球几斤了', '花卷', '小雨和团子', '芝麻和汤圆', '阿蓝没有班上'],
  橘座在上: [me, '阿蓝没有班上', '花卷', '煤球几斤了'],
  芝麻和汤圆: [me, '橘座在上', '小雨和团子'],
  阿蓝没有班上: ['橘座在上', '煤球几斤了'],
  煤球几斤了: [me, '橘座在上'],
  花卷: [me, '橘座在上', '芝麻和汤圆'],
  小雨和团子: [me, '花卷'],
  不吃香菜的猫: [me, '橘座在上'],
  老王不吃鱼: [me, '煤球几斤了', '橘座在上'],
  今天也要梳毛: ['橘座在上'],
}

/** Lets the first household find others there: a dozen people with what they have shown, said and liked so far. */
export async function fillCommunity(context: Pick<Context, 'db' | 'now' | 'time' | 'keep'>, owner: number) {
  const { db, now, keep } = context
  const HOUR = 60 * 60_000
  const people = new Map([[me, owner]])
  for (const [nickname, [phonenumber, face]] of Object.entries(neighbours)) {
    const avatar = face ? await keep('avatars', new URL(`photos/face-${face}.jpg`, import.meta.url)) : ''
    const { id } = accountOf(db, now - 900 * HOUR, phonenumber)
    db.run('UPDATE account SET nickname = ?, avatar = ? WHERE id = ?', nickname, avatar, id)
    people.set(nickname, id)
  }
  const idOf = (nickname: string) => people.get(nickname)!
  db.run('INSERT INTO closed_relations VALUES (?)', idOf('煤球几斤了'))

  for (const [follower, all] of Object.entries(following))
    for (const [index, followed] of all.entries())
      follow({ db, now: now - (700 - 40 * index) * HOUR }, idOf(follower), idOf(followed))

  for (const { by, ago, title, text, photos, likes, pinned, comments = [] } of feeds) {
    const at = (hours: number) => ({ db, now: now - (ago - Math.min(hours, ago * 0.9)) * HOUR })
    const media = []
    for (const photo of photos) {
      const file = photo.startsWith('diary/') ? `../diary/photos/${photo.slice(6)}.jpg` : `photos/${photo}.jpg`
      media.push(await keep('photos', new URL(file, import.meta.url)))
    }
    const tags = Array.from(text.matchAll(/#([^#\s]+)/g), ([, tag]) => tag!)
    const feed = addFeed(at(0), idOf(by), { title, text, tags, media, visibility_type: '公开可见' })
    if (pinned) db.run('UPDATE feed SET pinned = 1 WHERE id = ?', feed.id)

    const others = Array.from(people.values()).filter(id => id !== idOf(by) && id !== owner)
    for (const id of others.slice(0, likes)) putMark(at(0.3 * id), id, 'feed_like', feed)
    for (const id of others.slice(0, likes / 4)) putMark(at(0.3 * id), id, 'feed_collect', feed)
    for (const [index, [author, said, ...replies]] of comments.entries()) {
      const comment = addComment(at(0.2 + index / 2), idOf(author), feed, { text: said })
      for (const [replier, reply] of replies) addReply(at(0.5 + index / 2), idOf(replier), comment, { text: reply })
    }
  }
  await fillTalks(context, idOf, owner)
  await fillActivities(context)
}
