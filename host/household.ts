import { accountOf } from './account/accounts'
import { addAddress } from './addresses'
import { seal } from './account/password'
import { fillCommunity } from './community/neighbours'
import type { Context } from './core/context'
import { writeDiary } from './diary/household'
import { openExpo } from './expo'
import { addFamily, invite } from './family/families'
import { fillGifts } from './gifts/household'
import { fillTickets } from './help/household'
import { fillLedger } from './ledger/household'
import { fillMailbox } from './mail/household'
import { fillOffers } from './offers'
import { addPlan } from './plans'
import { fillReminders } from './reminders/household'
import { fillCupboard } from './stock/household'

const DAY = 24 * 60 * 60_000

/**
 * What a host holds when it starts for the first time: two people who share a city, one of them with two cats.
 * Everything lies as far back as it would in a home that is lived in.
 */
export async function fillHousehold(context: Pick<Context, 'db' | 'now' | 'time' | 'keep'>, password: string) {
  const { db, now, time } = context
  const sealed = await seal(password, '')
  const portrait = await context.keep('avatars', new URL('account/photos/owner.jpg', import.meta.url))
  const ago = (days: number) => now - days * DAY
  const day = (days: number) => time.day(ago(days))

  const { owner, pudding, ricecake } = db.transaction(() => {
    const owner = accountOf(db, ago(120), '13800138000').id
    const friend = accountOf(db, ago(30), '13900139000').id
    db.run(
      'UPDATE account SET name = ?, password = ?, nickname = ?, avatar = ?, gender = 2 WHERE id = ?',
      'buding',
      sealed,
      '布丁妈妈',
      portrait,
      owner,
    )
    db.run('UPDATE account SET nickname = ?, gender = 1 WHERE id = ?', '阿树', friend)

    const addPet = (pet: Record<string, string | number>) => {
      const names = ['owner_id', 'created_at', ...Object.keys(pet)]
      const marks = names.map(() => '?').join(', ')
      return db.run(`INSERT INTO pet (${names.join(', ')}) VALUES (${marks})`, owner, ago(120), ...Object.values(pet))
        .id
    }
    const pudding = addPet({
      petname: '布丁',
      gender: '女',
      breed: '布偶猫',
      birthday: day(820),
      weight: 4.3,
      canlay: 1,
      sterildate: day(560),
      tohomedate: day(740),
      allergy: JSON.stringify(['牛肉']),
      medicalhistory: JSON.stringify(['毛球症']),
      mainfoodpreferences: JSON.stringify(['三文鱼', '鸡肉']),
    })
    const ricecake = addPet({
      petname: '年糕',
      gender: '男',
      breed: '英国短毛猫',
      birthday: day(260),
      weight: 3.6,
      canlay: 2,
      tohomedate: day(170),
      mainfoodpreferences: JSON.stringify(['鸭肉']),
    })

    const home = {
      receiver_name: '林小满',
      receiver_phone: '13800138000',
      province_name: '浙江省',
      city_name: '杭州市',
      postal_code: '',
    }
    addAddress({ db, now: ago(110) }, owner, {
      ...home,
      district_name: '西湖区',
      street_name: '文新街道',
      detail_address: '文三路138号桂花苑3幢502室',
      is_default: 1,
      tag: '家',
      door_delivery: 1,
      no_call: 1,
    })
    addAddress({ db, now: ago(64) }, owner, {
      ...home,
      district_name: '滨江区',
      street_name: '',
      detail_address: '江南大道588号恒星大厦A座前台',
      tag: '公司',
    })

    // So that whoever signs in as the friend can try how it is to share a cat.
    invite(db, ago(1), addFamily(db, ago(90), owner, '布丁和年糕的家')!, '13900139000')

    fillMailbox(context, owner)
    return { owner, pudding, ricecake }
  })
  await fillCupboard(context, owner)
  fillLedger(context, owner)
  fillOffers(db, now)
  openExpo(db, now)
  fillReminders(context, owner, [pudding, ricecake])
  await fillTickets(context, owner)
  await fillGifts(context, owner)
  await fillCommunity(context, owner)
  await writeDiary(context, [
    { petid: pudding, portion: 25, weight: [4.1, 4.3], illness: 'eyes' },
    { petid: ricecake, portion: 30, weight: [2.9, 3.6], illness: 'stomach' },
  ])
  addPlan(context, pudding, {
    petname: '布丁',
    plan_name: '布丁冬季健康计划',
    eat_big_things_plan: { 罐头: 60, 猫粮: 90, 冻干: 30 },
    eat_meat_plan: { 鸡肉: 120, 三文鱼: 90, 金枪鱼: 40 },
    cat_supplements_plan: { 毛球控制: 12, 肠胃保健: 16 },
    neiqu_quchong_plan: 1,
    waiqu_quchong_plan: 3,
    playplay_plan: { 逗猫玩具: 40, 运动: 20, 亲子互动: 12 },
    plan_startdate: day(30),
    plan_enddate: day(-59),
  })
}
