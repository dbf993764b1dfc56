import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { testHost } from '../testing'

const days = { gram_weight: -1, production_date: -1, overdue_date: -1, expiration_preday: -1, remind_date: -1 }
const food = { itemname: '冻干桶', itembigclass: '食物', itemclass: '主食', stock_amount: 1, price: -1, ...days }

test('what had arrived before an update stands once when it is sent again after it', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'tabiro-'))
  const before = await testHost({ folder })
  const token = before.signUp()
  const send = (host: typeof before, revision: number) =>
    host.post('/item_inv_pro/insert_item_inv', { item_json: food, entry_id: 'a', revision }, token)
  const { item_data } = await send(before, 1)
  // As the version before kept it.
  before.db.run('ALTER TABLE stock_item ADD COLUMN entry_id TEXT')
  before.db.run("UPDATE stock_item SET entry_id = 'a' WHERE item ->> 'itemname' = '冻干桶'")
  before.db.run('UPDATE sending SET kind = NULL, thing = NULL')
  await before.close()
  const host = await testHost({ folder })
  expect((await send(host, 2)).item_data.item_id).toBe(item_data.item_id)
  await host.close()
  await rm(folder, { recursive: true })
})
