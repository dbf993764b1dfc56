import { beforeEach, expect, test } from 'vitest'
import { write } from '../core/writing/keeper'
import { apiPost } from '../core/requests/client'
import { credential } from '../core/session/session'
import { keepFile } from '../platform/files'
import { unanswered, useTestApp } from '../testing'
import { petStore } from './petStore'
import { usePetForm } from './usePetForm'

const app = useTestApp()
const REGIST = '/account_sys/regist_pet'
const AVATAR = '/account_sys/upload_avatar'
const saved = { text: '保存成功', icon: 'success', refreshed: true }

const png = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
)
const newPicture = () => keepFile(new Blob([png], { type: 'image/png' }))
const onOtherPhone = (change: { petid: number; [field: string]: unknown }) =>
  app.host.post('/account_sys/update_pet_basic_msg', change, credential())
const onHost = async () => Object.values((await apiPost('/account_sys/get_all_regist_pet', {})).petid_msg)

function filledForm() {
  const pet = usePetForm()
  Object.assign(pet.form, {
    petName: '布丁',
    gender: '妹妹',
    weight: ' 4.2 ',
    birthday: '2024-02-29',
    allergy: ['牛肉'],
  })
  return pet
}
beforeEach(() => petStore.refresh())

test('a refused picture leaves one pet, and the next tap sends the picture again', async () => {
  const pet = filledForm()
  pet.picture.value = newPicture()
  app.host.faults.add({ path: AVATAR, answer: { body: { code: 429, msg: '请过几天再试' } }, times: 1 })
  expect(await pet.save('draft')).toMatchObject({ text: '请过几天再试', icon: 'error' })
  expect(petStore.current).toMatchObject({ petname: '布丁', avatar_url: '' })
  pet.form.weight = ''
  expect(await pet.save('draft')).toEqual(saved)
  expect(await onHost()).toMatchObject([{ petname: '布丁', gender: '女', weight: 0, birthday: '20240229' }])
  expect(petStore.current?.avatar).toContain('/cdn/avatars/')
  expect(usePetForm(petStore.current?.petId).avatarMsg.value).toBe('7天内还可修改2次头像')
})

test('a registration whose answer got lost isn’t repeated', async () => {
  const pet = filledForm()
  app.host.faults.add(unanswered(REGIST))
  expect(await pet.save('draft')).toMatchObject({ text: '保存失败，请重试', icon: 'error' })
  Object.assign(pet.form, { petName: '小布丁', weight: '' })
  expect(await pet.save('draft')).toEqual(saved)
  expect(await onHost()).toMatchObject([{ petname: '小布丁', weight: 0 }])
})

test('a change that is taken back after its answer got lost is taken back on the host too', async () => {
  const pet = filledForm()
  await pet.save('draft')
  app.host.faults.add(unanswered('/account_sys/update_pet_basic_msg'))
  pet.form.petName = '年糕'
  expect(await pet.save('draft')).toMatchObject({ text: '保存失败，请重试', icon: 'error' })
  pet.form.petName = '布丁'
  expect(await pet.save('draft')).toEqual(saved)
  expect(await onHost()).toMatchObject([{ petname: '布丁' }])
})

test('what was emptied is cleared, what another phone changed is kept', async () => {
  await filledForm().save('draft')
  const { petId } = petStore.current!
  await onOtherPhone({ petid: petId, breed: '狸花猫', canlay: 1 })
  const pet = usePetForm(petId)
  const loading = pet.load()
  expect(pet.form, 'what is known shows at once').toMatchObject({ petName: '布丁', weight: '4.2', allergy: ['牛肉'] })
  Object.assign(pet.form, { weight: '', allergy: [], food: ['鸡肉'] })
  await loading
  await onOtherPhone({ petid: petId, petname: '小布丁', tohomedate: '20240301' })
  expect(await pet.save('draft')).toEqual(saved)
  expect(await onHost()).toMatchObject([
    {
      petname: '小布丁',
      tohomedate: '20240301',
      breed: '狸花猫',
      canlay: 1,
      weight: 0,
      allergy: [],
      mainfoodpreferences: ['鸡肉'],
    },
  ])
})

test('what another phone changed as well is told, and both stand in the form', async () => {
  await filledForm().save('draft')
  const { petId } = petStore.current!
  const pet = usePetForm(petId)
  await pet.load()
  await onOtherPhone({ petid: petId, breed: '狸花猫', allergy: ['牛肉', '海鲜'] })
  pet.form.allergy = ['牛肉', '鸡蛋']
  expect(await pet.save('draft')).toMatchObject({ text: '过敏情况刚刚被其他人修改，请核对后再保存', icon: 'error' })
  expect(pet.form).toMatchObject({ breed: '狸花猫', allergy: ['牛肉', '海鲜', '鸡蛋'] })
  expect(await pet.save('draft')).toEqual(saved)
  expect(await onHost()).toMatchObject([{ breed: '狸花猫', allergy: ['牛肉', '海鲜', '鸡蛋'] }])
})

test.each([
  [{ petName: '  ' }, '请输入宠物名'],
  [{ petName: ' 年糕' }, '该宠物名已存在，请使用其他名称'],
  [{ gender: '' }, '请选择性别'],
  [{ weight: '4,2' }, '请输入正确的体重'],
])('with %j it isn’t sent: %s', async (wrong, text) => {
  await app.newPet('年糕')
  await petStore.refresh()
  const pet = filledForm()
  Object.assign(pet.form, wrong)
  expect(await pet.save('draft')).toEqual({ text, icon: 'warn' })
  expect(await onHost()).toHaveLength(1)
})

test('a pet that is gone on the host can be registered anew; one that can’t be loaded isn’t overwritten', async () => {
  await filledForm().save('draft')
  const { petId } = petStore.current!
  const pet = usePetForm(petId)
  app.host.faults.add({ path: '/account_sys/get_pet_basic_msg', loseAnswer: true, times: 2 })
  expect(await pet.load()).toMatchObject({ text: '网络错误，请重试', icon: 'error' })
  expect((await pet.save('draft')).icon).toBe('error')

  await write('/account_sys/delete_pet', { petid: petId })
  expect(await pet.load()).toEqual({ text: '该宠物已不存在，可重新新建', icon: 'warn' })
  expect([petStore.list, pet.petId.value]).toEqual([[], undefined])
  expect(await pet.save('draft')).toEqual(saved)
  expect(await onHost()).toMatchObject([{ petname: '布丁', weight: 4.2, allergy: ['牛肉'] }])
})
