import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { testHousehold, type TestHost } from '../../../testing'

let host: TestHost
let userid: string
beforeAll(async () => {
  host = await testHousehold()
  userid = host.signUp()
})
// Nobody asks so much on one day.
beforeEach(() => host.db.run('DELETE FROM asked'))
afterAll(() => host.close())

const class_tags = { 食物: ['猫粮', '罐头', '冻干'], 日用品: ['猫砂'] }
const manage = async (user_input_text: string) =>
  (await host.post('/voveruzore_cat/parse_text2storagema', { user_input_text, class_tags }, userid)).process_result

test.each([
  [
    '10包Tabiro鸡肉冻干，共880元，2026年3月生产，保质期18个月，在过期前一个月提醒我。',
    [
      {
        itemname: 'Tabiro鸡肉冻干',
        itembigclass: '食物',
        itemclass: '冻干',
        stock_amount: 10,
        price: 8800,
        production_date: 20260301,
        overdue_date: 20270901,
        remind_date: 20270801,
      },
    ],
  ],
  ['五包冻干99.5元', [{ itemname: '冻干', stock_amount: 5, price: 1990 }]],
  [
    '买了两袋豆腐猫砂49.8元，一箱罐头128元',
    [
      { itemname: '豆腐猫砂', itemclass: '猫砂', stock_amount: 2, price: 2490, overdue_date: -1 },
      { itemname: '罐头', itemclass: '罐头', stock_amount: 1, price: 12800 },
    ],
  ],
  ['鸡肉主食罐12罐，每罐9.9元，2027年8月到期', [{ stock_amount: 12, price: 990, overdue_date: 20270801 }]],
  [
    '买了两袋猫砂，98元，还有6个罐头，每个12元',
    [
      { itemname: '猫砂', stock_amount: 2, price: 4900 },
      { itemname: '罐头', stock_amount: 6, price: 1200 },
    ],
  ],
  [
    '买了3罐鸡肉罐头和1袋10公斤猫砂',
    [
      { itemname: '鸡肉罐头', stock_amount: 3 },
      { itemname: '猫砂', stock_amount: 1, gram_weight: 10000 },
    ],
  ],
  ['猫粮一袋589，2026年3月生产，保质期一年半', [{ price: 58900, overdue_date: 20270901 }]],
  ['罐头到货24罐，85克一罐，一箱168', [{ stock_amount: 24, gram_weight: 85, price: 700 }]],
  ['两箱牛肉罐头一箱三文鱼罐头，一箱24罐', [{ stock_amount: 48 }, { stock_amount: 24 }]],
  [
    '又买猫条了，鸡肉的20支三文鱼的30支，一共100',
    [
      { itemname: '鸡肉猫条', stock_amount: 20, price: 200 },
      { itemname: '三文鱼猫条', stock_amount: 30, price: 200 },
    ],
  ],
  ['十斤猫粮，一百三十块钱', [{ stock_amount: 1, price: 13000, gram_weight: 5000 }]],
  ['猫砂5袋 每袋22', [{ stock_amount: 5, price: 2200 }]],
  ['2箱猫砂，每箱4包，每箱99', [{ stock_amount: 8, price: 2475 }]],
  ['猫粮2kg一袋239元', [{ itemname: '猫粮', gram_weight: 2000, price: 23900 }]],
  // What makes a thing another one may stand beside it.
  ['隔壁王阿姨给布丁送了两个罐头 牛肉的', [{ itemname: '牛肉罐头', stock_amount: 2 }]],
  ['给布丁买了六个罐头 不含牛肉的', [{ itemname: '罐头', stock_amount: 6 }]],
  ['买了一支红狗的营养膏', [{ itemname: '红狗的营养膏' }]],
  ['一次性买了半年的驱虫药 六支海乐妙 400块', [{ itemname: '海乐妙驱虫药', stock_amount: 6, price: 6667 }]],
  [
    '主食罐 鸡肉味 170g*6罐 72元 鳕鱼味 170g*6罐 78元',
    [
      { itemname: '鸡肉主食罐', stock_amount: 6, price: 1200 },
      { itemname: '鳕鱼主食罐', stock_amount: 6, price: 1300 },
    ],
  ],
  [
    '猫条六支鸡肉味的 罐头四个牛肉的',
    [
      { itemname: '鸡肉猫条', stock_amount: 6 },
      { itemname: '牛肉罐头', stock_amount: 4 },
    ],
  ],
  [
    '主食罐一箱24个每个85g，鸡肉三文鱼各一半，一共花了216',
    [
      { itemname: '鸡肉主食罐', stock_amount: 12, price: 900 },
      { itemname: '三文鱼主食罐', stock_amount: 12, price: 900 },
    ],
  ],
  // How many came
  ['妈妈给了我三包冻干鸡肉的', [{ itemname: expect.stringContaining('鸡肉'), stock_amount: 3 }]],
  ['买了3包猫砂 又买了2包', [{ stock_amount: 5 }]],
  ['罐头箱子上写着24罐装 我买了半箱', [{ stock_amount: 12 }]],
  ['小鱼干一包，差不多一斤', [{ stock_amount: 1, gram_weight: 500 }]],
  ['圣诞礼盒里面四个罐头两根猫条一个小老鼠玩具', [{ stock_amount: 4 }, { stock_amount: 2 }, { stock_amount: 1 }]],
  ['金枪鱼罐头六个，鸡肉的也六个', [{ itemname: '金枪鱼罐头' }, { stock_amount: 6 }]],
  ['商家随箱送了三包湿巾', [{ itemname: '湿巾', stock_amount: 3 }]],
  ['爱肯拿草原盛宴一袋', [{ itemname: '爱肯拿草原盛宴', stock_amount: 1 }]],
  ['猫砂只剩一包了 又买了两包', [{ stock_amount: 2 }]],
  ['猫粮2公斤199 送了3小包', [{ stock_amount: 1, price: 19900 }]],
  ['羊奶粉买一罐送一罐，所以有两罐', [{ stock_amount: 2 }]],
  ['布丁的心脏药到了，30片，早晚各半片', [{ stock_amount: 30 }]],
  ['给三只猫各买了一个项圈', [{ itemname: '项圈', stock_amount: 3 }]],
  ['买了一整箱猫条，一箱十二盒，一盒四根', [{ stock_amount: 48 }]],
  [
    '买了俩碗一个水壶',
    [
      { itemname: '碗', stock_amount: 2 },
      { itemname: '水壶', stock_amount: 1 },
    ],
  ],
  [
    '猫砂猫粮各两包',
    [
      { itemname: '猫砂', stock_amount: 2 },
      { itemname: '猫粮', stock_amount: 2 },
    ],
  ],
  [
    '猫窝大号一个小号两个',
    [
      { itemname: '猫窝 大号', stock_amount: 1 },
      { itemname: '猫窝 小号', stock_amount: 2 },
    ],
  ],
  ['给布丁买了一包零食', [{ itemname: '零食', stock_amount: 1 }]],
  ['猫砂用完了又买了两包', [{ itemname: '猫砂', stock_amount: 2 }]],
  ['化毛膏用完了，新买的一支刚放进去', [{ itemname: '化毛膏', stock_amount: 1 }]],
  ['猫粮快见底了，今天补了一袋两公斤的', [{ itemname: '猫粮', stock_amount: 1, gram_weight: 2000 }]],
  ['年糕的消炎药开了两板，一板十片', [{ itemname: '消炎药', stock_amount: 20 }]],
  ['前天买的那支营养膏忘了跟你说，补一下', [{ itemname: '营养膏', stock_amount: 1 }]],
  ['放进去24罐金枪鱼的', [{ itemname: '金枪鱼', stock_amount: 24 }]],
  [
    '新猫砂盆到货！顺便补了两包除臭粉',
    [
      { itemname: '猫砂盆', stock_amount: 1 },
      { itemname: '除臭粉', stock_amount: 2 },
    ],
  ],
  ['洗耳液+1,120ml', [{ itemname: '洗耳液 120ml', stock_amount: 1 }]],
  ['营养膏一管，2027年3月过期，提前半个月喊我', [{ overdue_date: 20270301, remind_date: 20270214 }]],
  ['拿了一箱主食罐 24*80g 两百一', [{ stock_amount: 24, gram_weight: 80, price: 875 }]],
  ['猫粮两包一共5公斤', [{ stock_amount: 2, gram_weight: 2500, price: -1 }]],
  ['小鱼干三两', [{ gram_weight: 150, price: -1 }]],
  ['罐头生产日期20260815 保质期36个月 数量24', [{ stock_amount: 24, price: -1 }]],
  ['换季囤了两支驱跳蚤的滴剂', [{ itemname: '驱跳蚤的滴剂', stock_amount: 2 }]],
  ['猫粮x2，猫砂x4，罐头x24', [{ stock_amount: 2 }, { stock_amount: 4 }, { itemname: '罐头', stock_amount: 24 }]],
  ['打折买了12盒猫饭，保质期到明年，一盒9块', [{ stock_amount: 12, price: 900 }]],
  [
    '罐头，鸡肉24，牛肉12',
    [
      { itemname: '鸡肉罐头', stock_amount: 24 },
      { itemname: '牛肉罐头', stock_amount: 12 },
    ],
  ],
  ['发现柜子里还有一包没拆的兔肉冻干没记', [{ itemname: '兔肉冻干', stock_amount: 1 }]],
  ['再加两个罐头', [{ itemname: '罐头', stock_amount: 2 }]],
  [
    '罐头六个 三个85克三个170克',
    [
      { stock_amount: 3, gram_weight: 85 },
      { stock_amount: 3, gram_weight: 170 },
    ],
  ],
  ['布丁的猫粮一包 年糕的猫粮两包', [{ stock_amount: 1 }, { stock_amount: 2 }]],
  ['罐头猫条冻干各来了十个', [{ stock_amount: 10 }, { stock_amount: 10 }, { stock_amount: 10 }]],
  ['主食罐85g*24罐 2箱 300元', [{ stock_amount: 48, gram_weight: 85, price: 625 }]],
  ['清点了一下 项圈31 梳子12', [{ stock_amount: 31, price: -1 }, { stock_amount: 12 }]],
  ['妙鲜包24包，12包给布丁，12包给年糕', [{ stock_amount: 24 }]],
  ['一箱猫罐头24个，已经吃了一排6个', [{ stock_amount: 18 }]],
  ['猫条一盒20根，已经被它们吃掉3根了，剩下的收抽屉里', [{ stock_amount: 17 }]],
  ['益生菌买了两盒，一盒10包，吃了4包了', [{ stock_amount: 16 }]],
  ['耳螨药医生开了两支，一百三十六块，保存到2027年底', [{ stock_amount: 2, price: 6800 }]],
  ['不锈钢猫碗，仨', [{ stock_amount: 3 }]],
  ['豆腐砂×4,6L装,一袋19.9', [{ itemname: '豆腐砂 6L', stock_amount: 4, price: 1990 }]],
  ['宠物湿巾 八十抽的 四包', [{ itemname: '宠物湿巾', stock_amount: 4, price: -1 }]],
  ['一箱罐头二十四个，路上压瘪了俩，能用的22个', [{ itemname: '罐头', stock_amount: 22 }]],
  ['主食罐170g*6罐 一组 59', [{ stock_amount: 6, price: 983 }]],
  ['两盒猫条，一盒20支一盒30支', [{ itemname: '猫条', stock_amount: 50 }]],
  ['猫砂补了4包，现在一共6包', [{ itemname: '猫砂', stock_amount: 4 }]],
  ['猫条四种口味各五根', [{ itemname: '猫条', stock_amount: 20 }]],
  ['一箱湿粮包，五种口味，每种四包', [{ itemname: '湿粮包', stock_amount: 20 }]],
  ['猫条到货60条，先拿出来10条放客厅', [{ itemname: '猫条', stock_amount: 60 }]],
  ['猫粮猫砂罐头，各一份', [{ itemname: '猫粮' }, { itemname: '猫砂' }, { itemname: '罐头' }]],
  ['冻干 鸡肉 500g 99元', [{ itemname: '鸡肉冻干', gram_weight: 500, price: 9900 }]],
  ['10包鸡肉冻干，共880元，两袋猫砂', [{ price: 8800 }, { stock_amount: 2, price: -1 }]],
  ['猫砂 2 袋 / 罐头 12 罐', [{ stock_amount: 2 }, { itemname: '罐头', stock_amount: 12, price: -1 }]],
  ['猫砂6L×4', [{ itemname: '猫砂 6L', stock_amount: 4 }]],
  ['刚拆了一包冻干鹌鹑肉，还剩两包没开', [{ itemname: '冻干鹌鹑肉', stock_amount: 2 }]],
  [
    '牛肉罐头12罐，鸭肉罐头12罐 一共240',
    [
      { itemname: '牛肉罐头', stock_amount: 12 },
      { itemname: '鸭肉罐头', stock_amount: 12 },
    ],
  ],
  ['猫砂到了四袋，一共100', [{ stock_amount: 4, price: 2500 }]],
  ['买了5斤生骨肉分成十盒', [{ stock_amount: 10, gram_weight: 250 }]],
  ['猫抓板三个，其中一个送人了', [{ stock_amount: 2 }]],
  ['猫条20根，分给隔壁猫5根', [{ stock_amount: 15 }]],
  ['碘伏棉签纱布各一包', [{ itemname: '碘伏' }, { itemname: '棉签' }, { itemname: '纱布' }]],
  // What it's called
  [
    '金枪鱼罐头6个鸡肉罐头8个三文鱼的4个都是170克',
    [
      { itemname: '金枪鱼罐头', stock_amount: 6, gram_weight: 170 },
      { itemname: '鸡肉罐头', stock_amount: 8, gram_weight: 170 },
      { itemname: expect.stringContaining('三文鱼'), stock_amount: 4, gram_weight: 170 },
    ],
  ],
  ['自动饮水机的滤芯一盒8片', [{ itemname: '自动饮水机的滤芯', stock_amount: 8 }]],
  ['麦富迪弗列加特猫粮 十公斤', [{ itemname: '麦富迪弗列加特猫粮', gram_weight: 10000 }]],
  ['买了两袋盒马猫粮', [{ itemname: '盒马猫粮', stock_amount: 2 }]],
  ['皇家k36幼猫粮2kg装买了四包', [{ itemname: '皇家k36幼猫粮', stock_amount: 4, gram_weight: 2000 }]],
  // What one of them cost
  [
    '冻干兔肉一罐九十八，鸡肉一罐六十八',
    [
      { itemname: expect.stringContaining('兔肉'), price: 9800 },
      { itemname: expect.stringContaining('鸡肉'), price: 6800 },
    ],
  ],
  ['宠物医院拿的驱虫药两粒 一粒六十', [{ stock_amount: 2, price: 6000 }]],
  ['三块的猫条买了十根', [{ stock_amount: 10, price: 300 }]],
  ['罐头打折 原价15现在9块 买了20罐', [{ stock_amount: 20, price: 900 }]],
  ['皇家室内成猫粮 4公斤 299 买两袋送一袋', [{ stock_amount: 3 }]],
  ['猫粮 F32 买了2公斤', [{ price: -1, gram_weight: 2000 }]],
  ['猫粮一袋 到期 270315', [{ price: -1, overdue_date: 20270315 }]],
])('%s', async (sentence, expected) => {
  expect((await manage(sentence)).insert).toMatchObject(expected)
})

test.each([
  ['昨天朋友来玩带了几根猫条', '昨天朋友来玩带了几根猫条'],
  ['两包猫粮 三包猫砂 一共200', '一共200'],
])('%s: what nobody can know is to be looked over', async (user_input_text, piece) => {
  const { resp_text } = await host.post('/voveruzore_cat/parse_text2storagema', { user_input_text, class_tags }, userid)
  expect(resp_text).toContain(`看看对不对：“${piece}”。`)
})

test.each([
  ['鸡肉味的猫条还剩多少支', ''],
  ['猫条还有多少', ''],
  ['罐头够三只吃到下礼拜不', '鸡肉主食罐：照最近的用量大约够51天\n金枪鱼主食罐：照最近的用量大约够37天'],
  ['主食罐还够吃几天', '鸡肉主食罐：照最近的用量大约够51天\n金枪鱼主食罐：照最近的用量大约够37天'],
])('%s: only what the things themselves don’t show is said besides', async (user_input_text, said) => {
  const { resp_text } = await host.post('/voveruzore_cat/parse_text2storagema', { user_input_text, class_tags }, userid)
  expect(resp_text).toBe(said)
})

test('what stands there already isn’t put in twice', async () => {
  expect((await manage('清点了一下 罐头31 餐包12')).search).toHaveLength(3)
  expect((await manage('罐头不多了，也就五六个吧')).search).toHaveLength(2)
  expect((await manage('清点了一下 罐头31 项圈3')).insert).toMatchObject([{ itemname: '项圈', stock_amount: 3 }])
  expect((await manage('旧的猫粮还有小半袋，新的今天刚到，2kg')).insert).toHaveLength(1)
})

test('what was found is put in, and what was there before isn’t', async () => {
  const put = async (sentence: string) =>
    (await manage(sentence)).insert?.map(({ itemname, stock_amount }) => `${itemname} ${stock_amount}`)
  expect(await put('翻出来三盒驱虫药，登记上')).toEqual(['驱虫药 3'])
  expect(await put('刚才发现抽屉里还有三盒益生菌，给我登记上')).toEqual(['益生菌 3'])
  expect(await put('我刚把新买的三包冻干放进零食柜')).toEqual(['冻干 3'])
  expect(await put('把3包猫砂加进库存')).toEqual(['猫砂 3'])
  expect(await put('家里猫砂只剩半包，又叫了4包')).toEqual(['猫砂 4'])
  expect(await put('冻干5包，鸡胸肉10块')).toEqual(['冻干 5', '鸡胸肉 10'])
  expect(await put('羊奶粉又买了两罐，现在一共五罐')).toEqual(['羊奶粉 2'])
  expect(await put('猫砂又囤了4包，加上原来的2包一共6包')).toEqual(['猫砂 4'])
})

test('asked about the stock, it looks there', async () => {
  const { item_datas } = await host.post('/item_inv_pro/get_all_item_inv', {}, userid)
  const found = async (sentence: string) =>
    (await manage(sentence)).search?.map(id => item_datas.find(item => item.item_id === id)?.itemname)
  expect(await found('罐头和餐包还够吃吗？')).toEqual(['鸭肉餐包', '鸡肉主食罐', '金枪鱼主食罐'])
  expect(await found('查猫砂')).toEqual(['豆腐猫砂'])
  expect(await found('帮我找找猫条')).toHaveLength(1)
  expect(await found('什么快过期了')).toContain('洗耳液')
  expect(await found('主食罐和餐包分别剩多少')).toEqual(['鸭肉餐包', '鸡肉主食罐', '金枪鱼主食罐'])
  expect(await found('有没有眼药水')).toEqual(['妥布霉素滴眼液'])
  expect(await found('猫砂快没了吧')).toEqual(['豆腐猫砂'])
  expect(await found('感冒药过期了没')).toEqual([])
  expect(await found('大宠爱还有没有啊，哪天过期来着')).toEqual([])
  expect(await found('上次买的营养膏啥时候到期，字太小我看不清')).toEqual([])
  expect(await found('猫吃的那个条条还有没有啦')).toEqual(['三文鱼猫条'])
  expect(await found('猫爬架还有多少')).toEqual([])
  expect(await found('鸡肉味的猫条还剩多少支')).toEqual(['三文鱼猫条'])
  expect(await manage('布丁能吃牛肉粒吗')).toMatchObject({ none: { response: expect.stringContaining('聊天') } })
  expect(await found('除了鸡肉味的罐头还有别的味儿吗')).toEqual(['金枪鱼主食罐'])
  expect(await manage('猫条重新点了下，19根')).toMatchObject({ none: { response: expect.stringContaining('点开') } })
  expect(await manage('上次你说罐头6个，其实是8个')).toMatchObject({ none: {} })
  expect(await manage('罐头只剩五个')).toMatchObject({ none: { response: expect.stringContaining('只会入库') } })
  expect(await manage('帮我把猫砂改成5包')).toMatchObject({ none: { response: expect.stringContaining('只会入库') } })
  expect(await manage('三文鱼味的那几罐年糕不吃，送同事了，四罐')).toMatchObject({
    none: { response: expect.stringContaining('只会入库') },
  })
  expect(await manage('翻出来三罐主食罐，11月就到期了，扔了')).toMatchObject({
    none: { response: expect.stringContaining('只会入库') },
  })
  expect(await manage('湿巾、尿垫、垃圾袋都没了')).toMatchObject({
    none: { response: expect.stringContaining('只会入库') },
  })
  expect(await manage('猫砂盆滤网换新的了，还剩三个备用')).toMatchObject({
    none: { response: expect.stringContaining('只会入库') },
  })
  expect(await manage('用掉了一袋猫砂')).toMatchObject({ none: { response: expect.stringContaining('只会入库') } })
  expect(await manage('冻干又拆了一桶，柜子里现在剩两桶')).toMatchObject({
    none: { response: expect.stringContaining('只会入库') },
  })
  expect(await found('小黑吃的那个药还有几天的量')).not.toContain('室内猫粮')
  expect(await found('除了阳台那两包，还有别的猫砂吗')).toEqual(['豆腐猫砂'])
  expect(await found('除了猫砂家里还有什么')).not.toContain('豆腐猫砂')
  expect(await manage('你好')).toMatchObject({ none: {} })
})
