import { afterEach, beforeEach, expect, test } from 'vitest'
import type { BodyOf, Path } from '../api'
import { testHost, type TestHost } from './testing'

/** Two phones of one family change the same thing, each by what it showed when they began. */

let host: TestHost
let token: string
let petid: number
beforeEach(async () => {
  host = await testHost()
  token = host.signUp()
  petid = (await host.post('/account_sys/regist_pet', { petname: '布丁', gender: '女' }, token)).new_petid
})
afterEach(() => host.close())

const post = <P extends Path>(path: P, body: Omit<BodyOf<P>, 'userid'>) => host.post(path, body, token)
const at = '1779235200'

/** Writes a thing. Answers how to change some of it, and how to read it. */
const things = {
  async record() {
    const said = { urinevolume: '正常', pupu: '正常', notes: '' }
    await post('/daily_data/pupuniao_input', { petid, record_ts: at, ...said })
    const read = async () => {
      const days = { petid, start_date: '20260519', end_date: '20260521', search_params: {} }
      return (await post('/daily_data/get_date_msg', days)).pupuniao!.pupuniao_msg_list[0]!
    }
    const { ts_id } = await read()
    return {
      read,
      change: (fields: object) =>
        post('/daily_data/edit_pupuniao', {
          petid,
          ori_record_ts: at,
          ori_ts_id: ts_id,
          tar_record_ts: at,
          ...said,
          ...fields,
          record_before: said,
        }),
    }
  },
  async reminder() {
    const task = { petid, target: { edit_fc: 'medication' }, trigger_type: 'cron', cron_expr: '0 9 * * *' } as const
    const { task_uuid } = await post('/daily_data/remind_task/insert', task)
    return {
      read: async () => (await post('/daily_data/remind_task/get', {})).remind_task_list![0]!,
      change: (fields: object) =>
        post('/daily_data/remind_task/update', { ...task, task_uuid: task_uuid!, ...fields, before: task }),
    }
  },
  async expense() {
    const entry = { amount: 1200, type: 2, category: '食品', remark: '', record_ts: Number(at) } as const
    const { insert_record_list } = await post('/ledger_sys/insert_new_record', { insert_record_list: [entry] })
    const { id, record_time } = insert_record_list[0]!
    return {
      read: async () => (await post('/ledger_sys/search_record', { search_params: {} })).result_data[0]!,
      change: (fields: object) =>
        post('/ledger_sys/edit_record', { id, record_time, ...entry, ...fields, record_before: entry }),
    }
  },
  async item() {
    const days = { production_date: -1, overdue_date: -1, expiration_preday: -1, remind_date: -1 }
    const item = { itemname: '猫粮', itembigclass: '食品', itemclass: '', stock_amount: 2, price: 0, gram_weight: -1 }
    const { item_data } = await post('/item_inv_pro/insert_item_inv', { item_json: { ...item, ...days } })
    const { item_id } = item_data
    return {
      read: async () => (await post('/item_inv_pro/get_all_item_inv', {})).item_datas[0]!,
      change: (fields: object) =>
        post('/item_inv_pro/update_item', { item_json: { ...item_data, ...fields, item_id }, item_before: item_data }),
    }
  },
  async profile() {
    const before = await post('/account_sys/get_basic_msg_of_user', {})
    const { gender } = before as { gender: 0 }
    return {
      read: () => post('/account_sys/get_basic_msg_of_user', {}),
      change: (fields: object) => post('/account_sys/reg_basic_msg_of_user', { gender, ...fields, before }),
    }
  },
  async persona() {
    const before = { name: '', tone: '', emotion: '', length: '', proactivity: '' }
    return {
      read: async () => (await post('/voveruzore_cat/get_custom_settings', {})).custom_settings_conf,
      change: (fields: object) =>
        post('/voveruzore_cat/set_custom_settings', { doctor_cat_conf: { ...before, ...fields }, before }),
    }
  },
}

test.each<[keyof typeof things, object, object, object, string]>([
  ['record', { notes: '吐了一半，别再喂' }, { pupu: '偏软' }, { notes: '精神很好' }, '备注'],
  ['reminder', { notes: '饭后' }, { cron_expr: '0 20 * * *' }, { notes: '饭前' }, '备注'],
  ['expense', { remark: '一箱' }, { amount: 1300 }, { remark: '两箱' }, '备注'],
  ['item', { itemname: '幼猫粮' }, { stock_amount: 5 }, { itemname: '老猫粮' }, '物品名称'],
  ['profile', { nickname: '布丁妈妈' }, { gender: 2 }, { nickname: '布丁爸爸' }, '昵称'],
  ['persona', { name: '妈妈' }, { tone: '像老朋友' }, { name: '爸爸' }, '昵称'],
])('of a %s that two change, no word of either is lost', async (thing, first, other, same, label) => {
  const { change, read } = await things[thing]()
  for (const fields of [first, other]) expect(await change(fields)).toMatchObject({ code: 200 })
  expect(await read()).toMatchObject({ ...first, ...other })
  const refused = { code: 409, msg: `${label}刚刚被其他人修改，请核对后再保存` }
  expect(await change(same)).toMatchObject(refused)
  expect(await read()).toMatchObject({ ...first, ...other })
})
