import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import type { Meal } from '../api/draw'
import type { StockItem } from '../api/stock'
import { testHousehold, type TestHost } from './testing'

/** What the model says; without words it fails, and the host does without. */
let thought: string | undefined
let host: TestHost
let userid: string
let cupboard: StockItem[]
beforeAll(async () => {
  host = await testHousehold({
    async *model() {
      if (thought === undefined) throw new Error('no model')
      yield thought
    },
  })
  userid = host.signUp()
  cupboard = (await host.post('/item_inv_pro/get_all_item_inv', {}, userid)).item_datas
})
beforeEach(() => (thought = undefined))
afterAll(() => host.close())

const BEEF = { itemname: '牛肉主食罐', itembigclass: '食物', itemclass: '罐头', item_id: 'beef', stock_amount: 9 }
const inStock = () => [...cupboard.filter(item => item.stock_amount + item.using_amount > 0), BEEF]
/** "food: reason" for 布丁 and 年糕, of all that is in the cupboard if nothing else is named. */
async function dine(user_input_text: string, ...names: string[]) {
  const sel_item_datas = names.length
    ? [...cupboard, BEEF].filter(({ itemname }) => names.includes(itemname))
    : inStock()
  const body = { user_input_text, petid_list: [1, 2], sel_item_datas }
  const { result } = await host.post('/voveruzore_cat/doc_recipe_creation', body, userid)
  expect(result.map(({ petid, petname }) => petid + petname)).toEqual(['1布丁', '2年糕'])
  return result.map(({ itemname, reason }) => `${itemname}: ${reason}`)
}

const tin = /^(?:鸡肉|金枪鱼)主食罐: .*想吃罐头/
const noCubes = /^(?!.*冻干:).*不给冻干/
test.each([
  ['快到期的先吃掉，给布丁开个罐头，年糕这两天软便别给冻干', tin, /^鸭肉餐包: 不给冻干，快到期了/],
  // As it comes from a microphone
  ['快到期的先吃掉给布丁开个罐头年糕这两天软便别给冻干', tin, /^鸭肉餐包: 不给冻干，快到期了/],
  ['优先选临近过期的物品，给布丁吃罐头，不给年糕吃冻干', tin, /^鸭肉餐包: 不给冻干/],
  ['罐头给布丁冻干给年糕', tin, /^鸡胸肉冻干: 想吃冻干/],
  ['冻干别给年糕，布丁没胃口给它开个罐头', tin, noCubes],
  ['布丁不想吃猫粮想吃餐包，年糕只吃三文鱼猫条', /^鸭肉餐包: 不给猫粮，想吃餐包/, /^三文鱼猫条: /],
  ['罐头和冻干都不要', /^(?!.*(?:罐|冻干):).*不给罐头、冻干/, /^(?!.*(?:罐|冻干):).*不给罐头、冻干/],
  ['昨天吃过罐头了，换个口味', /^(?!.*罐:)/, /^(?!.*罐:)/],
  ['给布丁开个牛肉罐头', /^(?!牛肉).*没有它能吃的牛肉罐头/, /./],
  ['年糕一直吐还没精神', /./, /先带它去医院/],
  ['年糕明天手术，今晚禁食', /^[^:]+: /, /^: .*今晚禁食/],
  ['年糕吐了，先别喂', /^[^:]+: /, /^: .*先别喂/],
  ['布丁刚吃过，不用喂了，年糕开个罐头', /^: .*不用喂了/, /^[^:]*罐: /],
  ['年糕今天不吃饭，给它开个罐头', /^[^:]+: /, /^[^:]*罐: /],
])('%s', async (wish, pudding, ricecake) => {
  const [one, other] = await dine(wish)
  expect(one).toMatch(pudding)
  expect(other).toMatch(ricecake)
})

test.each([
  ['', ['豆腐猫砂', '宠物消毒液', '益生菌冻干粉'], /^: .*不是吃的/, /^: .*不是吃的/],
  ['', ['牛肉主食罐'], /^: .*布丁对牛肉过敏/, /^牛肉主食罐: /],
  ['别给冻干', ['鸡胸肉冻干'], /^: .*不给冻干/, /^: .*不给冻干/],
  // Expired
  ['', ['牛肉粒'], /^: /, /^: .*过期/],
])('nobody gets what isn’t for them: %s %s', async (wish, names, pudding, ricecake) => {
  const [one, other] = await dine(wish, ...names)
  expect(one).toMatch(pudding)
  expect(other).toMatch(ricecake)
})

test('what a model chooses is looked over: one row a pet, of what was offered, and nothing that harms it', async () => {
  const idOf = (name: string) => cupboard.find(({ itemname }) => itemname === name)!.item_id
  const say = (...plan: [petid: number, item_id: string][]) =>
    (thought = `好的！${JSON.stringify({ plan: plan.map(([petid, item_id]) => ({ petid, item_id, reason: '想好了' })) })}`)
  say([2, 'beef'], [1, idOf('金枪鱼主食罐')], [1, idOf('鸭肉餐包')], [3, 'beef'])
  expect(await dine('')).toEqual(['金枪鱼主食罐: 想好了', '牛肉主食罐: 想好了'])
  say([1, idOf('金枪鱼主食罐')], [2, 'beef'])
  expect((await dine('年糕明天手术，今晚禁食'))[1]).toMatch(/^: .*今晚禁食/)
  say([1, 'beef'], [2, idOf('豆腐猫砂')])
  expect((await dine('给布丁开个罐头'))[0]).toMatch(tin)
  expect((await dine('别给冻干'))[1]).toMatch(noCubes)
})

test('meals of one batch stand once, however often it is sent, and only for pets of one’s own', async () => {
  const meals = () =>
    host.db
      .all<{ petid: number; name: string }>(
        "SELECT petid, content ->> '$[4]' AS name FROM record WHERE kind = 'eat' AND at * 1000 >= ? ORDER BY petid",
        host.now,
      )
      .map(({ petid, name }) => petid + name)
  host.pass(24 * 60 * 60_000)
  const meal = (name: string, entry_id?: string): { msgtext: Meal; entry_id?: string } => ({
    msgtext: ['主食', '罐头', [], '适中', name, 1, '份', '来自扭蛋机'],
    entry_id,
  })
  const send = (petid_msgdata: Record<string, ReturnType<typeof meal>>) =>
    host.post('/daily_data/ndj_eat_insert', { petid_msgdata, entry_id: 'draw' }, userid)
  expect(await send({ 1: meal('鱼'), 99: meal('鱼') })).toMatchObject({ code: 404 })
  expect(meals()).toEqual([])
  await send({ 1: meal('鱼'), 2: meal('鸡') })
  await send({ 1: meal('鱼'), 2: meal('鸡') })
  expect(meals()).toEqual(['1鱼', '2鸡'])
  // Its answer was lost, and the first was written by hand meanwhile.
  await send({ 2: meal('鸡') })
  expect(meals()).toEqual(['2鸡'])

  // Each with an id of its own, one of them is written alone after all.
  await send({ 1: meal('鱼', 'a'), 2: meal('虾', 'b') })
  const alone = { petid: 1, input_type: 'eat', msg_json: meal('鱼').msgtext, entry_id: 'a' } as const
  await host.post('/daily_data/single_eat_and_drink', { ...alone, record_ts: String(host.now / 1000) }, userid)
  await send({ 2: meal('虾', 'b') })
  expect(meals()).toEqual(['1鱼', '2鸡', '2虾'])
})
