/*
 * Keeps offers and who tapped them, and answers the app with pages of those that still hold. A
 * page starts below the id that the last one ended with, so offers added meanwhile shift nothing.
 * Taps are rows of their own, counted anew whenever a page is read. Times in the table are
 * seconds, while now comes in milliseconds.
 */
import type { Offer, offers } from '../api/offers'
import type { Handlers } from './core/context'
import type { Database } from './core/database'

export const offerTables = `
CREATE TABLE IF NOT EXISTS offer (
  id INTEGER PRIMARY KEY,
  item_name TEXT NOT NULL,
  item_discount_msg TEXT NOT NULL,
  item_discount_info TEXT NOT NULL,
  item_introduction TEXT NOT NULL,
  item_class TEXT NOT NULL,
  brand TEXT NOT NULL,
  item_source TEXT NOT NULL,
  item_url TEXT NOT NULL,
  item_pic TEXT NOT NULL,
  profit_startts INTEGER NOT NULL,
  profit_endts INTEGER NOT NULL
) STRICT;
CREATE TABLE IF NOT EXISTS offer_click (
  offer_id INTEGER NOT NULL REFERENCES offer ON DELETE CASCADE,
  account_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  PRIMARY KEY (offer_id, account_id)
) STRICT, WITHOUT ROWID;
`

const PAGE = 10

export const offerHandlers: Handlers<typeof offers> = {
  '/push_msg/get_push_data_for_users'({ item_class, brand, query, last_next_token }, { db, now }) {
    // Without a token the search starts above any id. An empty filter fits everything, as instr
    // finds an empty text at 1. An end of 0 means none.
    const rows = db.all<Omit<Offer, 'push_id'> & { id: number }>(
      `SELECT *, (SELECT count(*) FROM offer_click WHERE offer_id = offer.id) AS pick_count FROM offer
       WHERE id < ?1 AND (profit_endts = 0 OR profit_endts > ?2)
         AND instr(item_class, ?3) AND instr(brand, ?4) AND instr(item_name || item_introduction, ?5)
       ORDER BY id DESC LIMIT ?6`,
      Number(last_next_token) || Number.MAX_SAFE_INTEGER,
      Math.floor(now / 1000),
      item_class.trim(),
      brand.trim(),
      query.trim(),
      PAGE + 1,
    )
    // The eleventh row only tells that there is more: of 12 offers, the first page reads 12 to 2,
    // shows 12 to 3 and answers 3 as token.
    const page = rows.slice(0, PAGE)
    return {
      datalist: page.map(({ id, ...offer }) => ({ push_id: String(id), ...offer })),
      next_token: rows.length > PAGE ? String(page.at(-1)!.id) : '',
    }
  },

  '/push_msg/user_click'({ push_id }, { db, user }) {
    // Selecting from offer makes an unknown id insert nothing instead of breaking the reference;
    // the primary key turns a second tap into nothing.
    db.run(
      'INSERT OR IGNORE INTO offer_click SELECT id, ? FROM offer WHERE id = ?',
      user.accountId,
      Number(push_id) || 0,
    )
    return {}
  },
}

const DAY = 24 * 60 * 60

/** What a household's host has on offer from the start. */
export function fillOffers(db: Database, now: number) {
  const today = Math.floor(now / 1000)
  // With 0 days the end is 0, too, so the offer doesn't run out. The text serves as message and as
  // introduction, and the latter is searched.
  const add = (
    item_name: string,
    [item_class, brand, item_source]: [string, string, string],
    info: string,
    text: string,
    picture: string,
    days = 30,
  ) =>
    db.run(
      `INSERT INTO offer (item_name, item_discount_msg, item_discount_info, item_introduction, item_class, brand,
         item_source, item_url, item_pic, profit_startts, profit_endts) VALUES (?, ?, ?, ?, ?, ?, ?, '', ?, ?, ?)`,
      item_name,
      text,
      info,
      text,
      item_class,
      brand,
      item_source,
      `/static/appimages/index/${picture}.png`,
      today - 2 * DAY,
      days && today + days * DAY,
    )
  add(
    '自动循环饮水机滤芯 6 片',
    ['用品', '清泉', '京东'],
    '3 件 8 折',
    '一片用一个月，买半年的量更划算。',
    'cat_filter',
    0,
  )
  add('耳道清洁液 60 毫升', ['洗护', '毛球博士', '淘宝'], '第二件半价', '温和不刺激，洗完一擦就干净。', 'cat_cleanear')
  add('除臭豆腐猫砂 6 升 × 4', ['用品', '小森林', '拼多多'], '直降 20 元', '可以冲马桶，粉尘少。', 'cat_litter', 14)
  add(
    '鸡肉冻干 300 克',
    ['零食', '喵小厨', '天猫旗舰店'],
    '满 99 减 20',
    '只有鸡胸肉，拌粮或当零食都行。',
    'cat_eat',
    10,
  )
}
