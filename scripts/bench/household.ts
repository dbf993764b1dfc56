import { saveRecord } from '../../host/diary/records'
import { testHost } from '../../host/testing'

const WEEK = 7 * 24 * 60 * 60

/** What isn't known of a supply. */
const UNKNOWN = { gram_weight: -1, production_date: -1, expiration_preday: -1, remind_date: -1 }

/** A host with one person, a full cupboard and one cat, whose last week holds so many records of four kinds. */
export async function household(app: string, records: number) {
  const now = Date.now()
  const host = await testHost({ app, now })
  const userid = host.signUp()
  const { new_petid: petid } = await host.post('/account_sys/regist_pet', { petname: '布丁', gender: '女' }, userid)
  host.db.transaction(() => {
    for (let index = 0; index < records; index++) {
      const at = Math.floor(now / 1000) - Math.floor(((index + 0.5) * (WEEK - 86_400)) / records)
      const content = { urinevolume: '正常', pupu: '正常', notes: index % 5 ? '' : '今天很乖' }
      const food = ['主食', '猫粮', ['鸡肉'], '适中', '室内猫粮', 25, 'g', '']
      if (index % 4 === 0) saveRecord(host.db, now, { petid, kind: 'eat', at, content: food })
      if (index % 4 === 1)
        saveRecord(host.db, now, { petid, kind: 'drink', at, content: ['水', '适中', '', 40, 'ml', ''] })
      if (index % 4 === 2) saveRecord(host.db, now, { petid, kind: 'pupuniao', at, content })
      if (index % 4 === 3)
        saveRecord(host.db, now, { petid, kind: 'playplay', at, content: { playtype: '逗猫棒', playname: '羽毛' } })
    }
  })
  for (let index = 0; index < 30; index++) {
    const kind = { itemname: `鸡肉罐头 ${index + 1}`, itembigclass: '食物', itemclass: '罐头' }
    const item_json = { ...UNKNOWN, ...kind, stock_amount: 3, price: 1200, overdue_date: 20991231 }
    await host.post('/item_inv_pro/insert_item_inv', { item_json }, userid)
  }
  return { ...host, userid }
}
