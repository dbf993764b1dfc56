/*
 * Fills the gift tables for one account with gifts at several stages: two codes still open, one
 * redeemed, one on its way, one received, and an ordered item that has arrived. Times are counted
 * back from now, so the parcels look equally recent whenever it runs. The rows are plain inserts
 * under fixed keys, so a second run on the same data fails on the primary key.
 */
import type { ExpressTraceNode, GiftStatus } from '../../api/gifts'
import type { Context } from '../core/context'

const DAY = 24 * 60 * 60
const HOUR = 60 * 60

/** What the first household was given. The codes of its feedback tickets are still to be redeemed. */
export async function fillGifts({ db, now, keep }: Pick<Context, 'db' | 'now' | 'keep'>, accountId: number) {
  // The clock gives milliseconds, the tables and parcel steps hold whole seconds.
  const seconds = Math.floor(now / 1000)
  const logo = await keep('photos', new URL('photos/courier.png', import.meta.url))

  // Without a courier both courier fields are left out, not set to undefined.
  const step = (ago: number, logisticsStatus: string, desc: string, areaName: string, courier?: string) => ({
    time: seconds - ago,
    logisticsStatus,
    desc,
    areaName,
    ...(courier && { courier, courierPhone: '13600136000' }),
  })
  // Steps must come newest first and can't be empty, as the parcel takes its status from the
  // first.
  const parcel = (express_number: string, steps: ExpressTraceNode[]) =>
    JSON.stringify({
      express_number,
      express_company_name: '小鹿快递',
      express_company_logo: logo,
      status: steps[0]!.logisticsStatus,
      trace_details: steps,
    })
  // Status 0 means not redeemed: account and time stay null, the address empty, and days is
  // ignored.
  const give = (code: string, gifts: Record<string, number>, days = 0, status: GiftStatus = 0, express?: string) =>
    db.run(
      `INSERT INTO gift_code (code, gifts, account_id, status, receiver_name, receiver_phone, address_msg, redeemed_at, express)
       VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?)`,
      code,
      JSON.stringify(gifts),
      ...(status
        ? [
            accountId,
            status,
            '林小满',
            '13800138000',
            '浙江省 杭州市 西湖区 文三路138号桂花苑3幢502室',
            seconds - days * DAY,
          ]
        : [null, 0, '', '', '', null]),
      express ?? null,
    )

  give('MB3T8WXAQ5KD7RNE', { 喵喵帆布包: 1 })
  give('MB7K2Q9DX4HC6TVW', { 羽毛逗猫棒: 1, 冻干小零食: 2 })
  give('MBCAL5R8N2XQ7KWT', { 猫咪台历: 1 }, 1, 1)
  give(
    'MBBWL9D3H6TEV4KX',
    { 陶瓷猫碗: 1, 羽毛逗猫棒: 2 },
    4,
    2,
    parcel('XL2026122900417', [
      step(HOUR, 'delivering', '正在派送，请保持电话畅通', '杭州市西湖区', '小周'),
      step(7 * HOUR, 'transport', '到达杭州西湖营业点', '杭州市西湖区'),
      step(19 * HOUR, 'transport', '离开杭州转运中心', '杭州市萧山区'),
      step(31 * HOUR, 'transport', '离开苏州转运中心', '苏州市相城区'),
      step(2 * DAY, 'accept', '包裹已揽收', '苏州市姑苏区'),
    ]),
  )
  give(
    'MBBLK7X2Q5NRT8CD',
    { 珊瑚绒小毯子: 1 },
    52,
    3,
    parcel('XL2026111200038', [
      step(48 * DAY, 'sign', '已签收，签收人：本人', '杭州市西湖区', '小周'),
      step(50 * DAY, 'accept', '包裹已揽收', '苏州市姑苏区'),
    ]),
  )
  // No columns are named, so the values have to follow the order in which order_item declares
  // them.
  db.run(
    'INSERT INTO order_item VALUES (?, ?, ?)',
    '1001',
    accountId,
    parcel('XL2026120500112', [step(20 * DAY, 'sign', '已签收，签收人：本人', '杭州市西湖区')]),
  )
}
