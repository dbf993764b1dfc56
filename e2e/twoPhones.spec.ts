import type { Page } from '@playwright/test'
import { writeOneOfEach } from '../host/diary/oneOfEach'
import type { TestHost } from '../host/testing'
import { startWithCats } from './entering'
import { button, expect, test } from './fixtures'

interface Thing {
  make?: (host: TestHost, userid: string, petid: number) => unknown
  at: string
  open?: (page: Page) => Promise<unknown>
  /** What another phone has changed by the time when this one saves. */
  elsewhere: string
  field: (page: Page) => ReturnType<Page['getByLabel']>
  before: string
  typed: string
  send: string
  /** Both changes, as the host holds them. */
  held: string
  both: unknown[]
}

const home = { province_name: '重庆市', city_name: '县', district_name: '城口县', street_name: '', postal_code: '' }
const person = { receiver_name: '林小满', receiver_phone: '13800138000', detail_address: '南大街12号' }
const amounts = { eat_big_things_plan: {}, eat_meat_plan: {}, cat_supplements_plan: {}, playplay_plan: {} }
const days = { neiqu_quchong_plan: 0, waiqu_quchong_plan: 0, plan_startdate: '20260101', plan_enddate: '20261231' }

/** What can be changed, but for supplies, which have a journey of their own. */
const things: Record<string, Thing> = {
  地址: {
    make: (host, userid) =>
      host.post('/market_process/address_process/update_new_address', { ...home, ...person }, userid),
    at: '/pages/address/address-edit?id=1',
    elsewhere: "UPDATE address SET receiver_phone = '13900139000'",
    field: page => page.getByPlaceholder(/请输入详细地址/),
    before: '南大街12号',
    typed: '南大街14号',
    send: '保存地址',
    held: 'SELECT receiver_phone, detail_address FROM address',
    both: ['13900139000', '南大街14号'],
  },
  健康计划: {
    make: (host, userid, petid) =>
      host.post('/health_diy_plan/diy_plan_creation', { petid, plan_name: '减重', ...amounts, ...days }, userid),
    at: '/package_vip/health-plan/health-plan',
    open: page => button(page, '减重').tap(),
    elsewhere: `UPDATE health_plan SET planned = json_set(planned, '$[2]', json('{"罐头":4}'))`,
    field: page => page.getByLabel('计划名'),
    before: '减重',
    typed: '春天减重',
    send: '更新',
    held: "SELECT planned ->> '$[2].罐头', plan_name FROM health_plan",
    both: [4, '春天减重'],
  },
  宠物: {
    at: '/pages/pet-create/pet-create?petId=1',
    elsewhere: "UPDATE pet SET breed = '狸花猫' WHERE petid = 1",
    field: page => page.getByPlaceholder('请输入宠物名'),
    before: '布丁',
    typed: '大布丁',
    send: '保存',
    held: 'SELECT breed, petname FROM pet WHERE petid = 1',
    both: ['狸花猫', '大布丁'],
  },
  提醒: {
    async make(host, userid, petid) {
      const task = { petid, target: { edit_fc: 'medication' }, notes: '饭后', end_ts: -1 } as const
      const rule = { trigger_type: 'cron', cron_expr: '0 9 * * *' } as const
      await host.post('/daily_data/remind_task/insert', { ...task, ...rule }, userid)
      host.db.run("UPDATE reminder SET task_uuid = 'one'")
    },
    at: '/package_reminder/pages/remind-edit/remind-edit?task_uuid=one',
    elsewhere: "UPDATE reminder SET cron_expr = '30 8 * * *'",
    field: page => page.getByPlaceholder('想提醒自己什么'),
    before: '饭后',
    typed: '晚饭后',
    send: '保存',
    held: 'SELECT cron_expr, notes FROM reminder',
    both: ['30 8 * * *', '晚饭后'],
  },
  记账: {
    make(host, userid) {
      const entry = { amount: 1200, type: 2, category: '食品', remark: '罐头' } as const
      const insert_record_list = [{ ...entry, record_ts: Math.floor(host.now / 1000) }]
      return host.post('/ledger_sys/insert_new_record', { insert_record_list }, userid)
    },
    at: '/package_accounting/pages/accounting/accounting',
    open: page => page.locator('.entry-row').tap(),
    elsewhere: 'UPDATE ledger_entry SET amount = 1500',
    field: page => page.getByRole('dialog').getByLabel('备注'),
    before: '罐头',
    typed: '鸡肉罐头',
    send: '保存',
    held: 'SELECT amount, remark FROM ledger_entry',
    both: [1500, '鸡肉罐头'],
  },
  日记: {
    make: (host, _, petid) => writeOneOfEach(host, petid, Math.floor(host.now / 1000) - 60),
    at: '/',
    async open(page) {
      await button(page, '日志').tap()
      await page.locator('.record-row').filter({ hasText: '少量' }).tap()
    },
    elsewhere: "UPDATE record SET content = json_set(content, '$[0][1]', '大量') WHERE kind = 'drink'",
    field: page => page.getByRole('dialog').getByRole('textbox', { name: '备注' }),
    before: '',
    typed: '喝完了',
    send: '保存',
    held: "SELECT content ->> '$[1]', content ->> '$[5]' FROM record WHERE kind = 'drink'",
    both: ['大量', '喝完了'],
  },
  个人信息: {
    make: host => host.db.run("UPDATE account SET nickname = '铲屎官', gender = 1"),
    at: '/',
    async open(page) {
      await button(page, '我的').tap()
      await page.getByText('铲屎官').waitFor()
      await button(page, '编辑个人信息').last().tap()
    },
    elsewhere: 'UPDATE account SET gender = 2',
    field: page => page.getByLabel('昵称'),
    before: '铲屎官',
    typed: '布丁妈妈',
    send: '保存',
    held: 'SELECT gender, nickname FROM account',
    both: [2, '布丁妈妈'],
  },
  设置: {
    make(host, userid) {
      const chosen = { tone: '像老朋友', emotion: '温柔体贴', length: '适中', proactivity: '有问才答' }
      return host.post(
        '/voveruzore_cat/set_custom_settings',
        { doctor_cat_conf: { name: '铲屎官', ...chosen } },
        userid,
      )
    },
    at: '/pages/doctor-cat-settings/doctor-cat-settings',
    elsewhere: "UPDATE persona SET length = '详细'",
    field: page => page.getByPlaceholder('请输入昵称'),
    before: '铲屎官',
    typed: '布丁妈妈',
    send: '保存',
    held: 'SELECT length, name FROM persona',
    both: ['详细', '布丁妈妈'],
  },
}

for (const [what, thing] of Object.entries(things))
  test(`two phones change different things of it, and both changes stand: ${what}`, async ({ page, host }) => {
    const { userid, petids } = await startWithCats(page, host, { remind_task_support_guide_shown_v1: '1' })
    await thing.make?.(host, userid, petids[0]!)
    await page.goto(thing.at)
    await thing.open?.(page)
    const field = thing.field(page)
    await expect(field).toHaveValue(thing.before)
    host.db.run(thing.elsewhere)
    await field.fill(thing.typed)
    await button(page, thing.send).last().tap()
    await expect.poll(() => Object.values(host.db.get<object>(thing.held)!) as unknown[]).toEqual(thing.both)
  })
