/*
 * Runs the preload and the address lookup against the test app's host, with single requests made
 * to go wrong. Both leave their results in storage, which the tests read or age to steer the next
 * call.
 */
import { expect, test } from 'vitest'
import { storage } from '../../platform/storage'
import { useTestApp } from '../../testing'
import { clearPathMappingCache, generateCdnPath } from './cdnManager'
import { preloadEntryCdn } from './entryCdnPreload'

const app = useTestApp()
const CONFIG = '/basic_main/list_msg/cdn/get_all_config'

test('the forms find their lists, the same that a list’s own file holds', async () => {
  // The fault counts once, so the preload's first attempt fails and its second, 800 ms later,
  // fills the storage.
  app.host.faults.add({ path: CONFIG, loseAnswer: true, times: 1 })
  await preloadEntryCdn()
  const file = await (await fetch((await generateCdnPath('vaccinum_datas'))!)).json()
  expect(storage.get('basic_vaccinum_data')).toEqual(file)
  expect(storage.get('basic_quchong_data')).toEqual(file)
  // Eight fields give nine keys, because the vaccines are kept under two.
  expect(storage.keys().filter(key => /^basic_\w+_data$/.test(key))).toHaveLength(9)
})

test('a list’s address: the host’s, else the last known, else the usual one', async () => {
  const path = '/basic_main/list_msg/get_eat_bigclass'
  const address = (file: string) => `${app.host.url}/cdn/${file}`
  app.host.faults.add({ path, answer: { body: { code: 403, status: 'FAILED' } }, times: 1 })
  expect(await generateCdnPath('eat_bigclass')).toBe(address('list_msg_files/eat_bigclass'))
  app.host.faults.add({ path, answer: { body: { code: 200, url: 'moved/eat' } }, times: 1 })
  expect(await generateCdnPath('eat_bigclass')).toBe(address('moved/eat'))
  // One millisecond after the epoch is far beyond seven days, so the stored path is stale and the
  // host is asked again.
  storage.set('cdn_path_eat_bigclass_timestamp', 1)
  // The known path comes back only if the refusal throws; a reply without `url` would give the
  // usual one.
  app.host.faults.add({ path, answer: { body: { code: 403, status: 'FAILED' } }, times: 1 })
  expect(await generateCdnPath('eat_bigclass')).toBe(address('moved/eat'))
  clearPathMappingCache()
  expect(await generateCdnPath('eat_bigclass')).toBe(address('list_msg_files/eat_bigclass'))
})
