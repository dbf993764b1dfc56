import { afterAll, beforeAll, expect, test } from 'vitest'
import type { Path } from '../../../../api'
import type { ParsedRecord } from './parsed'
import { saveRecord } from '../../../diary/records'
import { testHousehold, type TestHost } from '../../../testing'

let host: TestHost
let userid: string
beforeAll(async () => {
  host = await testHousehold()
  userid = host.signUp()
})
afterAll(() => host.close())

const clock = (seconds: string) => new Date(Number(seconds) * 1000 + 8 * 3_600_000).toISOString().slice(5, 16)

/** A record in one line: whose it is, what it says and when it was. */
function line({ petid, input_type, ...fields }: ParsedRecord) {
  const { record_ts, dateymd, ...content } = fields as Record<string, unknown>
  const said = JSON.stringify(Object.values(content))
    .replaceAll(/[[\]{}"]|-1/g, '')
    .replaceAll(/[,:]+/g, ' ')
  const when = record_ts ? clock(record_ts as string) : String(dateymd).slice(4)
  return `${['', '布丁', '年糕'][petid]} ${input_type} ${when} ${said.trim()}`
}
async function parse(user_input_text: string) {
  // Nobody asks so much in a day.
  host.db.run('DELETE FROM asked')
  const answer = await host.post('/voveruzore_cat/parse_text2input', { user_input_text }, userid)
  return { resp_text: answer.resp_text, records: answer.edit_msg_list as ParsedRecord[] }
}

test.each([
  // What the app itself proposes
  [
    '布丁今天吃了鸡肉冻干，刷了次牙，还玩了会逗猫棒。',
    '布丁 eat 12-31T21:45 零食 冻干 鸡肉 适中 鸡胸肉冻干 g',
    '布丁 cleaningcare 1231 刷牙',
    '布丁 playplay 12-31T21:45 逗猫玩具 逗猫棒',
  ],
  [
    '早上给布丁吃了5g鸡肉冻干，刷了次牙；年糕喝了60ml水',
    '布丁 eat 12-31T08:00 零食 冻干 鸡肉 适中 鸡胸肉冻干 5 g',
    '布丁 cleaningcare 1231 刷牙',
    '年糕 drink 12-31T08:00 水 适中 60 ml',
  ],
  // By voice, without a comma
  [
    '布丁今天吃了五十克猫粮喝了水年糕洗了澡',
    '布丁 eat 12-31T21:45 主食 猫粮 适中 室内猫粮 50 g',
    '布丁 drink 12-31T21:45 水 适中',
    '年糕 cleaningcare 1231 洗澡',
  ],
  ['布丁早上吃了20克粮年糕一口没动', '布丁 eat 12-31T08:00 主食 猫粮 适中 20 g'],
  ['布丁昨天的药没吃今天吃了两片', '布丁 medication 12-31T21:45 其他 药 2 片'],
  [
    '昨天下午五点给年糕喂了罐头晚上九点给布丁喂的',
    '年糕 eat 12-30T17:00 主食 罐头 适中 g',
    '布丁 eat 12-30T21:00 主食 罐头 适中 g',
  ],
  ['布丁年糕去医院布丁拔牙年糕抽血', '年糕 treatment 12-31T21:45 抽血', '布丁 treatment 12-31T21:45 拔牙'],
  [
    '布丁吃了30克剩下的全让年糕包圆了',
    '布丁 eat 12-31T21:45 主食 猫粮 适中 30 g',
    '年糕 eat 12-31T21:45 主食 猫粮 适中 g 剩下的',
  ],
  ['布丁喝了30毫升，年糕喝了40毫升', '布丁 drink 12-31T21:45 水 适中 30 ml', '年糕 drink 12-31T21:45 水 适中 40 ml'],
  [
    '布丁早上吃了30克，中午吃了40克，晚上吃了50克',
    '布丁 eat 12-31T08:00 主食 猫粮 适中 30 g',
    '布丁 eat 12-31T12:00 主食 猫粮 适中 40 g',
    '布丁 eat 12-31T20:00 主食 猫粮 适中 50 g',
  ],
  ['布丁20克，年糕30克', '布丁 eat 12-31T21:45 主食 猫粮 适中 20 g', '年糕 eat 12-31T21:45 主食 猫粮 适中 30 g'],
  ['布丁和年糕分别是4.2和5.3公斤', '布丁 weight 12-31T21:45 4.2', '年糕 weight 12-31T21:45 5.3'],
  // What was left over, and who had little
  ['布丁早饭放了28g，剩6g没吃', '布丁 eat 12-31T08:00 主食 猫粮 适中 22 g'],
  ['布丁吃了50克，袋子里还剩200克', '布丁 eat 12-31T21:45 主食 猫粮 适中 50 g 袋子里还剩200克'],
  [
    '两只各放了50克，年糕剩了20克',
    '布丁 eat 12-31T21:45 主食 猫粮 适中 50 g',
    '年糕 eat 12-31T21:45 主食 猫粮 适中 30 g',
  ],
  ['舀了两勺猫粮给布丁，一勺大概十五克', '布丁 eat 12-31T21:45 主食 猫粮 适中 室内猫粮 30 g'],
  ['晚饭年糕没怎么动', '年糕 eat 12-31T19:00 主食 猫粮 少量 g'],
  ['除了年糕都吃完了', '年糕 eat 12-31T21:45 主食 猫粮 少量 g 没吃完', '布丁 eat 12-31T21:45 主食 猫粮 适中 g 吃完'],
  ['年糕今天就舔了舔汤，肉都剩着', '年糕 eat 12-31T21:45 主食 猫粮 少量 g 舔了舔汤，肉都剩着'],
  [
    '中午我妈过来喂的，她说布丁吃了一整罐，年糕就舔了两口',
    '布丁 eat 12-31T12:00 主食 罐头 大量 1 份',
    '年糕 eat 12-31T12:00 主食 罐头 少量 g 两口',
  ],
  ['晚上喂了猫粮50g，年糕只吃了15g', '年糕 eat 12-31T20:00 主食 猫粮 适中 室内猫粮 15 g'],
  ['布丁今天三餐定量，一餐18克', '布丁 eat 12-31T21:45 主食 猫粮 适中 54 g 三顿，每顿18克'],
  [
    '布丁今天喂食器吃了4次，每次8克，另外晚上加了半个罐头',
    '布丁 eat 12-31T20:00 主食 猫粮 适中 32 g 4次，每次8克',
    '布丁 eat 12-31T20:00 主食 罐头 少量 0.5 份',
  ],
  ['晚饭年糕剩了一半没吃', '年糕 eat 12-31T19:00 主食 猫粮 少量 g 剩了一半没吃'],
  ['年糕粮一口没动，就舔了几口罐头', '年糕 eat 12-31T21:45 主食 罐头 少量 g 几口，粮一口没动'],
  ['给布丁煮的南瓜她不吃，倒是年糕吃了两口', '年糕 eat 12-31T21:45 主食 自制猫饭 南瓜 少量 南瓜 g 两口'],
  ['年糕今天没怎么吃，早饭剩了一大半', '年糕 eat 12-31T08:00 主食 猫粮 少量 g 剩了一大半'],
  ['布丁今天的份例60克还差10克没吃', '布丁 eat 12-31T21:45 主食 猫粮 适中 50 g'],
  [
    '晚上这顿布丁40g，年糕35g，都吃完了',
    '布丁 eat 12-31T20:00 主食 猫粮 适中 40 g 都吃完',
    '年糕 eat 12-31T20:00 主食 猫粮 适中 35 g 都吃完',
  ],
  [
    '煮了虾给它们加餐，布丁三只年糕两只',
    '布丁 eat 12-31T21:45 主食 自制猫饭 虾肉 适中 虾 3 份',
    '年糕 eat 12-31T21:45 主食 自制猫饭 虾肉 适中 虾 2 份',
  ],
  ['猫都喂了', '布丁 eat 12-31T21:45 主食 猫粮 适中 g', '年糕 eat 12-31T21:45 主食 猫粮 适中 g'],
  ['年糕今天三顿都按时吃了，每顿25', '年糕 eat 12-31T21:45 主食 猫粮 适中 75 g 三顿，每顿25克'],
  // What it was is told once, and who had how much apart
  [
    '晚饭换成生骨肉了，布丁吃了80克，年糕吃了120克',
    '布丁 eat 12-31T19:00 主食 生骨肉 适中 80 g',
    '年糕 eat 12-31T19:00 主食 生骨肉 适中 120 g',
  ],
  ['换粮第三天，年糕吃了30克', '年糕 eat 12-31T21:45 主食 猫粮 适中 30 g 第三天'],
  // Whose it was had none of it
  ['年糕把布丁的晚饭全包了', '年糕 eat 12-31T19:00 主食 猫粮 适中 g 全包'],
  [
    '布丁中午半包湿粮，下午又去蹭了年糕碗里的',
    '布丁 eat 12-31T12:00 主食 罐头 少量 湿粮 0.5 份',
    '布丁 eat 12-31T15:00 主食 猫粮 适中 g',
  ],
  ['布丁早上剩的10克粮被年糕收拾了', '年糕 eat 12-31T21:45 主食 猫粮 适中 10 g'],
  ['布丁不吃新罐头，年糕替她吃了', '年糕 eat 12-31T21:45 主食 罐头 适中 g'],
  ['虾仁一只猫两个，布丁把她那份给了年糕', '年糕 eat 12-31T21:45 主食 自制猫饭 虾肉 适中 虾仁 4 份'],
  [
    '中午已经给年糕喂过罐头了，我不知道又喂了一罐',
    '年糕 eat 12-31T12:00 主食 罐头 适中 g',
    '年糕 eat 12-31T21:45 主食 罐头 适中 1 份',
  ],
  ['布丁吃了一个蛋黄，年糕没有，她早上吃过了', '布丁 eat 12-31T21:45 主食 自制猫饭 蛋黄 适中 蛋黄 1 份'],
  ['年糕今天的饭都让布丁吃了', '布丁 eat 12-31T21:45 主食 猫粮 适中 g'],
  ['布丁吃了40克，年糕吃的是罐头', '布丁 eat 12-31T21:45 主食 猫粮 适中 40 g', '年糕 eat 12-31T21:45 主食 罐头 适中 g'],
  [
    '我出差周三走的，我妈说这几天年糕每天吃20克',
    '年糕 eat 12-30T12:00 主食 猫粮 适中 20 g',
    '年糕 eat 12-31T21:45 主食 猫粮 适中 20 g',
  ],
  // Refused or spat out, and taken in the end or not
  ['给布丁的药藏肉丸子里，她把肉吃了药给我留下了'],
  ['布丁死活不吃药，最后磨成粉灌进去了', '布丁 medication 12-31T21:45 其他 药 磨成粉'],
  [
    '奶奶把药片拌在肉泥里，年糕把肉泥舔光了，药还在碗底',
    '年糕 eat 12-31T21:45 主食 自制猫饭 适中 肉泥 g 舔光，药还在碗底',
  ],
  ['布丁的药医生说可以停了，今天就没喂'],
  ['年糕早饭没碰，中午补了20克', '年糕 eat 12-31T12:00 主食 猫粮 适中 20 g 早饭没碰'],
  ['今天降温，布丁连零食都懒得过来拿'],
  // What is no food
  ['摄像头里看到喂食器中午出了30克，全进了年糕肚子', '年糕 eat 12-31T12:00 主食 猫粮 适中 30 g'],
  ['量了下布丁的腰围，38厘米'],
  ['今天洗被子，布丁非要睡湿的上面'],
  ['点了份白切鸡被年糕顺走一小块', '年糕 eat 12-31T21:45 零食 其他 鸡肉 少量 白切鸡 1 份 一小块'],
  // What was measured at home
  ['量了体温，年糕三十八度六', '年糕 treatment 12-31T21:45 其他检查 体温 正常 体温38.6'],
  // By the way, and in faces
  ['早上七点发现被子湿了，年糕干的', '年糕 pupuniao 12-31T07:00 正常 被子湿了'],
  ['布丁今天吃喝都跟平常一样', '布丁 eat 12-31T21:45 主食 猫粮 适中 g', '布丁 drink 12-31T21:45 水 适中'],
  ['年糕💩💩', '年糕 pupuniao 12-31T21:45 正常 2次'],
  ['牵绳带布丁下楼转了一圈', '布丁 playplay 12-31T21:45 外出 牵绳散步'],
  ['陪布丁玩了二十分钟捉迷藏', '布丁 playplay 12-31T21:45 亲子互动 捉迷藏'],
  // Told again, or of another
  [
    '布丁今天罐头和猫粮都吃了，罐头半罐，粮30克',
    '布丁 eat 12-31T21:45 主食 罐头 少量 0.5 份',
    '布丁 eat 12-31T21:45 主食 猫粮 适中 30 g',
  ],
  ['给布丁喂了年糕的药', '布丁 medication 12-31T21:45 其他 药'],
  ['年糕瘦了半斤现在五公斤', '年糕 weight 12-31T21:45 5'],
  ['昨天体内驱虫今天体外驱虫，布丁的', '布丁 insectrepellent 1230 内驱', '布丁 insectrepellent 1231 外驱'],
  // Food and drink
  ['布丁早上吃了50克猫粮', '布丁 eat 12-31T08:00 主食 猫粮 适中 室内猫粮 50 g'],
  ['布丁中午吃了一个鸡肉罐头，吃得很香', '布丁 eat 12-31T12:00 主食 罐头 鸡肉 适中 鸡肉主食罐 1 份 吃得很香'],
  ['喂了年糕两根猫条', '年糕 eat 12-31T21:45 零食 猫条 适中 三文鱼猫条 2 份'],
  [
    '布丁吃了50克猫粮喝了80毫升水',
    '布丁 eat 12-31T21:45 主食 猫粮 适中 室内猫粮 50 g',
    '布丁 drink 12-31T21:45 水 适中 80 ml',
  ],
  [
    '布丁早上8点吃了猫粮30g，晚上7点吃了罐头',
    '布丁 eat 12-31T08:00 主食 猫粮 适中 室内猫粮 30 g',
    '布丁 eat 12-31T19:00 主食 罐头 适中 g',
  ],
  [
    '布丁喝了100毫升水和30ml羊奶',
    '布丁 drink 12-31T21:45 水 适中 100 ml',
    '布丁 drink 12-31T21:45 羊奶 适中 无乳糖羊奶 30 ml',
  ],
  ['布丁和年糕分别喝了50ml水', '布丁 drink 12-31T21:45 水 适中 50 ml', '年糕 drink 12-31T21:45 水 适中 50 ml'],
  ['两小时前布丁喝了点水', '布丁 drink 12-31T19:45 水 少量'],
  // What helps and heals
  [
    '布丁吃了益生菌和化毛膏',
    '布丁 health 12-31T21:45 肠胃保健 益生菌 益生菌冻干粉',
    '布丁 health 12-31T21:45 毛球控制 化毛膏 鸡肉味化毛膏',
  ],
  ['给布丁喂了鱼油一粒', '布丁 health 12-31T21:45 皮毛护理 鱼油 深海鱼油 1 粒'],
  ['布丁滴了妥布霉素滴眼液，每次一滴', '布丁 medication 12-31T21:45 眼耳用药 妥布霉素滴眼液 妥布霉素滴眼液 1 滴'],
  ['年糕吃了一包蒙脱石散', '年糕 medication 12-31T21:45 肠胃药 蒙脱石散 蒙脱石散 1 包'],
  ['年糕吃了消炎药', '年糕 medication 12-31T21:45 消炎止痛药 消炎药'],
  [
    '上周三带布丁去小区宠物诊所看病，医生说是轻微结膜炎，开了眼药水，滴一周',
    '布丁 treatment 12-23T12:00 小区宠物诊所 轻微结膜炎 开了眼药水，滴一周',
  ],
  ['年糕昨天体检，白细胞偏高', '年糕 treatment 12-30T12:00 血常规检查 白细胞（WBC） 高于正常值 体检'],
  ['医生说年糕有点牙结石，暂时不用洗', '年糕 treatment 12-31T21:45 有点牙结石 暂时不用洗'],
  ['昨天带布丁去了趟医院，就拍了个片子', '布丁 treatment 12-30T12:00 拍了个片子'],
  [
    '带他俩去年检，布丁没问题，年糕有牙结石',
    '布丁 treatment 12-31T21:45 年检，没问题',
    '年糕 treatment 12-31T21:45 年检，有牙结石',
  ],
  // Litter box and weight
  ['年糕拉肚子了', '年糕 pupuniao 12-31T21:45 水样腹泻'],
  ['年糕昨晚10点拉了软便，有点血', '年糕 pupuniao 12-30T22:00 偏软 有点血'],
  ['布丁今天大便正常，小便偏多', '布丁 pupuniao 12-31T21:45 偏多 正常'],
  ['年糕三天没拉了', '年糕 pupuniao 12-31T21:45 没有便 三天'],
  ['布丁体重4.3kg', '布丁 weight 12-31T21:45 4.3'],
  ['年糕称了下，7斤2两', '年糕 weight 12-31T21:45 3.6'],
  ['布丁月初4.1现在4.3', '布丁 weight 12-01T12:00 4.1', '布丁 weight 12-31T21:45 4.3'],
  ['年糕血糖早14.2晚11.6'],
  ['布丁今天尿了三回都不多', '布丁 pupuniao 12-31T21:45 偏少 三回不多'],
  ['半个月前给布丁吃过驱虫药，今天补记', '布丁 insectrepellent 1216 内驱'],
  ['上周五年糕拔了两颗牙', '年糕 treatment 12-25T12:00 拔了两颗牙'],
  ['下午布丁39.5，刚才再量已经退到38.9了'],
  ['年糕从周二起就一直软便，今天总算成条了', '年糕 pupuniao 12-31T21:45 正常 成条，从周二开始'],
  ['昨天忘铲屎了今天补上', '年糕 cleaningdisinf 1231 洗猫砂盆 铲屎'],
  // Play
  ['年糕跑酷跑了一下午', '年糕 playplay 12-31T15:00 运动 跑酷'],
  ['布丁满屋子撵着球跑', '布丁 playplay 12-31T21:45 自娱自乐 追球'],
  // Each thing, each cat and each hour by itself, however it is strung together
  [
    '早上吃了两勺猫粮一根猫条晚上吃了罐头',
    '年糕 eat 12-31T08:00 主食 猫粮 适中 室内猫粮 2 份 两勺',
    '年糕 eat 12-31T08:00 零食 猫条 适中 三文鱼猫条 1 份',
    '年糕 eat 12-31T20:00 主食 罐头 适中 g',
  ],
  [
    '喂了布丁20克猫粮年糕30克',
    '布丁 eat 12-31T21:45 主食 猫粮 适中 室内猫粮 20 g',
    '年糕 eat 12-31T21:45 主食 猫粮 适中 室内猫粮 30 g',
  ],
  // What came once more, or was made up for
  [
    '七点半布丁吃了一包湿粮，中午又吃了半包',
    '布丁 eat 12-31T07:30 主食 罐头 适中 湿粮 1 份',
    '布丁 eat 12-31T12:00 主食 罐头 少量 湿粮 0.5 份',
  ],
  ['冻干一人五颗，结果年糕把布丁那份抢了', '年糕 eat 12-31T21:45 零食 冻干 适中 鸡胸肉冻干 10 份 10颗，布丁那份抢'],
  ['布丁的消炎药早晚各半片，早上那顿喂了，晚上的还没喂', '布丁 medication 12-31T08:00 消炎止痛药 消炎药 0.5 片'],
  ['年糕早上的药没吃，晚上七点才补上', '年糕 medication 12-31T19:00 其他 药'],
  ['07:10 布丁40克，年糕50克', '布丁 eat 12-31T07:10 主食 猫粮 适中 40 g', '年糕 eat 12-31T07:10 主食 猫粮 适中 50 g'],
  // The same for another, counted anew, and scooped more than once
  ['给布丁梳了毛剪了指甲年糕也是', '布丁 cleaningcare 1231 梳毛 剪指甲', '年糕 cleaningcare 1231 梳毛 剪指甲'],
  ['布丁拉了两次哦不三次都是软便', '布丁 pupuniao 12-31T21:45 偏软 三次'],
  ['早上铲了两坨中午又铲了三坨', '年糕 cleaningdisinf 1231 洗猫砂盆 铲屎，两坨，三坨'],
  [
    '布丁早上没怎么吃晚上吃了40克年糕不吃',
    '布丁 eat 12-31T08:00 主食 猫粮 少量 g',
    '布丁 eat 12-31T20:00 主食 猫粮 适中 40 g',
  ],
  ['用湿巾给年糕擦了擦背'],
  // A whole evening in one breath
  [
    '今晚布丁吃了40克粮喝了点水拉了一次尿了两次年糕一直睡',
    '布丁 eat 12-31T20:00 主食 猫粮 适中 40 g',
    '布丁 drink 12-31T20:00 水 少量',
    '布丁 pupuniao 12-31T20:00 正常 正常 便一次，尿两次',
  ],
  // A day that is told of one thing only
  ['年糕洗了澡，指甲昨天剪的', '年糕 cleaningcare 1231 洗澡', '年糕 cleaningcare 1230 剪指甲'],
  ['布丁昨天软便今天正常', '布丁 pupuniao 12-30T12:00 偏软', '布丁 pupuniao 12-31T21:45 正常'],
  ['铲屎 两坨都是布丁的', '布丁 cleaningdisinf 1231 洗猫砂盆 铲屎', '布丁 pupuniao 12-31T21:45 正常 两坨'],
  // In one breath, and what wasn't done
  [
    '7:00 布丁主食罐40g，12:30 冻干5颗，18:00 干粮20g',
    '布丁 eat 12-31T07:00 主食 罐头 适中 主食罐 40 g',
    '布丁 eat 12-31T12:30 零食 冻干 适中 鸡胸肉冻干 5 份 5颗',
    '布丁 eat 12-31T18:00 主食 猫粮 适中 干粮 20 g',
  ],
  [
    '7:00 布丁主食罐40g，12:30 冻干5颗，年糕昨晚的药忘了，今天补了半片',
    '布丁 eat 12-31T07:00 主食 罐头 适中 主食罐 40 g',
    '布丁 eat 12-31T12:30 零食 冻干 适中 鸡胸肉冻干 5 份 5颗',
    '年糕 medication 12-31T21:45 其他 药 0.5 片',
  ],
  ['昨天晚饭布丁吃了40克', '布丁 eat 12-30T19:00 主食 猫粮 适中 40 g'],
  ['今天年糕吃了罐头没吃粮', '年糕 eat 12-31T21:45 主食 罐头 适中 g 没吃粮'],
  ['午饭忘喂了，下午两点喂了年糕', '年糕 eat 12-31T14:00 主食 猫粮 适中 g'],
  ['该给布丁洗澡了'],
  ['年糕今天没拉屎', '年糕 pupuniao 12-31T21:45 没有便'],
  [
    '布丁早中晚各喂了一片药',
    '布丁 medication 12-31T08:00 其他 药 1 片',
    '布丁 medication 12-31T12:00 其他 药 1 片',
    '布丁 medication 12-31T20:00 其他 药 1 片',
  ],
  ['化毛膏昨晚忘了给布丁吃，今天补上了，大概两厘米', '布丁 health 12-31T21:45 毛球控制 化毛膏 鸡肉味化毛膏 两厘米'],
  [
    '昨晚布丁的眼药水忘记滴了，今天早晚各滴了一次',
    '布丁 medication 12-31T08:00 眼耳用药 眼药水 一次',
    '布丁 medication 12-31T20:00 眼耳用药 眼药水 一次',
  ],
  ['除了布丁都滴了体外驱虫，她前天刚洗的澡', '年糕 insectrepellent 1231 外驱', '布丁 cleaningcare 1229 洗澡'],
  [
    '猫粮都添了，年糕那份60克',
    '布丁 eat 12-31T21:45 主食 猫粮 适中 室内猫粮 g',
    '年糕 eat 12-31T21:45 主食 猫粮 适中 室内猫粮 60 g',
  ],
  ['布丁今天喝水比平时多，大约喝了220毫升', '布丁 drink 12-31T21:45 水 大量 220 ml'],
  ['布丁因为要去抽血，所以空着肚子'],
  ['布丁的消炎药早上吃了半片晚上那半片还没喂', '布丁 medication 12-31T08:00 消炎止痛药 消炎药 0.5 片'],
  ['布丁晚上胰岛素打了2个单位 八点整', '布丁 medication 12-31T20:00 内分泌药 胰岛素 2单位'],
  ['三文鱼油布丁两泵', '布丁 health 12-31T21:45 皮毛护理 鱼油 深海鱼油 两泵'],
  ['给布丁刷了毛又给年糕刷了', '布丁 cleaningcare 1231 梳毛', '年糕 cleaningcare 1231 梳毛'],
  ['给它们都开了罐头，只有布丁吃了', '布丁 eat 12-31T21:45 主食 罐头 适中 g'],
  ['给它们都放了粮布丁没怎么吃', '年糕 eat 12-31T21:45 主食 猫粮 适中 g', '布丁 eat 12-31T21:45 主食 猫粮 少量 g'],
  ['从昨天开始年糕拉稀', '年糕 pupuniao 12-31T21:45 水样腹泻 从昨天开始'],
  ['给年糕称了50克粮他吃了40克', '年糕 eat 12-31T21:45 主食 猫粮 适中 40 g'],
  // With nothing but numbers between them
  ['布丁4.3kg 年糕3.7kg', '布丁 weight 12-31T21:45 4.3', '年糕 weight 12-31T21:45 3.7'],
  ['上周五布丁体重4.2公斤今天4.3', '布丁 weight 12-25T12:00 4.2', '布丁 weight 12-31T21:45 4.3'],
  [
    '布丁喝了差不多一百毫升水 年糕喝了80',
    '布丁 drink 12-31T21:45 水 适中 100 ml',
    '年糕 drink 12-31T21:45 水 适中 80 ml',
  ],
  [
    '年糕8点20g猫粮12点30g罐头',
    '年糕 eat 12-31T08:00 主食 猫粮 适中 室内猫粮 20 g',
    '年糕 eat 12-31T12:00 主食 罐头 适中 30 g',
  ],
  ['布丁吃了30g猫粮 12:30吃的', '布丁 eat 12-31T12:30 主食 猫粮 适中 室内猫粮 30 g'],
  ['周一和周三给布丁刷牙了', '布丁 cleaningcare 1228 刷牙', '布丁 cleaningcare 1230 刷牙'],
  ['昨晚给年糕吃了四分之一片多西环素', '年糕 medication 12-30T20:00 抗生素 多西环素 0.25 片'],
  ['布丁吃了猫粮30g，不对，是年糕', '年糕 eat 12-31T21:45 主食 猫粮 适中 室内猫粮 30 g'],
  ['布丁吃了30g猫粮，哦不，40g', '布丁 eat 12-31T21:45 主食 猫粮 适中 室内猫粮 40 g'],
  ['除了布丁都吃了猫粮', '年糕 eat 12-31T21:45 主食 猫粮 适中 室内猫粮 g'],
  ['布丁昨晚12点吃了阿莫西林', '布丁 medication 12-31T00:00 抗生素 阿莫西林'],
  ['喂了年糕半片止泻药，饭后吃的', '年糕 medication 12-31T21:45 肠胃药 止泻药 0.5 片 饭后'],
  ['年糕在沙发上乱尿了', '年糕 pupuniao 12-31T21:45 正常 在沙发上乱尿'],
  ['布丁三个月前驱虫了', '布丁 insectrepellent 0930 内驱 外驱'],
  ['布丁体重4,4公斤', '布丁 weight 12-31T21:45 4.4'],
  ['布丁体重4，4公斤，年糕5，25kg', '布丁 weight 12-31T21:45 4.4', '年糕 weight 12-31T21:45 5.3'],
  // As a phone hears it, and in whatever order it comes
  ['剪之家 年高', '年糕 cleaningcare 1231 剪指甲'],
  ['今天猫三联加强打了 布丁', '布丁 vaccinum 1231 猫三联'],
  ['早上7点年糕布丁各半罐', '年糕 eat 12-31T07:00 主食 罐头 少量 0.5 份', '布丁 eat 12-31T07:00 主食 罐头 少量 0.5 份'],
  ['布丁晚上八点半喝了羊奶 五十毫升', '布丁 drink 12-31T20:30 羊奶 适中 无乳糖羊奶 50 ml'],
  ['布丁今日饮咗啲水', '布丁 drink 12-31T21:45 水 少量'],
  [
    '上周三带年糕看病 说是肠胃炎 今天又吃了药',
    '年糕 treatment 12-23T12:00 肠胃炎',
    '年糕 medication 12-31T21:45 其他 药',
  ],
  // Who had how much
  [
    '布丁和年糕一共喝了200毫升水',
    '布丁 drink 12-31T21:45 水 适中 一共200毫升',
    '年糕 drink 12-31T21:45 水 适中 一共200毫升',
  ],
  [
    '一根猫条布丁和年糕一人一半',
    '布丁 eat 12-31T21:45 零食 猫条 少量 三文鱼猫条 0.5 份',
    '年糕 eat 12-31T21:45 零食 猫条 少量 三文鱼猫条 0.5 份',
  ],
  ['给布丁年糕都梳了毛，年糕跑了', '布丁 cleaningcare 1231 梳毛'],
  [
    '晚饭布丁四十克年糕五十五，小黑闻了闻就走了',
    '布丁 eat 12-31T19:00 主食 猫粮 适中 40 g',
    '年糕 eat 12-31T19:00 主食 猫粮 适中 55 g',
  ],
  [
    '年糕的药早晚各喂了半片',
    '年糕 medication 12-31T08:00 其他 药 0.5 片',
    '年糕 medication 12-31T20:00 其他 药 0.5 片',
  ],
  // A medicine or shot that was given up, put off, only ordered, or named twice
  ['晚饭后喂年糕消炎药他死活不张嘴，算了没喂成'],
  ['年糕疫苗本来今天打，医生说有点软便让缓一周'],
  ['今天年糕看医生了，没啥事，开了点益生菌', '年糕 treatment 12-31T21:45 没啥事，开了点益生菌'],
  ['给年糕喂了甲硝唑，就那个特别苦的药，半片', '年糕 medication 12-31T21:45 抗生素 甲硝唑 0.5 片'],
  [
    '布丁早上半片药，又吐出来一点点，晚上又喂了半片',
    '布丁 medication 12-31T08:00 其他 药 0.5 片 吐出来一点点',
    '布丁 medication 12-31T20:00 其他 药 0.5 片',
  ],
  ['布丁复查，肌酐210，比上个月降了点', '布丁 treatment 12-31T21:45 肌酐210比上个月降了点 复查'],
  ['布丁便便正常，年糕偏软', '布丁 pupuniao 12-31T21:45 正常', '年糕 pupuniao 12-31T21:45 偏软'],
  ['布丁拉了一泡尿', '布丁 pupuniao 12-31T21:45 正常 一泡'],
  ['布丁尿团比平时小，年糕正常', '布丁 pupuniao 12-31T21:45 偏少 比平时小', '年糕 pupuniao 12-31T21:45 正常'],
  [
    '布丁今天便便两次，早上那次成型，傍晚那次稀一点',
    '布丁 pupuniao 12-31T08:00 正常 两次',
    '布丁 pupuniao 12-31T18:00 偏软',
  ],
  ['年糕的药忘了早上那顿，晚上一起给了两片', '年糕 medication 12-31T20:00 其他 药 2 片'],
  ['年糕体重5.4比上个月涨了一斤', '年糕 weight 12-31T21:45 5.4'],
  ['年糕验了粪便没有寄生虫', '年糕 treatment 12-31T21:45 粪便化验，没有寄生虫'],
  ['布丁的鱼油和赖氨酸今天都没给'],
  ['昨晚十一点给年糕补喂了白天漏掉的那颗抗生素', '年糕 medication 12-30T23:00 抗生素 抗生素 漏掉的那颗'],
  ['年糕今天疫苗打不了，体温有点高'],
  ['布丁今天药吃了针也打了', '布丁 medication 12-31T21:45 其他 药', '布丁 medication 12-31T21:45 其他 针'],
  ['年糕有点拉稀', '年糕 pupuniao 12-31T21:45 不成形'],
  // What is said before and after belongs to what can be written down
  ['年糕早上没胃口，只吃了几口猫粮', '年糕 eat 12-31T08:00 主食 猫粮 少量 室内猫粮 g 几口，没胃口'],
  ['昨晚布丁吐了两次毛球，吃了化毛膏', '布丁 health 12-30T20:00 毛球控制 化毛膏 鸡肉味化毛膏 昨晚布丁吐了两次毛球'],
  ['布丁驱虫了，用的外驱滴剂', '布丁 insectrepellent 1231 外驱'],
  // What is done on a day
  ['给布丁滴了外驱', '布丁 insectrepellent 1231 外驱'],
  ['布丁和年糕昨天都驱虫了', '布丁 insectrepellent 1230 内驱 外驱', '年糕 insectrepellent 1230 内驱 外驱'],
  ['布丁昨天打了狂犬疫苗和猫三联', '布丁 vaccinum 1230 狂犬病疫苗 猫三联'],
  ['给年糕洗了澡，剪了指甲，全程很配合', '年糕 cleaningcare 1231 洗澡 全程很配合 剪指甲 全程很配合'],
  ['12月24日布丁洗澡了', '布丁 cleaningcare 1224 洗澡'],
  ['两只都梳了毛', '布丁 cleaningcare 1231 梳毛', '年糕 cleaningcare 1231 梳毛'],
  ['给布丁擦了眼屎，左眼有点红', '布丁 cleaningcare 1231 擦眼屎 左眼有点红'],
  ['年糕的砂盆洗了，换了猫砂', '年糕 cleaningdisinf 1231 洗猫砂盆 换猫砂'],
  ['布丁的饮水机换了滤芯', '布丁 cleaningdisinf 1231 换滤芯'],
  [
    '布丁和年糕玩了20分钟激光笔',
    '布丁 playplay 12-31T21:45 逗猫玩具 激光笔',
    '年糕 playplay 12-31T21:45 逗猫玩具 激光笔',
  ],
  [
    '布丁早上七点、下午一点、晚上八点各吃了30克猫粮',
    '布丁 eat 12-31T07:00 主食 猫粮 适中 室内猫粮 30 g',
    '布丁 eat 12-31T13:00 主食 猫粮 适中 室内猫粮 30 g',
    '布丁 eat 12-31T20:00 主食 猫粮 适中 室内猫粮 30 g',
  ],
  // Fresh water isn't drunk yet, and what a machine gave came in portions.
  ['早上给布丁换了新鲜水，碗也洗了', '布丁 drink 12-31T08:00 水 适中 换了新鲜水', '布丁 cleaningdisinf 1231 洗碗'],
  ['今天自动喂食器给布丁出了四次，每次15克', '布丁 eat 12-31T21:45 主食 猫粮 适中 60 g 四次，每次15克'],
  // Of meals only what was eaten, by whom, once
  [
    '猫粮50g分早晚两顿喂的布丁',
    '布丁 eat 12-31T08:00 主食 猫粮 适中 室内猫粮 25 g',
    '布丁 eat 12-31T20:00 主食 猫粮 适中 室内猫粮 25 g',
  ],
  ['早饭没出粮，中午补了40克给年糕', '年糕 eat 12-31T12:00 主食 猫粮 适中 40 g'],
  ['给自动喂食器补了一公斤猫粮'],
  ['今天的粮年糕一口没碰'],
  ['布丁减量了，以前一顿40克，现在30克', '布丁 eat 12-31T21:45 主食 猫粮 适中 30 g'],
  ['倒了罐金枪鱼的，85克布丁吃了三分之二', '布丁 eat 12-31T21:45 主食 罐头 金枪鱼 适中 金枪鱼主食罐 57 g'],
  [
    '早上我妈喂过了我不知道又喂了一遍，布丁等于吃了两份早饭，一份30克',
    '布丁 eat 12-31T08:00 主食 猫粮 适中 60 g 两份，一份30克',
  ],
  [
    '鸡胸肉50克，布丁跟年糕吃的',
    '布丁 eat 12-31T21:45 零食 鸡胸肉 鸡肉 适中 g 一共50克',
    '年糕 eat 12-31T21:45 零食 鸡胸肉 鸡肉 适中 g 一共50克',
  ],
  [
    '冻干每只给了五颗，年糕抢了布丁两颗',
    '年糕 eat 12-31T21:45 零食 冻干 适中 鸡胸肉冻干 7 份 7颗',
    '布丁 eat 12-31T21:45 零食 冻干 适中 鸡胸肉冻干 3 份 3颗',
  ],
  [
    '年糕吃了卵磷脂两颗鱼油一颗',
    '年糕 health 12-31T21:45 皮毛护理 卵磷脂 2 颗',
    '年糕 health 12-31T21:45 皮毛护理 鱼油 深海鱼油 1 颗',
  ],
  ['布丁40年糕45', '布丁 eat 12-31T21:45 主食 猫粮 适中 40 g', '年糕 eat 12-31T21:45 主食 猫粮 适中 45 g'],
  ['罐头没吃完布丁剩了三分之一', '布丁 eat 12-31T21:45 主食 罐头 少量 g 没吃完，剩了三分之一'],
  // What somebody else had, or nobody
  ['今天一整天没见布丁拉粑粑', '布丁 pupuniao 12-31T21:45 没有便'],
  ['今天开始不用给布丁吃药了'],
  ['补昨天的：晚上九点布丁益生菌一包', '布丁 health 12-30T21:00 肠胃保健 益生菌 益生菌冻干粉 1 包'],
  [
    '冻干每只三颗，年糕多抢了一颗',
    '布丁 eat 12-31T21:45 零食 冻干 适中 鸡胸肉冻干 3 份 三颗',
    '年糕 eat 12-31T21:45 零食 冻干 适中 鸡胸肉冻干 4 份 4颗',
  ],
  ['本来说今天给布丁洗澡的，太冷了没洗'],
  ['今天忘记给年糕吃药了'],
  ['布丁称了下8斤2两，哦不对是7斤2两', '布丁 weight 12-31T21:45 3.6'],
  [
    '早上出门急，七点多给它们一人倒了40克粮',
    '布丁 eat 12-31T07:00 主食 猫粮 适中 40 g',
    '年糕 eat 12-31T07:00 主食 猫粮 适中 40 g',
  ],
  ['年糕拉稀了，软软的不成形', '年糕 pupuniao 12-31T21:45 不成形 软软的不成形'],
  [
    '煮了120克鸡胸肉布丁和年糕对半分',
    '布丁 eat 12-31T21:45 零食 鸡胸肉 鸡肉 适中 60 g',
    '年糕 eat 12-31T21:45 零食 鸡胸肉 鸡肉 适中 60 g',
  ],
  ['昨天加班到十一点才回来喂布丁', '布丁 eat 12-30T23:00 主食 猫粮 适中 g'],
  ['布丁眼屎有点多，用棉片擦干净了', '布丁 cleaningcare 1231 擦眼屎'],
  ['年糕打了俩喷嚏，吃饭倒是没耽误'],
  ['布丁体重4公斤2两', '布丁 weight 12-31T21:45 4.1'],
  ['布丁八斤四两不对不对是四公斤三', '布丁 weight 12-31T21:45 4.3'],
  ['布丁去打了狂犬，体重4.2', '布丁 vaccinum 1231 狂犬病疫苗', '布丁 weight 12-31T21:45 4.2'],
  ['年糕早40晚35', '年糕 eat 12-31T08:00 主食 猫粮 适中 40 g', '年糕 eat 12-31T19:00 主食 猫粮 适中 35 g'],
  ['布丁便便像冰淇淋一样', '布丁 pupuniao 12-31T21:45 偏软 像冰淇淋一样'],
  [
    '早上每只40克猫粮，年糕没吃完剩了一半',
    '布丁 eat 12-31T08:00 主食 猫粮 适中 室内猫粮 40 g',
    '年糕 eat 12-31T08:00 主食 猫粮 适中 室内猫粮 20 g',
  ],
  [
    '早上七点布丁和年糕一人一个餐包，年糕剩了一半，水也换了',
    '布丁 eat 12-31T07:00 主食 餐包 适中 鸭肉餐包 1 份',
    '年糕 eat 12-31T07:00 主食 餐包 少量 鸭肉餐包 1 份 年糕剩了一半',
    '布丁 drink 12-31T07:00 水 适中 水也换了',
    '年糕 drink 12-31T07:00 水 适中 水也换了',
  ],
  [
    '赖氨酸一人一勺，不对，布丁是半勺',
    '年糕 health 12-31T21:45 免疫支持 赖氨酸 1 勺',
    '布丁 health 12-31T21:45 免疫支持 赖氨酸 0.5 勺',
  ],
  ['下午给年糕喂过药了，就那个白的小药片，半片', '年糕 medication 12-31T15:00 其他 白的小药片 0.5 片'],
  [
    '加班没回去，喂食机出了三顿每顿每只15克',
    '布丁 eat 12-31T21:45 主食 猫粮 适中 45 g 三顿，每顿15克',
    '年糕 eat 12-31T21:45 主食 猫粮 适中 45 g 三顿，每顿15克',
  ],
  ['早饭40g晚饭35g，布丁的', '布丁 eat 12-31T08:00 主食 猫粮 适中 40 g', '布丁 eat 12-31T19:00 主食 猫粮 适中 35 g'],
  ['年糕的消炎药昨晚忘了喂 今天早上补了半片', '年糕 medication 12-31T08:00 消炎止痛药 消炎药 0.5 片'],
  ['布丁尿团4个便便2个', '布丁 pupuniao 12-31T21:45 正常 正常 尿4个，便2个'],
  ['布丁中午那顿抗生素没吃，刚才补上一颗', '布丁 medication 12-31T21:45 抗生素 抗生素 1 颗'],
  ['布丁吃完饭去晒太阳了', '布丁 eat 12-31T21:45 主食 猫粮 适中 g', '布丁 playplay 12-31T21:45 外出 晒太阳'],
  // Whose it was
  [
    '晚饭罐头一猫半罐，除了年糕，他拉稀只给吃了40克处方粮',
    '布丁 eat 12-31T19:00 主食 罐头 少量 0.5 份',
    '年糕 pupuniao 12-31T19:00 水样腹泻',
    '年糕 eat 12-31T19:00 主食 处方粮 适中 40 g',
  ],
  [
    '布丁30克，年糕没胃口就吃了10克',
    '布丁 eat 12-31T21:45 主食 猫粮 适中 30 g',
    '年糕 eat 12-31T21:45 主食 猫粮 适中 10 g 没胃口',
  ],
  [
    '给年高喂了两勺羊奶粉然后不丁也喝了一点点',
    '年糕 health 12-31T21:45 营养补充 羊奶粉 2 勺',
    '布丁 health 12-31T21:45 营养补充 羊奶粉 一点点',
  ],
  ['是年糕洗澡不是布丁洗澡', '年糕 cleaningcare 1231 洗澡'],
  [
    '年糕吃完药一小时后喂了30克',
    '年糕 medication 12-31T21:45 其他 药 一小时后',
    '年糕 eat 12-31T21:45 主食 猫粮 适中 30 g 一小时后',
  ],
  ['牙只刷了左边，右边年糕死活不让碰', '年糕 cleaningcare 1231 刷牙 左边'],
  // And when
  ['昨天晚上十一点到今天早上七点年糕一共尿了三次', '年糕 pupuniao 12-30T23:00 正常 三次'],
  ['昨天夜里年糕拉肚子，拉了三次', '年糕 pupuniao 12-30T20:00 水样腹泻 三次'],
  ['昨晚布丁吐了，刚吃了点粮', '布丁 eat 12-31T21:45 主食 猫粮 少量 g 昨晚布丁吐'],
  [
    '刚给布丁滴了眼药水，左眼，昨天也滴了忘了记',
    '布丁 medication 12-31T21:45 眼耳用药 眼药水 左眼',
    '布丁 medication 12-30T12:00 眼耳用药 眼药水',
  ],
  [
    '早上六点给年糕打了胰岛素2单位，晚上六点我老公打的也是2单位',
    '年糕 medication 12-31T06:00 内分泌药 胰岛素 2单位',
    '年糕 medication 12-31T18:00 内分泌药 胰岛素 2单位',
  ],
  // Heavier or lighter than the last time: 布丁 weighed 4.2 kg
  ['布丁比上次重了一百克', '布丁 weight 12-31T21:45 4.4'],
  ['布丁胖了二两，现在四公斤五', '布丁 weight 12-31T21:45 4.5'],
  ['布丁、年糕称了，4.3和3.7', '布丁 weight 12-31T21:45 4.3', '年糕 weight 12-31T21:45 3.7'],
  // What was meant to be done, and what was
  ['本来两只的指甲都要剪，结果就剪成了布丁', '布丁 cleaningcare 1231 剪指甲'],
  ['计划是剪指甲刷牙掏耳朵一条龙，最后只给年糕掏了个耳朵', '年糕 cleaningcare 1231 洗耳朵'],
  ['布丁耳朵里黑乎乎的，掏了好久', '布丁 cleaningcare 1231 洗耳朵 耳朵里黑乎乎的'],
  ['好久没剪指甲了，年糕当场给剪了', '年糕 cleaningcare 1231 剪指甲'],
  ['布丁的指甲又长了，趁她打盹剪了三只脚，剩一只', '布丁 cleaningcare 1231 剪指甲'],
  ['两只都做了外驱，布丁躲了半天才抓到', '布丁 insectrepellent 1231 外驱', '年糕 insectrepellent 1231 外驱'],
  ['母的那只洗了澡，公的没洗', '布丁 cleaningcare 1231 洗澡'],
  ['疫苗打了一只，还差年糕', '布丁 vaccinum 1231 未知疫苗'],
  ['两只一起驱虫，年糕的药片吐了一半', '布丁 insectrepellent 1231 内驱 外驱', '年糕 insectrepellent 1231 内驱 外驱'],
  ['我妈把布丁刷了一遍毛', '布丁 cleaningcare 1231 梳毛'],
  // Each look at the litter
  ['布丁下午拉稀了，上午那次还是好的', '布丁 pupuniao 12-31T15:00 水样腹泻', '布丁 pupuniao 12-31T10:00 正常'],
  ['今天便便：布丁2次，年糕0', '布丁 pupuniao 12-31T21:45 正常 2次', '年糕 pupuniao 12-31T21:45 没有便'],
  ['年糕两天没拉屎，刚才总算出来一条，又干又硬', '年糕 pupuniao 12-31T21:45 干硬 一条，没拉屎，又干又硬'],
  [
    '布丁拉肚子第二天了，喂了蒙脱石散，早晚各一次',
    '布丁 pupuniao 12-31T21:45 水样腹泻 第二天',
    '布丁 medication 12-31T08:00 肠胃药 蒙脱石散 蒙脱石散 一次',
    '布丁 medication 12-31T20:00 肠胃药 蒙脱石散 蒙脱石散 一次',
  ],
  // Doses
  [
    '医生说布丁牙龈有点红，开了支凝胶一天涂两次，今天涂过一次了',
    '布丁 treatment 12-31T21:45 牙龈有点红 开了支凝胶一天涂两次',
    '布丁 medication 12-31T21:45 其他 凝胶 一次',
  ],
  [
    '布丁这个药一天两次，早上那次喂了，晚上的刚刚也喂进去了',
    '布丁 medication 12-31T08:00 其他 药',
    '布丁 medication 12-31T21:45 其他 药',
  ],
  ['中午那次药忘了，年糕今天只吃了早上的', '年糕 medication 12-31T08:00 其他 药'],
  ['每个月一号驱虫，今晚提前给布丁滴了', '布丁 insectrepellent 1231 外驱'],
  [
    '我早上七点喂了布丁，年糕是我妈九点喂的',
    '布丁 eat 12-31T07:00 主食 猫粮 适中 g',
    '年糕 eat 12-31T09:00 主食 猫粮 适中 g',
  ],
] as [string, ...string[]][])('%s', async (sentence, ...expected) => {
  expect((await parse(sentence)).records.map(line)).toEqual(expected)
})

test.each([
  ['年糕没吃饭', '“年糕没吃饭”日记里没有单独的地方记'],
  ['明天要带布丁打疫苗', '还没发生'],
  ['布丁今天吃了什么', '切换到“智能查询”'],
  ['今天天气真好', '我没看懂'],
  ['布丁体重4.3kg，打针那里鼓了个小包', '没有地方记：“打针那里鼓了个小包”'],
  ['放烟花把布丁吓得在床底下躲了两个钟头，现在才吃了几口粮', '没有地方记：“放烟花把布丁吓得'],
  ['刷了牙', '没说是谁，先记给'],
  ['布丁的粮吃完了', '日记只记做过的'],
  ['今天没给年糕喂药', '日记只记做过的'],
  ['体检取消了，年糕下周再去', '“体检取消了”没有算进去'],
  ['前几天布丁驱虫了', '是哪一天'],
  ['布丁偷吃了巧克力', '现在就去医院'],
  ['把年糕的药喂给布丁了', '现在就去医院'],
  ['年糕这两天尿团特别小', '别等明天'],
  ['布丁刚吐了一滩黄水', '日记里没有单独的地方记'],
  ['刚给布丁洗了澡，我家猫不行了，叫不醒', '现在就去医院'],
  ['上午布丁拉了，年糕躺着没动静，叫不醒', '现在就去医院'],
  ['布丁瘦了得有半斤', '日记里没有单独的地方记'],
  ['三只都滴了大宠爱', '没有地方记：“大宠爱”'],
  ['刚才说错了，布丁是吃了30克不是50克', '在“日志”里点开它来改'],
  ['年糕尿了四次，尿团比平时小', '现在就去医院'],
  ['刚打完疫苗回家布丁脸肿得像个包子', '现在就去医院'],
  ['猫让邻居家小孩拿鞭炮炸了爪子', '现在就去医院'],
  ['心脏药半片已喂，呼吸一分钟70', '现在就去医院'],
  ['铲屎：布丁两个尿团，年糕昨天到今天都是零', '现在就去医院'],
  ['火锅汤洒布丁身上了，冲了凉水，后背皮掉了一片', '现在就去医院'],
  ['换了新猫砂，小黑蹲着叫半天就滴了几滴带血的', '现在就去医院'],
  ['自动喂食器卡住了没出粮，我十点补了一顿，每只35克', '帮你整理成2条'],
  ['布丁打了狂犬疫苗，没啥反应', '帮你整理成1条'],
  ['布丁轻了二两', '布丁是按上次的'],
  ['年糕这个月重了200克', '我没看懂'],
  ['年糕称了一下3.65公斤', '体重只记一位小数'],
  ['布丁粑粑上带了点血丝，精神还行', '这两天带它去看看'],
])('says of “%s” what it can not do', async (sentence, expected) => {
  expect((await parse(sentence)).resp_text).toContain(expected)
})

test.each([
  '加班到九点才到家，布丁体重4.3kg，累死我了',
  '布丁剪了指甲，后爪死活不让碰，我妈叫我记一下',
  '布丁打了狂犬疫苗，全程一声没吭',
  '布丁喝水大概150毫升',
  '喂药成功！！年糕的消炎药混在罐头里骗过去的',
  '除了年糕都称了，布丁4.3，不配合的没称上',
  '布丁剪了指甲，我手上五道口子',
  '小黑太胖了没给，布丁吃了一根猫条',
  '布丁比上个月轻了半斤，现在3.9',
])('%s: small talk and what is plain need no word', async sentence => {
  expect((await parse(sentence)).resp_text).toBe('帮你整理成1条，核对一下就能存啦～')
})

test.each([
  '年糕把药一口吞了下去',
  '烫了点牛肉，年糕吃了三片',
  '布丁慢吞吞吃了粮',
  '年糕打了狂犬，今天又驱虫了',
  '年糕打了狂犬疫苗又喂了驱虫药',
  '布丁吃了两片酵母片',
  '就年糕一只没吃药',
  '布丁便秘好几天今天终于拉出来了',
  '年糕吐了毛球然后拉了一坨软的',
  '年糕九点多吃了半片驱虫药',
  '布丁又吃了根猫条',
  '早上给年糕的水里滴了两滴尿路宝',
  '布丁没怎么吃饭，就舔了根猫条',
  '小黑早上喝了几口水没吃饭',
  '一整天没见小黑上厕所粑粑，尿倒是有一大团',
  '小黑从猫爬架上摔下来 爬起来跟没事人一样',
  '年糕猫瘟试纸阴性',
  '布丁呼吸一分钟24次',
  '布丁昨天尿有点红，今天上午带去医院了，说是膀胱炎',
  '布丁的尿比重1.045，没有结晶',
  '期末要死了，小黑还躺我键盘上装死',
  '我妈摔了一跤骨折，猫今天只喂了早晚两顿',
  '逗猫棒玩了二十来分钟直接瘫地上了哈哈哈',
  '踩到年糕吐的毛球，袜子直接扔了',
  '儿子跟年糕疯跑了半个钟头，现在两个都瘫在地上',
  '本来想都洗，洗完布丁我就不行了',
  '布丁拔了颗牙，麻药刚过，走路还打晃',
])('%s: that needs no vet', async sentence => {
  expect((await parse(sentence)).resp_text).not.toMatch(/去医院|有毒/)
})

/** How each kind is written down. */
function entry({ input_type, petid, ...fields }: ParsedRecord): [Path, object] {
  switch (input_type) {
    case 'pupuniao':
      return ['/daily_data/pupuniao_input', { petid, ...fields }]
    case 'playplay':
      return ['/daily_data/playplay', { petid, ...fields }]
    case 'treatment':
      return ['/daily_data/goto_hosipital', { petid, ...fields }]
    case 'cleaningcare':
      return ['/daily_data/cleaning_care_input', { petid, ...fields }]
    case 'cleaningdisinf':
      return ['/daily_data/cleaning_disinf_input', { petid, ...fields }]
    case 'insectrepellent':
      return ['/daily_data/quchong', { petid_list: [petid], ...fields }]
    case 'vaccinum':
      return ['/daily_data/vaccinum', { petid_list: [petid], ...fields }]
    case 'weight':
      return ['/account_sys/update_pet_weight', { petid, ...fields }]
    default:
      return ['/daily_data/single_eat_and_drink', { petid, input_type, ...fields }]
  }
}

test('the diary takes every kind as it was read', async () => {
  const told = await Promise.all(
    [
      '布丁吃了猫粮，喝了水，吃了一包益生菌，还吃了蒙脱石散',
      '布丁玩了逗猫棒，拉了软便，洗了澡，换了猫砂',
      '布丁体重4.4kg，滴了外驱',
      '布丁打了猫三联',
      '布丁昨天去医院复查了',
    ].map(parse),
  )
  const records = told.flatMap(({ records }) => records)
  expect(new Set(records.map(record => record.input_type)).size).toBe(12)
  for (const record of records) {
    const [path, body] = entry(record)
    expect(await host.post(path, body as never, userid), record.input_type).toMatchObject({ code: 200 })
  }
})

test('whoever has no pet yet hears that, whatever they ask of the diary', async () => {
  const stranger = host.signUp('13700137000')
  const user_input_text = '昨天吃了什么，喝了什么？'
  expect(await host.post('/voveruzore_cat/parse_text2search', { user_input_text }, stranger)).toMatchObject({
    req_params: [],
    resp_text: expect.stringContaining('还没有宠物'),
  })
  // What can't wait is no matter of the diary.
  expect(
    await host.post('/voveruzore_cat/parse_text2input', { user_input_text: '它吃了百合花，吐了三次' }, stranger),
  ).toMatchObject({ edit_msg_list: [], resp_text: expect.stringMatching(/^现在就去医院[^]*还没有宠物/) })
})

test('a question becomes queries of the diary', async () => {
  const ask = async (user_input_text: string) =>
    (await host.post('/voveruzore_cat/parse_text2search', { user_input_text }, userid)).req_params!
  expect(await ask('布丁昨天吃了什么，喝了什么？')).toEqual([
    { petid: 1, start_date: '20261230', end_date: '20261230', search_params: { drink: {}, eat: {} } },
  ])
  expect(await ask('布丁这个月胖了吗？看过病吗？')).toEqual([
    { petid: 1, start_date: '20261201', end_date: '20261231', search_params: { treatment: {}, weight: {} } },
  ])
  expect(await ask('昨天的记录')).toMatchObject([
    { petid: 1, search_params: {} },
    { petid: 2, search_params: {} },
  ])
  const [query] = await ask('年糕打过哪些疫苗')
  const { vaccinum } = await host.post('/daily_data/get_date_msg', query!, userid)
  expect(vaccinum?.date_irtype_list.map(([name]) => name)).toEqual(['狂犬病疫苗', '猫三联'])
  expect(await ask('你好')).toEqual([])
})

test('what has no kind of its own is looked for among remarks', async () => {
  const note = (day: string, remark: string) =>
    saveRecord(host.db, host.now, {
      petid: 2,
      kind: 'eat',
      at: Date.parse(`2026-${day}T12:00:00+08:00`) / 1000,
      content: ['主食', '猫粮', [], '适中', '', 30, 'g', remark],
    })
  note('03-04', '吃完全吐了')
  note('03-05', '又吐')
  note('03-07', '今天没吐')
  note('05-01', '饭后在洗手池睡着了')
  const ask = async (user_input_text: string) =>
    host.post('/voveruzore_cat/parse_text2search', { user_input_text }, userid)
  const day = (start_date: string, end_date = start_date) => ({
    petid: 2,
    start_date,
    end_date,
    search_params: { eat: {} },
  })
  expect((await ask('年糕上次吐是什么时候')).req_params).toEqual([day('20260304', '20260305')])
  expect((await ask('睡在洗手池里那条')).req_params).toEqual([day('20260501')])
  expect(await ask('布丁这个月吐过几次')).toMatchObject({
    req_params: [],
    resp_text: expect.stringContaining('没有提到“吐”'),
  })
  // Told of a season, in other words than those of a record
  expect((await ask('我记得秋天年糕住过一回院来着,是哪天?')).req_params).toMatchObject([
    { petid: 2, start_date: '20260901', end_date: '20261130', search_params: { treatment: {} } },
  ])
  expect((await ask('医生那回说年糕不能吃什么来着')).req_params).toMatchObject([
    { petid: 2, search_params: { treatment: {} } },
  ])
  // Seen in the records themselves
  expect((await ask('昨天年糕是不是没吃饭')).req_params).toEqual([day('20261230')])
  expect((await ask('年糕有哪几天不吃饭')).req_params).toEqual([day('20261120', '20261125')])
  expect(await ask('三月五号年糕洗澡了吗')).toMatchObject({
    req_params: [],
    resp_text: expect.stringMatching(/没有洗澡的记录。年糕上次洗澡/),
  })
})
