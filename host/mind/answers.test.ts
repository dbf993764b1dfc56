/*
 * Asks a running host questions in Chinese and checks the answers against patterns. beforeAll
 * starts one host with a fixed clock in a folder of its own and signs up one user; the cases share
 * both, and ask posts a question as that user and returns the text of the answer. Dates, sums and
 * intervals in the table hang on that clock and on the household the host begins with.
 */
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { testHost, type TestHost } from '../testing'

// The small household with which a host begins: 布丁 and 年糕, three months of their diary, a cupboard, an account book.
let host: TestHost
let folder: string
let userid: string
beforeAll(async () => {
  // mkdtemp adds random characters to the prefix, so runs at the same time don't share a folder.
  folder = await mkdtemp(join(tmpdir(), 'tabiro-'))
  // The time is fixed because the answers count from it: with 31 December as today, a shot on 1
  // December is 30天前.
  host = await testHost({ folder, now: '2026-12-31T21:45:00+08:00' })
  userid = host.signUp()
})
afterAll(async () => {
  // Closing comes first, so the folder is removed only after the host has shut down.
  await host.close()
  await rm(folder, { recursive: true })
})

async function ask(content: string) {
  // The host's clock counts milliseconds, while the timestamp is sent in seconds.
  const question = { timestamp: host.now / 1000, now_message: { role: 'your' as const, content } }
  return (await host.post('/voveruzore_cat/voveruzore_cat_free_qa', question, userid)).resp_content
}

// The question also names its case through %s. In the patterns [^]* crosses line breaks, which a
// dot doesn't, and one without ^ may match anywhere in the answer.
test.each([
  // From the diary
  ['布丁今天吃了什么', /^布丁今天吃了\d次，一共\d+g：[^]*室内猫粮 25g/],
  ['年糕昨天喝了多少水', /^年糕昨天喝了\d次，一共\d+ml/],
  ['布丁这周吃得怎么样', /平均每天\d+g/],
  ['布丁和年糕今天玩了什么', /布丁今天[^]*年糕今天/],
  ['布丁上次打疫苗是什么时候', /狂犬病疫苗是12月1日（30天前）/],
  ['年糕多久没驱虫了', /外驱是12月27日（4天前）/],
  ['布丁多久没洗澡了', /^布丁上次洗澡是12月11日（20天前）/],
  ['上次换猫砂是哪天', /布丁上次换猫砂是/],
  ['布丁三个月的体重变化', /\*\*4.3kg\*\*，比10月7日的4.1kg重了0.2kg/],
  ['年糕看过几次医生', /看医生1次：[^]*肠胃炎/],
  ['布丁吃过什么药', /妥布霉素滴眼液：12月15日到12月20日，12次/],
  ['年糕今天拉了几次', /上厕所1次/],
  ['布丁最近怎么样', /记录里没有异常/],
  ['布丁几岁了', /^布丁2岁2个月了/],
  ['布丁对什么过敏', /^布丁对牛肉过敏/],
  // From cupboard and account book
  ['家里还有猫粮吗', /室内猫粮：1件，1件在用/],
  ['罐头还够吃几天', /鸡肉主食罐：18件，照最近的用量大约够\d+天/],
  ['什么快过期了', /洗耳液：已经过期/],
  ['该买什么了', /牛肉粒：已经用完/],
  ['这个月花了多少钱', /一共花了\*\*1778.40元\*\*[^]*\| 医疗 \| 704.50元 \|/],
  ['上个月在医疗上花了多少', /在医疗上一共花了\*\*307.00元\*\*/],
  // What a cat may have
  ['巧克力对猫有害吗', /^\*\*不能给，巧克力对猫有毒/],
  ['布丁偷吃了巧克力', /^\*\*现在就联系医院/],
  ['年糕能吃牛肉吗', /^可以/],
  ['布丁能吃牛肉吗', /^别给。布丁的档案里写着对牛肉过敏/],
  ['布丁能吃蓝莓吗', /^可以尝一点/],
  ['猫可以喝牛奶吗', /^最好别给/],
  ['家里有百合花可以吗', /对猫有毒/],
  ['猫发烧了可以吃布洛芬吗', /^\*\*不能给，一片也不行/],
  ['猫能吃仙人掌吗', /仙人掌，我不确定/],
  // What can't wait
  ['公猫一直蹲砂盆尿不出来', /^\*\*现在就去医院/],
  ['年糕张嘴喘气', /^\*\*现在就去医院/],
  ['它吞了一根线', /不要拉/],
  ['被猫抓伤了要打疫苗吗', /肥皂水/],
  // Worries, with what the diary adds
  ['呕吐什么时候要去医院', /一天吐三次以上/],
  ['猫咪不爱吃饭怎么办', /年糕这三天平均每天吃\d+g/],
  ['年糕拉肚子了', /年糕11月20日为这个看过医生[^]*\*\*出现这些就去医院\*\*/],
  ['布丁流眼泪打喷嚏，吃饭倒是正常', /布丁12月14日为这个看过医生：[^]*轻微结膜炎/],
  ['猫耳朵有黑色耳屎', /耳螨/],
  ['打完疫苗没精神正常吗', /一两天/],
  ['猫黑下巴', /陶瓷/],
  // Everyday care
  ['小猫多久洗一次澡', /没打完疫苗的小猫/],
  ['新猫粮闻一闻就走，怎么办？', /^\*\*一周慢慢换\*\*\n\n\| 天数/],
  ['年糕一天喂多少', /3.6kg，还在长身体，一天大约要370千卡/],
  ['布丁一天该喝多少水', /大约需要220ml/],
  ['布丁该打疫苗了吗', /每年[^]*猫三联是11月3日/],
  ['多久驱一次虫', /外驱每月一次/],
  ['年糕几个月做绝育', /年糕现在3.6kg/],
  ['指甲多久剪一次', /两三周/],
  ['乱尿在床上', /先排除生病/],
  ['半夜一直叫', /睡前玩/],
  ['我要出差三天怎么办', /上门/],
  ['怀孕了还能养猫吗', /可以继续养/],
  // Honest about the rest
  ['今天天气怎么样', /^这个我还不懂/],
  ['谢谢', /^不客气/],
])('%s', async (question, expected) => {
  expect(await ask(question)).toMatch(expected)
})
