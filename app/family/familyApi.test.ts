import { expect, test, vi } from 'vitest'
import { enterFamilyMode, exitFamilyMode } from '../core/session/familyMode'
import { credential } from '../core/session/session'
import { cacheManager } from '../core/storage/cacheManager'
import { petStore } from '../pets/petStore'
import { storage } from '../platform/storage'
import { useTestApp } from '../testing'
import { enterFamily } from './enterFamily'
import { familyApi } from './familyApi'
import { getFamilyListCache, setFamilyListCache } from './familyCaches'

vi.mock('../platform/pages', () => ({ openPages: { value: [] }, reLaunch: async () => true }))

const app = useTestApp()
const visit = () => enterFamilyMode(app.host.visitFamily('13900139000', '13800138000'), { family_id: 1 })

test('on a visit a person still sees all their families, and without an account of their own is signed out', async () => {
  visit()
  const { family_msg_list } = await familyApi.searchFamily()
  expect(family_msg_list).toMatchObject([{ family_id: 1, role: 'member' }])
  await expect(familyApi.createFamily('我的家')).rejects.toThrow('家庭子账号暂不支持该功能')

  storage.remove('mainAccountToken')
  await expect(familyApi.searchFamily()).rejects.toThrow('登录已失效，请重新登录')
  expect(credential()).toBe('')
  expect(app.toasts).toEqual(['登录已失效，请重新登录'])
})

test('a visit leaves nothing behind, and the same pet as before is looked at', async () => {
  for (const petname of ['橘子', '团子'])
    await app.host.post('/account_sys/regist_pet', { petname, gender: '男' }, credential())
  await petStore.refresh()
  petStore.select(petStore.list[1]!.petId)
  setFamilyListCache([])

  const { userid } = visit()
  await petStore.refresh()
  expect(petStore.current).toBeUndefined()
  expect(getFamilyListCache()).toEqual([])
  cacheManager.set(cacheManager.generateUserKey('daily_data'), '家里的')
  exitFamilyMode()
  expect(storage.keys().filter(key => key.includes(userid))).toEqual([])
  expect(petStore.current?.petname).toBe('团子')
})

test('from a visit, the way into one’s own family leads home', async () => {
  const main = credential()
  visit()
  await enterFamily({ family_id: 2, family_name: '我的家', nickname_family: '', role: 'owner' }, () => true)
  expect(credential()).toBe(main)
})
