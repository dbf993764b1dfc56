import { readCategories } from '../ledger/categories'
import type { PetRow } from '../pets'
import type { Home } from './home/diary'
import { WORD_BY_WORD } from './precedence'
import { exactAnswer } from './questions'
import { readRecords } from './records/diary'
import type { ParsedRecord } from './records/diary/parsed'
import { readMoney } from './records/money'
import { isSmallTalk } from './records/smallTalk'
import { readStock } from './records/stock'
import { marksIn, type Worry } from './sentence/marks'
import { plainOf } from './sentence/read'

const noteIn = (mode: string, then = '再说一遍，核对一下就能存') => `我在这里记不了。切换到“${mode}”${then}。`
export const TO_REMIND = '我还不会定提醒。在“我的”里点“提醒”，就能加上。'
const NO_PLACE =
  '日记里没有单独记这个的地方。在“记录”页点开当天的一条，比如吃喝或便便，写进备注就行。在聊天里我记不了。'
export const FOR_DIARY = noteIn('智能录入')
/** "帮我记一下它喝了50毫升", "写日记：今天梳毛了", "昨天打车38块忘了记 补上" */
const NOTE = new RegExp(
  `(?:${[
    '(?:^|帮|给).{0,8}补?记(?:一下|录一下|上|个|下|一[笔条针顿次])',
    '(?:帮|给)我?(?:记账|登记)',
    '^记账(?=[，,：:\\s])',
    '^(?:帮我?)?[写记][一个篇]*日记[，,：:]',
    '^(?:帮我?)?在日记里[写记](?:一[句条下])?',
    '(?:忘了?|没)记(?:上|了)?[，,\\s]*(?:帮我)?补(?:上|一?下|记)?',
  ].join('|')})[，,：:\\s]*(?!.*(?:吗|什么|多少|怎|[?？]))`,
)
/** "新买的猫粮记到哪里" */
const WHERE = /记[到在]哪|[在去]哪里?记/
const PETS =
  /(?:加|添加|新增|登记|录入?|注册)(?:一?[只个]|我家|家里)?(?:新的?)?(?:小?猫|宠物)(?![砂沙粮爬抓窝碗包条草薄])|新猫.*(?:登记|建档)/
const CHANGES = /把.{1,8}的?(?:生日|名字|体重|品种|性别|到家日期).{0,3}改/

/** Whoever wants to know something, or still has it before them, tells nothing to be written down. */
const WONDERS =
  /[吗呢嘛么?？不没]|[吧伐]$|可|怎|咋|啥|多少|多久|哪|谁|(?<![好十])几|正常|该|建议|还是|如何|求|查|列|看看|上[次回]|最近|一直|老是?|总是?|天天|每[天次]|想|打算|准备|饭前饭后|明[天早晚]|忘|但|就|才|的[^，,。]{0,4}记录|记录$|被|涨价|心疼|买多[高大长宽厚重]/

/** What is done again and again, and can be told without a worry. */
const routine = new Set<Worry>([
  '新猫',
  '剪指甲',
  '驱虫',
  '疫苗',
  '洗澡',
  '刷牙',
  '梳毛',
  '砂盆',
  '食量',
  '便便次数',
  '陪玩',
  '称重',
  '洗耳朵',
  '体检',
  '饮水',
  '选粮',
  '保健品',
  '喂药',
])
/** Whoever tells of trouble, a medicine or the wrong food wants more than to write it down. */
const tellsTrouble = (plain: string) =>
  marksIn(plain).some(
    mark =>
      (mark.is === 'worry' && !routine.has(mark.worry)) ||
      (mark.is === 'edible' && (mark.verdict === 'bad' || mark.verdict === 'poison')) ||
      (mark.is === 'medicine' && mark.name),
  )

function hasRemark(record: ParsedRecord) {
  // "拉了一坨成形的" was as it should be.
  if ('notes' in record) return ![record.pupu, record.urinevolume].includes('正常')
  if ('msg_json' in record) return typeof record.msg_json.at(-1) === 'string' && record.msg_json.at(-1) !== ''
  return record.input_type === 'cleaningcare' && Object.values(record.cleaning_care_type_list).some(Boolean)
}

/** "年糕3.65 刚称的": that is no price. */
const WEIGHED = /\d.*刚称|刚称.*\d|体重\D{0,4}\d/
const STOCKS = /囤|买了|到货|入库|补货|新开了?|还?剩[一两二三四五六七八九十半\d]+[袋包罐箱盒桶瓶]/
/** "布偶一天能跟我说一百句话" and "托给我两年" name no price. */
const MONEY = /\d|[元块毛钱花付买]/
/** "猫只吃我妈倒的粮" is so every day. */
const DONE = /[\d了过刚今昨早晚]|中午/
/** "早上喂了布丁40克猫粮": all of it has its place in a diary. */
function isForDiary(text: string, pets: PetRow[], home: Home) {
  const { records, missed, besides, undone, later, doubtful, asks } = readRecords(text, pets, home)
  const rest = [...missed, ...besides, ...undone, ...later, ...doubtful]
  // "昨晚给猫剪指甲，今天一直绕着我走" is told to zor.
  const talks = text.split(/[，,。；;！!？?\s]+/).some(piece => piece && isSmallTalk(piece, pets))
  return DONE.test(text) && records.length > 0 && !talks && !rest.length && !asks && !records.some(hasRemark)
}

const TALKS = /陪我?[^，,。]{0,2}[聊唠说]/

/** What is told to be written down, and where that can be done. */
export function whereToNote(said: string, pets: PetRow[], home: Home) {
  // "陪我唠五毛钱的"
  if (TALKS.test(said)) return
  if (PETS.test(said) && !/[吗呢?？]|行不|怎|咋/.test(said)) return '要添加宠物，切换到“宠物注册”，说说它的样子就行。'
  if (CHANGES.test(said)) return '在“我的”里点“我的宠物”，就能改。'
  const isAsked = NOTE.test(said) || WHERE.test(said)
  const isTalk = WONDERS.test(said) || tellsTrouble(plainOf(said, pets))
  // "鱼缸被布丁当饮水机了"
  if (!isAsked && (isTalk || exactAnswer(said, WORD_BY_WORD))) return
  if (!pets.length) return isAsked ? FOR_DIARY : undefined
  const text = said.replace(NOTE, '')
  const today = home.time.day(home.now)
  const { rank_class_list: names } = readCategories(home.db, home.user.userId)
  if (WEIGHED.test(said)) return FOR_DIARY
  if ((isAsked || MONEY.test(text)) && readMoney(text, names, today, pets).spending?.length)
    return noteIn('记账管理', '再说一遍就能记上')
  if (STOCKS.test(text)) {
    const { items, takes, asks } = readStock(text, today, pets)
    if (items.length || takes || asks) return noteIn('库存管理')
  }
  if (!isAsked) return isForDiary(text, pets, home) ? FOR_DIARY : undefined
  // "它七斤二两，记一下"
  if (!text) return FOR_DIARY
  const { records, later } = readRecords(text, pets, home)
  // "记一下明天去复查" is for a reminder, and "记一下它吐了个毛球" has no place of its own.
  if (!records.length && later.length) return TO_REMIND
  return records.length || WHERE.test(said) ? FOR_DIARY : NO_PLACE
}
