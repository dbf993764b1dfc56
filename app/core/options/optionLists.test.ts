/*
 * Checks that preloaded lists equal the ones fetched singly, and which path wins when the host
 * refuses. Faults hit one request each, and what earlier steps stored decides what later ones
 * return.
 */
import { expect, test } from 'vitest'
import { storage } from '../../platform/storage'
import { useTestApp } from '../../testing'
import { preloadEntryCdn } from './entryCdnPreload'
import { fetchList, keptList, listPath } from './optionLists'

const app = useTestApp()
const CONFIG = '/basic_main/list_msg/cdn/get_all_config'

test('the forms find their lists, the same that a list’s own file holds', async () => {
  app.host.faults.add({ path: CONFIG, loseAnswer: true, times: 1 })
  await preloadEntryCdn()
  const kept = keptList('vaccinum_datas')
  expect(kept?.vaccinum_list).toContain('狂犬病疫苗')
  // One field of the answer is stored under two keys, which also makes nine keys out of eight
  // fields below.
  expect(storage.get('basic_quchong_data')).toEqual(kept)
  expect(storage.keys().filter(key => /^basic_\w+_data$/.test(key))).toHaveLength(9)
  // `fetchList` doesn't look into the storage first, so this compares the list's own file with the
  // preloaded copy.
  expect(await fetchList('vaccinum_datas')).toEqual(kept)
})

test('where a list lies: the host’s word, else the last known, else the usual place', async () => {
  const path = '/basic_main/list_msg/get_eat_bigclass'
  const refused = { body: { code: 403, status: 'FAILED' } }
  app.host.faults.add({ path, answer: refused, times: 1 })
  // Nothing is stored after a refusal, so the next call asks again.
  expect(await listPath('eat_bigclass')).toBe('list_msg_files/eat_bigclass')
  app.host.faults.add({ path, answer: { body: { code: 200, url: 'moved/eat' } }, times: 1 })
  expect(await listPath('eat_bigclass')).toBe('moved/eat')
  // Only the age changes: path and version stay, so `moved/eat` is still there to fall back on.
  storage.set('cdn_path_eat_bigclass_timestamp', 1)
  app.host.faults.add({ path, answer: refused, times: 1 })
  expect(await listPath('eat_bigclass')).toBe('moved/eat')
})
