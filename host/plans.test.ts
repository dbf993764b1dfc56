import { afterEach, expect, test } from 'vitest'
import { testHousehold, type TestHost } from './testing'

let host: TestHost
afterEach(() => host.close())

test('a plan stands once, and says what the diary says of its days each time it is computed', async () => {
  host = await testHousehold()
  const token = host.signUp()
  const petid = 2
  const plan = {
    petid,
    plan_id: 1,
    petname: '年糕',
    plan_name: '跨年计划',
    eat_big_things_plan: { 罐头: 4 },
    eat_meat_plan: { 鸭肉: 2 },
    cat_supplements_plan: {},
    playplay_plan: {},
    neiqu_quchong_plan: 0,
    waiqu_quchong_plan: 1,
    plan_startdate: '20261227',
    plan_enddate: '20270102',
  }
  const entry = { ...plan, entry_id: 'e1' }
  const { plan_id } = await host.post('/health_diy_plan/diy_plan_creation', entry, token)
  expect((await host.post('/health_diy_plan/diy_plan_creation', entry, token)).plan_id).toBe(plan_id)
  const which = { petid, plan_id }
  const read = () => host.post('/health_diy_plan/get_diy_plan_msg', which, token)
  const meal = { petid, input_type: 'eat' as const, msg_json: ['主食', '罐头', ['鸭肉'], '适中', '', -1, '', ''] }
  await host.post('/daily_data/single_eat_and_drink', { ...meal, record_ts: String(host.now / 1000) }, token)

  expect((await read()).r_colvaluelist).toMatchObject({ 2: { 罐头: 5 }, 6: 1, 8: '20261227' })
  await host.post('/health_diy_plan/compute_diy_plan_msg', which, token)
  expect(await read()).toMatchObject({
    colvaluelist: ['年糕', '跨年计划', { 罐头: 4 }, { 鸭肉: 2 }, {}, 0, 1, {}, '20261227', '20270102'],
    r_colvaluelist: { 2: { 罐头: 6 }, 3: { 鸭肉: 1 } },
    run_date_list: ['20261231'],
  })

  const backwards = { ...plan, ...which, plan_enddate: '20261201' }
  expect((await host.post('/health_diy_plan/update_diy_plan', backwards, token)).error_msg).toMatch(/不能早于/)
  const nobody = { petid, plan_id: '' as const }
  expect((await host.post('/health_diy_plan/del_diy_plan', nobody, token)).error_msg).toBe('请先选择计划')
  const stranger = host.signUp('13900139000')
  expect((await host.post('/health_diy_plan/del_diy_plan', which, stranger)).code).not.toBe(200)
  expect((await read()).code).toBe(200)
})
