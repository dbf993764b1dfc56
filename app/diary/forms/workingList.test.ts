import { expect, test } from 'vitest'
import { credential } from '../../core/session/session'
import { events } from '../../platform/events'
import { unanswered, useTestApp } from '../../testing'
import { failureNotice } from './saving'
import { useWorkingList } from './workingList'

const app = useTestApp()
const PATH = '/daily_data/single_eat_and_drink'

async function addPet(petname: string) {
  const { new_petid } = await app.host.post(
    '/account_sys/regist_pet',
    { petname, gender: '女', weight: '4' },
    credential(),
  )
  return new_petid
}

/** Time and type of what the diary holds, oldest first. */
async function written(petid: number) {
  const days = { petid, start_date: '20260519', end_date: '20260521' }
  const { drink } = await app.host.post('/daily_data/get_date_msg', { ...days, search_params: {} }, credential())
  const clock = (seconds: string) => new Date(Number(seconds) * 1000).toLocaleTimeString('zh-CN', { hour12: false })
  return drink!.msg_text_list.map(row => `${clock(row.record_ts)} ${row.msgtext[0]}`).reverse()
}

function drinks(...entries: [time: string, type: string][]) {
  const list = useWorkingList('drink')
  for (const [time, type] of entries) list.put(entry(time, type))
  return list
}
const entry = (time: string, type: string) => ({
  day: '2026-05-20',
  time,
  content: { type, amount: '适中', itemName: '', quantity: -1, unit: '', notes: '' },
  photos: [],
})

test('every pet gets every entry at its own time, and those who show the day hear of each pet once', async () => {
  const petIds = [await addPet('布丁'), await addPet('年糕')]
  const told: unknown[] = []
  const leave = events.on('recordInserted', ({ petId, date }) => told.push([petId, date]))

  const list = drinks(['08:00', '水'], ['18:00', '羊奶'], ['18:00', '肉汤'])
  await list.save({ petIds })
  leave()

  for (const petId of petIds) expect(await written(petId)).toEqual(['08:00:00 水', '18:00:01 羊奶', '18:00:02 肉汤'])
  expect(told).toEqual(petIds.map(petId => [petId, '20260520']))
  expect(list.entries.value).toEqual([])
})

test('what the host refuses stays, and is all that is sent again', async () => {
  const target = { petIds: [await addPet('布丁')] }
  const list = drinks(['08:00', '水'], ['12:00', '羊奶'], ['18:00', '肉汤'])
  app.host.faults.add({ path: PATH, skip: 1, times: 1, answer: { body: { code: 500, error_msg: '写不进去' } } })

  expect(failureNotice(await list.save(target), target, {}, true)?.text).toBe('部分失败：成功2条，失败1条')
  expect(list.entries.value).toHaveLength(1)
  await list.save(target)
  expect(await written(target.petIds[0]!)).toEqual(['08:00:00 水', '12:00:01 羊奶', '18:00:02 肉汤'])
})

test('an entry whose answer got lost, or that was changed on its way, stands in the diary once and as it is now', async () => {
  const target = { petIds: [await addPet('布丁')] }
  const list = drinks(['08:00', '水'])
  app.host.faults.add(unanswered(PATH))
  expect(failureNotice(await list.save(target), target, {}, true)?.text).toBe('连接失败，请重试')

  const again = list.save(target)
  list.put(entry('09:00', '羊奶'), list.entries.value[0])
  await again
  const [changed] = list.entries.value

  await list.save(target)
  expect(await written(target.petIds[0]!)).toEqual(['09:00:00 羊奶'])

  list.put(entry('10:00', '肉汤'), changed)
  await list.save(target)
  expect(await written(target.petIds[0]!), 'it was open while it was saved').toEqual(['10:00:00 肉汤'])
})

test('an entry that may have been written for one pet, and then is saved for another, leaves the first', async () => {
  const [first, second] = [await addPet('布丁'), await addPet('年糕')]
  const list = drinks(['08:00', '水'])
  const told: unknown[] = []
  const leave = events.on('recordInserted', ({ petId }) => told.push(petId))
  app.host.faults.add(unanswered(PATH))
  await list.save({ petIds: [first] })
  expect(await written(first)).toEqual(['08:00:00 水'])
  await list.save({ petIds: [second] })
  leave()
  expect([await written(first), await written(second)]).toEqual([[], ['08:00:00 水']])
  expect(told).toEqual([first, first, second])
})

test('entries that go in turn end with the first that is refused, in the host’s words', async () => {
  const target = { petIds: [await addPet('布丁')] }
  const list = useWorkingList('drink', true)
  for (const time of ['08:00', '12:00', '18:00']) list.put(entry(time, '水'))
  app.host.faults.add({ path: PATH, skip: 1, times: 1, answer: { body: { code: 500, error_msg: '写不进去' } } })
  expect(failureNotice(await list.save(target), target)?.text).toBe('写不进去')
  expect(await written(target.petIds[0]!)).toEqual(['08:00:00 水'])
  expect(list.entries.value.map(({ time }) => time)).toEqual(['12:00', '18:00'])
})
