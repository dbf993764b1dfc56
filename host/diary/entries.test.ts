/*
 * Posts entries, corrections and deletions to a test host and reads back what then stands in the
 * diary, in pages of one fixed week. The main concerns are requests that arrive twice or late,
 * records that share a day or a second, and input that is refused. Host, account and pet are made
 * anew before each test. `send` and `diary` read the shared pet when they are called, so a test
 * that replaces it redirects both.
 */
import { afterEach, beforeEach, expect, test } from 'vitest'
import type { BodyOf, Path } from '../../api'
import { testHost, type TestHost } from '../testing'

let host: TestHost
let token: string
let petid: number
// The pet is registered with a weight of 4, which the test of the profile falls back on.
beforeEach(async () => {
  host = await testHost()
  token = host.signUp()
  petid = (await host.post('/account_sys/regist_pet', { petname: '布丁', gender: '女', weight: '4' }, token)).new_petid
})
afterEach(() => host.close())

/**
 * Adds the shared pet to the body, which is why the type leaves `petid` out.
 */
const send = <P extends Path>(path: P, body: Omit<BodyOf<P>, 'userid' | 'petid'>) =>
  host.post(path, { petid, ...body } as never, token)
/**
 * Wide enough for the days that the tests below write to, and both ends are included.
 */
const week = { start_date: '20260514', end_date: '20260520' }
const diary = () => host.post('/daily_data/get_date_msg', { petid, ...week, search_params: {} }, token)

test('of two records in one second each can be changed and deleted alone', async () => {
  const record_ts = '1779235200'
  for (const playname of ['逗猫棒', '纸箱']) await send('/daily_data/playplay', { playname, playtype: '', record_ts })
  const { playplay } = await diary()
  // Of one second the record saved last comes first, so the cardboard box precedes the feather.
  const [box, feather] = playplay!.datalist
  // Both records share `record_ts`, so only `ori_ts_id` says which is meant. The target lies 3600
  // seconds earlier.
  const edit = { ori_record_ts: record_ts, ori_ts_id: feather!.ts_id, tar_record_ts: '1779231600' }
  await send('/daily_data/edit_playplay', { ...edit, playname: '羽毛棒', playtype: '逗猫玩具' })

  // The first answer got lost, so the app asks again.
  const deletion = { record_ts, ts_id: box!.ts_id }
  expect(await send('/daily_data/del_playplay', deletion)).toMatchObject({ code: 200 })
  expect(await send('/daily_data/del_playplay', deletion)).toMatchObject({ code: 200 })
  expect((await diary()).playplay!.datalist).toMatchObject([{ playname: '羽毛棒', record_ts: '1779231600' }])

  // This still names the old second, though the feather was moved away from it. The id alone has
  // to find it.
  await send('/daily_data/del_playplay', { record_ts, ts_id: feather!.ts_id })
  // Deleting what is gone succeeds, but changing it cannot, for there is nothing left to change.
  expect(await send('/daily_data/edit_playplay', { ...edit, playname: '纸箱' })).toMatchObject({ code: 404 })
})

test('care done twice a day keeps both remarks, and a change leaves the other care of that day alone', async () => {
  // Sends no entry id, so a repeated remark can be recognised only by its words.
  const brush = (remark: string) =>
    send('/daily_data/cleaning_care_input', { cleaning_care_type_list: { 刷牙: remark }, dateymd: '20260520' })
  // Of four sendings two remarks remain: the repeated one counts once, and 无 adds nothing to a
  // remark that is there.
  for (const remark of ['早上很配合', '早上很配合', '无', '晚上只刷到一边']) await brush(remark)
  await send('/daily_data/cleaning_care_input', { cleaning_care_type_list: { 梳毛: '无' }, dateymd: '20260520' })
  const days = async () => (await diary()).cleaningcare!.cleaning_care_type_list
  expect(await days()).toMatchObject([{ 刷牙: '早上很配合；晚上只刷到一边', 梳毛: '无' }])

  // An edit replaces the joined remark, where another input would have been appended to it.
  await send('/daily_data/edit_cleaning_care', { cleaning_care_type_list: { 刷牙: '刷了' }, dateymd: '20260520' })
  expect(await days()).toMatchObject([{ 刷牙: '刷了', 梳毛: '无' }])
})

// The day shows one joined remark, yet each entry behind it must stay correctable by its own id.
test('of care done twice a day the second can be corrected and moved alone, also when its answer got lost', async () => {
  const entries = ['morning', 'evening']
  // Rises with every call, so each sending counts as newer than the one before.
  let revision = 0
  const wash = (entry: number, remark: string, dateymd = '20260520') =>
    send('/daily_data/cleaning_care_input', {
      cleaning_care_type_list: { 洗澡: remark },
      dateymd,
      entry_id: entries[entry],
      revision: ++revision,
    })
  const said = async () => (await diary()).cleaningcare!.cleaning_care_type_list.map(day => day.洗澡)
  await wash(0, '早上')
  // The evening starts with the same words as the morning. Correcting it must change only its own
  // share, which a comparison by words could not tell apart.
  await wash(1, '早上')
  await wash(1, '晚上好')
  expect(await said()).toEqual(['早上；晚上好'])
  await wash(0, '早上好')
  // A corrected entry moves to the end of the joined remark.
  expect(await said()).toEqual(['晚上好；早上好'])
  // Moving the evening to the 19th takes its words out of the 20th and leaves the morning's there.
  // The later day is listed first.
  await wash(1, '晚上好', '20260519')
  expect(await said()).toEqual(['早上好', '晚上好'])
})

test('deworming inside and outside at once can be moved together and deleted one by one', async () => {
  // Sorted, because the order of two treatments on one day is not what is tested.
  const list = async () => (await diary()).insectrepellent!.date_irtype_list.sort()
  const both = '内外同驱'
  // The combined name stands for both records on either side of the move, though they are stored
  // as 内驱 and 外驱.
  const move = { ori_date: '20260518', ori_irtype: both, target_date: '20260519', target_irtype: both }
  await host.post(
    '/daily_data/quchong',
    { petid_list: [petid], irtype_list: ['内驱', '外驱'], dateymd: '20260518' },
    token,
  )
  await send('/daily_data/edit_quchong', move)
  expect(await list()).toEqual([
    ['内驱', '20260519'],
    ['外驱', '20260519'],
  ])
  // Once moved, they are still two records, and deleting one leaves the other.
  await send('/daily_data/del_quchong', { dateymd: '20260519', irtype: '内驱' })
  expect(await list()).toEqual([['外驱', '20260519']])
})

test('a vaccine moved to a day that holds it already stands there once, also when its answer got lost', async () => {
  const give = (dateymd: string, ...irtype_list: string[]) =>
    host.post('/daily_data/vaccinum', { petid_list: [petid], irtype_list, dateymd }, token)
  await give('20260519', '猫三联')
  // Two vaccines on the 18th, so the move has a neighbour that it must leave where it is.
  await give('20260518', '猫三联', '狂犬病疫苗')
  const move = { ori_date: '20260518', ori_irtype: '猫三联', target_date: '20260519', target_irtype: '猫三联' }
  // The move itself is carried out and only its answer is lost. On the second try the old day no
  // longer holds the vaccine, and `rename` in dated.ts has to find it on the target day.
  host.faults.add({ path: '/daily_data/edit_vaccinum', times: 1, loseAnswer: true })
  await expect(send('/daily_data/edit_vaccinum', move)).rejects.toThrow()
  expect(await send('/daily_data/edit_vaccinum', move)).toMatchObject({ code: 200 })
  const given = (await diary()).vaccinum!.date_irtype_list
  expect(given).toEqual([
    ['猫三联', '20260519'],
    ['狂犬病疫苗', '20260518'],
  ])
  // Neither the 17th nor the 16th holds this vaccine, so there is no earlier success to recognise
  // and the move is refused.
  expect(
    await send('/daily_data/edit_vaccinum', { ...move, ori_date: '20260517', target_date: '20260516' }),
  ).toMatchObject({ code: 404, msg: '记录不存在或已被删除' })
})

// Newest means the latest time of weighing, not the latest saving.
test("the pet's profile shows its newest weight, weighed or typed there", async () => {
  const profile = async () => (await host.post('/account_sys/get_pet_basic_msg', { petid }, token)).weight
  const weigh = (weight: string, record_ts: number) =>
    send('/account_sys/update_pet_weight', { weight, record_ts: String(record_ts) })
  // The clock of the host counts milliseconds, while records are sent in seconds.
  const registered = host.now / 1000
  await weigh('4.6', registered + 3600)
  // Saved after the 4.6 but dated a day before the registration, so it must not show.
  await weigh('4.2', registered - 86_400)
  expect(await profile()).toBe(4.6)
  await send('/account_sys/update_pet_weight_record', { weight: '4.7', record_ts: registered + 3600 })
  expect(await profile()).toBe(4.7)
  await send('/daily_data/del_pet_weight_record', { record_ts: registered + 3600 })
  // With the later weighing deleted, the 4 from the registration is the newest again, ahead of the
  // 4.2 of the day before.
  expect(await profile()).toBe(4)

  await weigh('4.8', registered + 3600)
  // Two hours put the clock past the weighing at one hour, so the weight typed next is the newer
  // one.
  host.pass(2 * 3600_000)
  await host.post('/account_sys/update_pet_basic_msg', { petid, weight: '4.9' }, token)
  // Deleting the 4.8 leaves the typed 4.9, which shows that it was stored as a weighing of its own
  // time.
  await send('/daily_data/del_pet_weight_record', { record_ts: registered + 3600 })
  expect(await profile()).toBe(4.9)
  // Refused for its two decimals; weights carry one at most.
  expect(await weigh('0.01', registered)).toMatchObject({ status: 'FAILED', msg: '体重须大于0且为一位小数' })
})

test('two weighings of one second both count, and when they are taken out, nobody knows a weight', async () => {
  // Registered without a weight, so the list starts out empty. Replacing the shared pet points
  // `send` and `diary` at this one.
  petid = (await host.post('/account_sys/regist_pet', { petname: '年糕', gender: '男' }, token)).new_petid
  const record_ts = 1779235200
  for (const weight of ['5.1', '5.2']) await send('/account_sys/update_pet_weight', { weight, record_ts })
  expect((await diary()).weight!.weight_msg_list.map(({ weight }) => weight)).toEqual([5.2, 5.1])
  // The second weighing of the same second is kept one second later. Weighings are deleted by
  // time, so each needs a second of its own to be reachable.
  for (const second of [0, 1]) await send('/daily_data/del_pet_weight_record', { record_ts: record_ts + second })
  // A weight of 0 stands for none known.
  expect(await host.post('/account_sys/get_pet_basic_msg', { petid }, token)).toMatchObject({ weight: 0 })
})

test('an entry that was corrected stays so, whatever of it arrives late', async () => {
  const { new_petid: other } = await host.post('/account_sys/regist_pet', { petname: '年糕', gender: '男' }, token)
  // Has the same parameters as `wash` below, so that the loop can put a timed kind and a dated one
  // through the same steps.
  const drink = (notes: string, revision: number, petid_list = [petid]) =>
    host.post(
      '/daily_data/batch_single_eat_and_drink',
      {
        petid_list,
        input_type: 'drink',
        msg_json: ['水', '适中', '', 30, 'ml', notes],
        record_ts: '1779235200',
        entry_id: 'drink',
        revision,
      },
      token,
    )
  const wash = (remark: string, revision: number, petid_list = [petid]) =>
    host.post(
      '/daily_data/batch_cleaning_care_input',
      { petid_list, cleaning_care_type_list: { 洗澡: remark }, dateymd: '20260520', entry_id: 'wash', revision },
      token,
    )
  // The drink's notes come first and the care after them, as one list of what the pet has.
  const said = async (petid: number) => {
    const { drink, cleaningcare } = await host.post(
      '/daily_data/get_date_msg',
      { petid, ...week, search_params: {} },
      token,
    )
    const care = cleaningcare!.cleaning_care_type_list.map(day => day.洗澡)
    return [...drink!.msg_text_list.map(({ msgtext }) => msgtext[5]), ...care]
  }
  // Revision 2 reaches both pets and revision 3 only the first, which takes the entry away from
  // the other. Revision 1 arrives last, and although it is answered with success it must not bring
  // the entry back.
  for (const save of [drink, wash]) {
    await save('写错了', 2, [petid, other])
    await save('改好了', 3)
    expect(await save('写错了', 1, [other])).toMatchObject({ code: 200 })
  }
  expect([await said(petid), await said(other)]).toEqual([['改好了', '改好了'], []])

  // Repeating revision 3 after the deletion must not revive the care. The single remark that is
  // left is the drink's.
  await send('/daily_data/del_cleaning_care', { dateymd: '20260520', cleaning_care_type: '洗澡' })
  await wash('改好了', 3)
  expect(await said(petid)).toEqual(['改好了'])

  const { ts_id, record_ts } = (await diary()).drink!.msg_text_list[0]!
  // Corrections of a stored record carry an entry id and a revision as well: 4 arrives after 5 and
  // is passed over.
  const change = (notes: string, revision: number) =>
    send('/daily_data/edit_eat_and_drink', {
      input_type: 'drink',
      msg_json: ['水', '适中', '', 30, 'ml', notes],
      ori_record_ts: record_ts,
      ori_ts_id: ts_id,
      entry_id: 'change',
      revision,
    })
  await change('又改了', 5)
  await change('又写错了', 4)
  expect(await said(petid)).toEqual(['又改了'])
})

// Inputs on one day add up, so the limits apply to the sum and the messages tell what is there
// already.
test('what would be lost or could never be changed again is refused in words', async () => {
  const photos = ['1', '2', '3', '4'].map(digit => `${host.url}/cdn/photos/${digit.repeat(32)}.jpg`)
  const wash = (remark: string, photos: string[]) =>
    send('/daily_data/cleaning_care_input', {
      cleaning_care_type_list: { 洗澡: remark },
      key_pic_url_list: { 洗澡: photos },
      dateymd: '20260520',
    })
  // Uses up 150 of the 200 characters and two of the three photos.
  await wash('早'.repeat(150), photos.slice(0, 2))
  expect((await wash('', photos.slice(2))).msg).toBe('当天的“洗澡”已有2张照片，最多3张')
  // 150 characters, the separator and 50 more make 201, one too many. With 49 it is exactly 200.
  expect((await wash('晚'.repeat(50), [])).msg).toBe('当天的“洗澡”已有备注，加起来不能超过200个字')
  // Of these two photos one is there already, so the day ends up with three and not four.
  expect(await wash('晚'.repeat(49), photos.slice(1, 3))).toMatchObject({ code: 200 })
  expect((await diary()).cleaningcare!.pic_datas_list[0]!.洗澡).toEqual(photos.slice(0, 3))

  // An address on another host is refused, even if its path looks like the host's own.
  const play = { playname: '纸箱', record_ts: '1779235200', pic_url_list: ['https://example.com/cdn/cat.jpg'] }
  expect((await send('/daily_data/playplay', play)).msg).toBe('图片地址无效')
  const msg_json = ['水', '适中', '', -5, 'ml', '']
  const drink = await send('/daily_data/single_eat_and_drink', { input_type: 'drink', msg_json, record_ts: 1779235200 })
  expect(drink.msg).toContain('数量不能小于0')
})
