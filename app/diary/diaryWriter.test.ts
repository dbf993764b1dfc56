import { expect, test } from 'vitest'
import { credential } from '../core/session/session'
import { events } from '../platform/events'
import { useTestApp } from '../testing'
import { addRecord, writeEntries } from './diaryWriter'
import { getDateRecords } from './diaryData'
import { RECORD_TYPE_LIST } from './kinds'
import type { NewRecord } from './record'

const app = useTestApp()
const noon = String(Date.parse('2026-05-20T12:00:00+08:00') / 1000)

async function read(petId: number) {
  const records = await getDateRecords({ petId, start: '20260520', end: '20260520' }, { forceRefresh: true })
  return Object.values(records).flatMap(page => page.records)
}

const oneOfEach: NewRecord[] = [
  {
    kind: 'eat',
    type: '主食',
    foodClass: '罐头',
    flavours: ['鸡肉'],
    amount: '适中',
    itemName: '主食罐',
    quantity: 85,
    unit: 'g',
    notes: '吃得很香',
    time: noon,
    photos: [],
  },
  {
    kind: 'drink',
    type: '水',
    amount: '少量',
    itemName: '',
    quantity: -1,
    unit: '',
    notes: '',
    time: noon,
    photos: [],
  },
  {
    kind: 'health',
    type: '',
    name: '益生菌',
    itemName: '',
    quantity: 1,
    unit: '包',
    notes: '',
    time: noon,
    photos: [],
  },
  {
    kind: 'medication',
    type: '',
    name: '蒙脱石散',
    itemName: '',
    quantity: 1,
    unit: '包',
    notes: '',
    time: noon,
    photos: [],
  },
  {
    kind: 'treatment',
    hospitalname: '诊所',
    cat_health_indicators: { 血常规: { 白细胞: '正常' } },
    doctorconclusion: '',
    doctortreatment: '多喝水',
    time: noon,
    photos: [],
  },
  { kind: 'playplay', playtype: '运动', playname: '跑酷', time: noon, photos: [] },
  { kind: 'pupuniao', urinevolume: '正常', pupu: '偏软', notes: '没埋', time: noon, photos: [] },
  { kind: 'cleaningcare', name: '洗澡', remark: '很配合', time: '20260520', photos: [] },
  { kind: 'cleaningdisinf', name: '换猫砂', remark: '整盆换新', time: '20260520', photos: [] },
  { kind: 'insectrepellent', names: ['内外同驱'], time: '20260520', photos: [] },
  { kind: 'vaccinum', names: ['猫三联', '狂犬病疫苗'], time: '20260520', photos: [] },
  { kind: 'weight', weight: 4.3, time: noon, photos: [] },
]

test.each(oneOfEach)('what is written of $kind is what is read, once, however often it was sent', async sample => {
  const petId = await app.newPet('布丁')
  const photo = `${app.host.url}/cdn/photos/${'0'.repeat(32)}.jpg`
  const record = { ...sample, photos: sample.kind === 'weight' ? [] : [photo] }
  for (const _ of ['its answer got lost', 'so it is sent again']) await addRecord([petId], record, 'the same')
  const { names, ...rest } = { names: undefined, ...record }
  const written = names ? (record.kind === 'vaccinum' ? names : ['内驱', '外驱']) : [undefined]
  const found = await read(petId)
  expect(found).toHaveLength(written.length)
  for (const name of written) expect(found).toContainEqual(expect.objectContaining({ ...rest, ...(name && { name }) }))
})

test('an entry that moves to another pet is told to whoever shows the one or the other', async () => {
  const [pudding, cake] = [await app.newPet('布丁'), await app.newPet('年糕')]
  const told: unknown[] = []
  const leave = events.on('recordInserted', ({ petId }) => told.push(petId))
  for (const petId of [pudding, cake]) await addRecord([petId], oneOfEach[0]!, 'moves')
  leave()
  expect(told).toEqual([pudding, pudding, cake])
  expect([await read(pudding), await read(cake)]).toMatchObject([[], [{ kind: 'eat' }]])
})

test('a session that is over ends also where an answer says so in its code alone', async () => {
  const petIds = [await app.newPet('布丁')]
  app.host.faults.add({ path: '/daily_data/single_eat_and_drink', answer: { body: { code: 600 } } })
  const { failures } = await writeEntries([{ id: '0', petIds, record: oneOfEach[0]! }])
  expect(failures).toMatchObject([{ error: { kind: 'expired' } }])
  expect(credential()).toBe('')
})

test('of a batch one failure holds up nobody, and each day and kind is told once', async () => {
  const [pudding, cake] = [await app.newPet('布丁'), await app.newPet('年糕')]
  const told: unknown[] = []
  const leave = events.on('recordInserted', ({ petId, date, type }) => told.push(`${petId} ${date} ${type}`))
  const [eat, drink, , , visit] = oneOfEach as [NewRecord, NewRecord, NewRecord, NewRecord, NewRecord]
  const entries = [eat, eat, visit, drink].map((record, index) => ({ id: String(index), petIds: [pudding], record }))
  app.host.faults.add({
    path: '/daily_data/goto_hosipital',
    times: 1,
    answer: { body: { code: 500, msg: '写不进去' } },
  })
  const { saved, failures } = await writeEntries([...entries, { id: '4', petIds: [cake], record: eat }], 'inTurn')
  leave()

  expect(saved.map(({ id }) => id)).toEqual(['0', '1', '3', '4'])
  expect(failures).toMatchObject([{ entry: { id: '2' }, error: { message: '写不进去' } }])
  expect(told).toEqual([`${pudding} 20260520 eat`, `${pudding} 20260520 drink`, `${cake} 20260520 eat`])
  expect((await read(pudding)).map(({ kind }) => kind)).toEqual(['eat', 'eat', 'drink'])
  expect(RECORD_TYPE_LIST).toEqual(oneOfEach.map(({ kind }) => kind))
})
