import { expect, test } from 'vitest'
import { write } from '../core/writing/keeper'
import { credential, switchAccount } from '../core/session/session'
import { events } from '../platform/events'
import { storage } from '../platform/storage'
import { useTestApp } from '../testing'
import { getPetAvatarUrlSync, petLabels, petOfLabel, petSummary, petEntry } from './pet'
import { loadMpEmbedPetContext } from './unused/petContext'
import { petStore } from './petStore'

const app = useTestApp()
const LIST = '/account_sys/get_all_regist_pet'
const DELETE = '/account_sys/delete_pet'

const names = () => petStore.list.map(pet => pet.petname)

/** The same person opens the app again. */
const restart = () => switchAccount(credential())

async function threePets() {
  const ids = [await app.newPet('布丁'), await app.newPet('年糕', { weight: '3.6' }), await app.newPet('豆豆')]
  await petStore.refresh()
  return ids as [number, number, number]
}

test('the pets and the chosen one are there again at the next start, without the host', async () => {
  const [, second] = await threePets()
  petStore.select(second)
  app.host.faults.add({ path: LIST, answer: { status: 502, body: 'Bad Gateway' } })
  restart()
  expect(names()).toEqual(['布丁', '年糕', '豆豆'])
  expect(petStore.current).toMatchObject({ petId: second, name: '年糕', weight: 3.6 })
  await expect(petStore.refresh()).rejects.toThrow()
  expect(names()).toEqual(['布丁', '年糕', '豆豆'])
})

test('pets that can’t be had are no empty list, and come with the next answer', async () => {
  await app.newPet('布丁')
  app.host.faults.add({ path: LIST, loseAnswer: true, times: 1 })
  await expect(petStore.refresh()).rejects.toThrow()
  expect(petStore.failure).toMatchObject({ kind: 'network' })
  await petStore.refresh()
  expect([petStore.failure, names()]).toEqual([undefined, ['布丁']])
})

test('a pet that another tab turns to is not turned to here', async () => {
  const [first, second] = await threePets()
  storage.set('petId', second)
  await petStore.refresh()
  expect(petStore.current?.petId).toBe(first)
})

test('another account sees nothing of them, even when their answer comes late', async () => {
  await threePets()
  const late = petStore.refresh()
  switchAccount(app.host.signUp('13900139000'))
  await expect(late).rejects.toMatchObject({ kind: 'dropped' })
  expect([petStore.list, petStore.current, petStore.loaded]).toEqual([[], undefined, false])
  await petStore.refresh()
  expect([petStore.list, petStore.loaded]).toEqual([[], true])
})

test('a pet whose deletion was on its way doesn’t turn up in the next account', async () => {
  const [first] = await threePets()
  const deleting = petStore.remove(petStore.find(first)!)
  switchAccount(app.host.signUp('13900139000'))
  await deleting
  expect(petStore.list).toEqual([])
})

test('a tab that is a page of its own knows the pets too, however often it asks at once', async () => {
  const petId = await app.newPet('布丁')
  const context = { petList: [{ petId }], currentPetId: petId, currentPetName: '布丁' }
  for (const answer of await Promise.all([loadMpEmbedPetContext(), loadMpEmbedPetContext()]))
    expect(answer).toMatchObject(context)
})

test('a weighing isn’t undone by an answer that was on its way, nor by a restart', async () => {
  const [first] = await threePets()
  const asked = petStore.refresh()
  await app.host.post('/account_sys/update_pet_basic_msg', { petid: first, weight: '4.5' }, credential())
  events.emit('petWeightUpdated', { petId: first, weight: 4.5 })
  await asked
  expect([petStore.current?.weight, storage.get('petWeight')]).toEqual([4.5, 4.5])
  restart()
  expect(petStore.current?.weight).toBe(4.5)
})

test('a refused deletion puts back that pet alone, and a deleted one stays away', async () => {
  const [first, second, third] = await threePets()
  petStore.select(second)
  let answer = () => {}
  const until = new Promise<void>(resolve => (answer = resolve))
  app.host.faults.add({ path: DELETE, answer: { body: { code: 500, msg: '稍后再试' } }, until, times: 1 })
  const refused = expect(petStore.remove(petStore.find(second)!)).rejects.toThrow('稍后再试')
  expect([names(), petStore.current?.petId]).toEqual([['布丁', '豆豆'], first])
  await petStore.refresh()
  expect(names(), 'the host still has it').toEqual(['布丁', '豆豆'])
  await petStore.remove(petStore.find(third)!)
  answer()
  await refused
  expect([names(), petStore.current?.petId]).toEqual([['布丁', '年糕'], second])

  // Deleted from another phone meanwhile.
  await write(DELETE, { petid: second })
  await petStore.remove(petStore.find(second)!)
  await petStore.remove(petStore.find(first)!)
  expect([storage.get('petId'), storage.get('petList')]).toEqual([undefined, []])
  restart()
  expect(names()).toEqual([])
})

test('a pet that was saved shows at once, also when the list can’t be had', async () => {
  await threePets()
  const petid = await app.newPet('团子')
  app.host.faults.add({ path: LIST, answer: { status: 502, body: '' }, times: 1 })
  await petStore.saved(petid, false, { petname: '团子', gender: '男', weight: '2.1' })
  expect(petStore.current).toMatchObject({ petId: petid, petname: '团子', weight: 2.1, allergy: [] })
})

test('pets of one name have labels of their own', () => {
  const pets = [petEntry(3, { petname: '豆豆' }), petEntry(8, { petname: '豆豆' }), petEntry(9, { petname: '咪咪' })]
  expect(petLabels(pets)).toEqual(['豆豆（ID:3）', '豆豆（ID:8）', '咪咪'])
  expect(petLabels(pets).map(label => petOfLabel(pets, label)?.petId)).toEqual([3, 8, 9])
})

test.each([
  ['/avatars/1.jpg', '女', 'CDN/avatars/1.jpg'],
  ['avatars/1.jpg', '女', 'CDN/avatars/1.jpg'],
  ['https://example.com/1.jpg', '女', 'https://example.com/1.jpg'],
  ['', 'Girl', '/static/images/cat_avatar_girl.png'],
  [' ', '保密', '/static/images/cat_avatar_boy.png'],
])('the picture for %j and %s', (path, gender, url) => {
  expect(getPetAvatarUrlSync(path, gender)).toBe(url.replace('CDN', `${app.host.url}/cdn`))
})

test('the line under the name', () => {
  const today = new Date()
  const month = `${today.getFullYear() - 2}${String(today.getMonth() + 1).padStart(2, '0')}`
  expect(petSummary(petEntry(1, { gender: '女', birthday: `${month}28`, weight: 4.5 }))).toBe('2岁0个月｜女｜4.5kg')
  expect(petSummary(petEntry(1, { gender: '女' }))).toBe('年龄未知｜女｜体重未登记')
  expect(petSummary()).toBe('暂无宠物信息')
})
