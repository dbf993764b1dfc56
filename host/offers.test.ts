/*
 * Puts offers straight into the database of a fresh host, then pages, taps and filters by posting
 * to its paths.
 */
import { expect, test } from 'vitest'
import { testHost } from './testing'

test('offers come page by page, newest first, as far as they still hold and fit the filter', async () => {
  const host = await testHost()
  const token = host.signUp()
  const add = (name: string, brand: string, end = 0) =>
    host.db.run(
      `INSERT INTO offer (item_name, item_discount_msg, item_discount_info, item_introduction, item_class, brand,
         item_source, item_url, item_pic, profit_startts, profit_endts) VALUES (?, '', '', '', '零食', ?, '', '', '', 0, ?)`,
      name,
      brand,
      end,
    )
  for (let number = 1; number <= 12; number++) add(`冻干${number}`, number % 2 ? '喵小厨' : '小森林')
  // It ends in the current second and the query wants a later end, so neither page shows it.
  add('过期', '喵小厨', host.now / 1000)

  const ask = (filter = {}) => host.post('/push_msg/get_push_data_for_users', filter, token)
  const first = await ask()
  // The first page ends with 冻干3, whose id 3 is the token; below it are 冻干2 and 冻干1.
  const second = await ask({ last_next_token: first.next_token })
  const names = [...first.datalist, ...second.datalist].map(offer => offer.item_name)
  expect(names).toEqual(Array.from({ length: 12 }, (_, index) => `冻干${12 - index}`))
  expect(second.next_token).toBe('')

  // Ids follow the order of adding, so 2 is 冻干2. Two taps of one account count once.
  for (let tap = 0; tap < 2; tap++) await host.post('/push_msg/user_click', { push_id: '2' }, token)
  const found = (await ask({ brand: '小森林', query: '冻干2' })).datalist
  expect(found.map(offer => [offer.item_name, offer.pick_count])).toEqual([['冻干2', 1]])
  await host.close()
})
