/*
 * Fetches each list as the app does, first its address and then the file, and compares it with the
 * source. Then it looks for names that occur twice.
 */
import { expect, test } from 'vitest'
import type { Path } from '../../api'
import { testHost } from '../testing'
import { lists } from '.'

test('each list lies where its address says, and holds nothing twice', async () => {
  const host = await testHost()
  const token = host.signUp()
  for (const [name, list] of Object.entries(lists)) {
    const { url } = (await host.post(`/basic_main/list_msg/get_${name}` as Path, {} as never, token)) as { url: string }
    const file = await fetch(`${host.url}/cdn/${url}`)
    expect(file.headers.get('content-type')).toContain('application/json')
    expect(await file.json(), name).toEqual(list)
  }
  // Every object inherits this name, so it would be found if the route didn't ask for own keys.
  expect((await fetch(`${host.url}/cdn/list_msg_files/constructor`)).status).toBe(404)
  await host.close()

  const names = [
    Object.values(lists.breed_bigclass.pinyin_catbreeds).flatMap(group => group.map(([chinese]) => chinese)),
    Object.values(lists.allergy_bigclass.cat_allergens).flat(),
    lists.medicalhistory_bigclass.diseases_names,
    lists.eat_bigclass.data_list,
    lists.eat_bigclass.meat_list,
    lists.healthproducts_bigclass.healthproducts_names,
    lists.medication_list.medications_names,
    lists.playplay_list.playplay_names,
    lists.vaccinum_datas.vaccinum_list,
  ]
  // Keeps the names that have already occurred further ahead: in a, b, a the last stands at 2 but
  // is first found at 0. Reporting them shows which ones are doubled.
  for (const list of names) expect(list.filter((name, index) => list.indexOf(name) < index)).toEqual([])
})
