import type { Context } from '../core/context'

const DAY = 24 * 60 * 60

/** What the first household has written to those who make the app. */
export async function fillTickets({ db, now, keep }: Pick<Context, 'db' | 'now' | 'keep'>, accountId: number) {
  const screens = []
  for (const name of ['log', 'me', 'remind'])
    screens.push(await keep('photos', new URL(`photos/screen-${name}.jpg`, import.meta.url)))
  const write = (days: number, text: string, tag = '', code = '', pictures: string[] = []) =>
    db.run(
      `INSERT INTO advice (account_id, advice_text, pictures, videos, create_ts, adv_tag, redeem_code)
       VALUES (?, ?, ?, '[]', ?, ?, ?)`,
      accountId,
      text,
      JSON.stringify(pictures),
      Math.floor(now / 1000) - days * DAY,
      tag,
      code,
    )
  write(42, '体重曲线放大以后，日期叠在一起看不清。', 'good', 'MB3T8WXAQ5KD7RNE')
  write(5, '日志往下滑的时候，分类的颜色有时会闪一下，截了几张图。', '', '', screens)
  write(
    1,
    '希望提醒能按每只猫分开看。布丁和年糕吃药的时间不一样，混在一起我老是看错。',
    'excellent',
    'MB7K2Q9DX4HC6TVW',
  )
}
