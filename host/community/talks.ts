import type { Context } from '../core/context'
import { readMessages, sendMessage } from './messages'

/** Whether the owner of the household wrote it, and what: a picture begins with a slash. */
type Line = [mine: boolean, hoursAgo: number, said: string]
interface Talk {
  read: Line[]
  unread?: Line[]
}

/** With whom, the oldest first. */
const talks: Record<string, Talk> = {
  阿蓝没有班上: {
    read: [
      [true, 152, '它今天吃的是哪个牌子？布丁在屏幕前看了很久'],
      [false, 151, '罐头的牌子发你啦'],
    ],
  },
  小雨和团子: { read: [[false, 80, '三个月胖了一斤半，医生问我喂的是什么']] },
  花卷: {
    read: [
      [true, 31, '周六天气好，要不要带它俩晒太阳？'],
      [false, 30, '好呀，周六带它俩见一面'],
    ],
  },
  芝麻和汤圆: { read: [[true, 14, '洗手池还回来了吗？']], unread: [[false, 13, '/basin']] },
  橘座在上: {
    read: [
      [true, 27, '它醒了吗？'],
      [false, 26, '手术顺利，它骂了全程'],
      [true, 26, '哈哈哈，圈戴得住吗？'],
      [false, 15, '/coneful'],
    ],
    unread: [
      [false, 14, '它发现圈能接粮，不肯摘了'],
      [false, 12.6, '戴着圈偷吃成功，还打了个嗝'],
    ],
  },
}

/** What the first household has written with others so far. */
export async function fillTalks(
  { db, now, keep }: Pick<Context, 'db' | 'now' | 'keep'>,
  idOf: (nickname: string) => number,
  owner: number,
) {
  const at = (hoursAgo: number) => ({ db, now: now - hoursAgo * 60 * 60_000 })
  for (const [nickname, { read, unread = [] }] of Object.entries(talks)) {
    const other = idOf(nickname)
    const say = async ([mine, hoursAgo, said]: Line) => {
      const photo = said.startsWith('/') && (await keep('photos', new URL(`photos${said}.jpg`, import.meta.url)))
      const [by, to] = mine ? [owner, other] : [other, owner]
      sendMessage(at(hoursAgo), by, to, photo ? { text: '', pictures: [photo] } : { text: said, pictures: [] })
    }
    for (const line of read) await say(line)
    readMessages(at(read.at(-1)![1]), owner, other)
    for (const line of unread) await say(line)
  }
}
