/*
 * Follows pets, their pictures and a household's data through a running host, by the same requests
 * an app would send. Before each test a host starts in the shared variable, and after it whatever
 * host is there then gets closed. So a test that restarts the host has to leave an open one
 * behind.
 */
import { mkdtemp, readFile, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { testHost, type TestHost } from './testing'

let host: TestHost
beforeEach(async () => void (host = await testHost()))
afterEach(() => host.close())

const picture: Buffer = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
)

/**
 * Sends a file as a form, with the fields as JSON before it. The content type isn't set here,
 * since fetch has to add the form's boundary itself. The status isn't looked at: tests read the
 * code from the answer.
 */
async function upload(path: string, token: string, name: string, bytes = picture, data?: object) {
  const body = new FormData()
  if (data) body.append('data', JSON.stringify(data))
  body.append(name, new Blob([new Uint8Array(bytes)]), 'picture.png')
  const response = await fetch(host.url + path, { method: 'POST', headers: { 'x-user-id': token }, body })
  return response.json()
}

test('a pet keeps what was left out and loses what was emptied', async () => {
  const token = host.signUp()
  const { new_petid: petid } = await host.post(
    '/account_sys/regist_pet',
    { petname: '布丁', gender: '女', weight: '4.35', birthday: '20240229', allergy: ['牛肉'], canlay: 1 },
    token,
  )
  const read = () => host.post('/account_sys/get_pet_basic_msg', { petid }, token)
  expect(await read()).toMatchObject({
    petid,
    petname: '布丁',
    weight: 4.35,
    allergy: ['牛肉'],
    breed: '',
    avatar_url: '',
  })
  // An empty weight is sent as text and kept as 0; an empty list replaces the old one.
  const edit = await host.post('/account_sys/update_pet_basic_msg', { petid, weight: '', allergy: [] }, token)
  expect(edit).toMatchObject({ code: 200 })
  // Birthday and canlay weren't sent, so they stay.
  expect(await read()).toMatchObject({ weight: 0, allergy: [], birthday: '20240229', canlay: 1 })

  // 2023 had no 29 February, while the one of 2024 was taken above. A name of mere blanks counts
  // as none.
  const wrong = [{ weight: 'heavy' }, { weight: '-1' }, { birthday: '20230229' }, { petname: '  ' }]
  const answers = await Promise.all(
    wrong.map(fields => host.post('/account_sys/update_pet_basic_msg', { petid, ...fields }, token)),
  )
  expect(answers.map(({ msg }) => msg)).toEqual(['请输入正确的体重', '请输入正确的体重', '生日不正确', '请输入宠物名'])
})

test('a registration that arrives twice makes one pet, and one that arrives late undoes no correction', async () => {
  const token = host.signUp()
  const pet = (petname: string, revision: number) => ({ petname, gender: '男' as const, entry_id: 'a', revision })
  const regist = (petname: string, revision: number) =>
    host.post('/account_sys/regist_pet', pet(petname, revision), token)
  // The entry_id stays the same throughout, so only the revision tells which sending is newer.
  const { new_petid: petid } = await regist('年高', 2)
  expect(await regist('年糕', 3)).toMatchObject({ new_petid: petid })
  await host.post('/account_sys/update_pet_basic_msg', { petid, ...pet('大年糕', 5) }, token)
  // Revision 4 comes after 5 and must change nothing, though it is answered like any other.
  await host.post('/account_sys/update_pet_basic_msg', { petid, ...pet('小年糕', 4) }, token)
  // Even the oldest sending learns the number of the pet that is there already.
  expect(await regist('年高', 1)).toMatchObject({ new_petid: petid })
  const { petid_msg } = await host.post('/account_sys/get_all_regist_pet', {}, token)
  expect(petid_msg).toMatchObject({ [petid]: { petname: '大年糕' } })
  expect(Object.keys(petid_msg)).toHaveLength(1)
})

test('a pet is there for its owner and family alone, and its number is never used again', async () => {
  const token = host.signUp()
  const stranger = host.signUp('13700137000')
  const family = host.visitFamily()
  const pet = { petname: '年糕', gender: '男' } as const
  const { new_petid: petid } = await host.post('/account_sys/regist_pet', pet, token)
  const names = async (as: string) =>
    Object.values((await host.post('/account_sys/get_all_regist_pet', {}, as)).petid_msg).map(each => each.petname)

  expect([await names(token), await names(family), await names(stranger)]).toEqual([['年糕'], ['年糕'], []])
  // A stranger gets the same 404 as for a pet that doesn't exist, whatever they try.
  for (const path of ['get_pet_basic_msg', 'update_pet_basic_msg', 'delete_pet'] as const)
    expect(await host.post(`/account_sys/${path}`, { petid }, stranger)).toMatchObject({ code: 404 })
  expect(await upload('/account_sys/upload_avatar', stranger, 'file', picture, { petid })).toMatchObject({ code: 404 })
  expect(await host.post('/account_sys/delete_pet', { petid }, family)).toMatchObject({
    code: 45001,
    msg: '家庭子账号暂不支持该功能',
  })

  expect(await host.post('/account_sys/delete_pet', { petid }, token)).toMatchObject({ code: 200 })
  expect(await names(token)).toEqual([])
  // The deleted pet had the highest number. Without AUTOINCREMENT, SQLite would give that one out
  // again.
  expect((await host.post('/account_sys/regist_pet', pet, stranger)).new_petid).toBeGreaterThan(petid)
})

test('an avatar changes three times in seven days', async () => {
  const token = host.signUp()
  const { new_petid: petid } = await host.post('/account_sys/regist_pet', { petname: '布丁', gender: '女' }, token)
  const change = (bytes = picture) =>
    upload('/account_sys/upload_avatar', token, 'file', bytes, { userid: token, petid })
  // The name ends in .png, but the bytes are no picture. Neither this nor the next one may use up
  // a change, as the first good one still leaves 2.
  expect(await change(Buffer.from('<script>alert(1)</script>'))).toMatchObject({ code: 400 })
  expect(await change(Buffer.alloc(11 * 1024 * 1024))).toMatchObject({ msg: '文件不能超过10MB' })
  // A byte after the end of the PNG makes it another file that still passes for a picture.
  const another = (which: number) => Buffer.concat([picture, Buffer.from([which])])
  // Each picture is sent twice. The second time it is the current one already, so the number left
  // stays as it was, even at 0.
  for (const left of [2, 1, 0])
    for (const time of ['first', 'chosen anew, its answer got lost'])
      expect(await change(another(left)), time).toMatchObject({ upload_succ: 1, msg: `7天内还可修改${left}次头像` })
  // The plain picture wasn't sent before, so this is a fourth change.
  expect(await change()).toMatchObject({ code: 429, msg: '7天内只能修改3次头像，请过几天再试' })
  // A change exactly seven days old no longer counts.
  host.pass(7 * 24 * 60 * 60_000)
  expect(await change()).toMatchObject({ upload_succ: 1 })

  const { avatar_url } = await host.post('/account_sys/get_pet_basic_msg', { petid }, token)
  const served = await fetch(`${host.url}/cdn/${avatar_url}`)
  expect(served.headers.get('content-type')).toBe('image/png')
  // The picture is served byte for byte as it was sent.
  expect(Buffer.from(await served.arrayBuffer())).toEqual(picture)
})

test('a photo can be loaded from the address that its upload answers', async () => {
  const token = host.signUp()
  const path = '/daily_data/upload_file'
  const { code, cdn_url_list } = await upload(path, token, 'images')
  expect(code).toBe(200)
  const photo = await fetch(cdn_url_list[0])
  expect([photo.status, photo.headers.get('x-content-type-options')]).toEqual([200, 'nosniff'])
  // A file under another name than images counts as none.
  expect(await upload(path, token, 'other')).toMatchObject({ msg: '请选择要上传的文件' })
})

test('a new folder holds a household, and a restart loses nothing', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'tabiro-test-'))
  // The running host is closed before the next one opens the same folder. Assigning the shared
  // variable lets the requests below reach the new one.
  const start = async () => {
    await host.close()
    host = await testHost({ folder })
  }
  await start()
  const body = { phonenumber: '', account: 'buding', password: 'tabiro2026' }
  const { token } = await host.post('/account_sys/app/get_token', body)
  const { petid_msg } = await host.post('/account_sys/get_all_regist_pet', {}, token)
  expect(Object.values(petid_msg).map(pet => pet.petname)).toEqual(['布丁', '年糕'])
  const { mails } = await host.post('/account_sys/get_user_mails', { last_mail_id: '-1' }, token)
  expect(mails.map(({ status }) => status)).toEqual([0, 0, ...Array(18).fill(expect.any(Number))])

  // Keys that are whole numbers come in ascending order, so this is the pet with the lowest
  // number, 布丁.
  const petid = Number(Object.keys(petid_msg)[0])
  await host.post('/account_sys/delete_pet', { petid }, token)
  // The second start finds a household there and must not bring the deleted pet back. The token
  // from before has to work still.
  await start()
  const after = await host.post('/account_sys/get_all_regist_pet', {}, token)
  expect(Object.values(after.petid_msg).map(pet => pet.petname)).toEqual(['年糕'])

  // Neither a password nor a code lies there for anyone to read.
  expect(await readFile(join(folder, 'tabiro.db'), 'latin1')).not.toContain('tabiro2026')
  // The database is closed before its folder goes. The new host is for afterEach, which closes one
  // in any case.
  await host.close()
  await rm(folder, { recursive: true })
  host = await testHost()
})
