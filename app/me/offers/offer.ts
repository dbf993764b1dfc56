import type { Offer } from '../../../api/offers'
import { formatDate } from '../../core/values/dates'
import { cdnAddress } from '../../core/files/webAddress'

/** The shops whose links the phone can hand on. */
const platforms: Record<string, { name: string; home?: string }> = {
  taobao: { name: '淘宝', home: 'taobao://www.taobao.com' },
  jd: {
    name: '京东',
    home: 'openapp.jdmobile://virtual?params={"category":"jump","des":"m","url":"https://m.jd.com"}',
  },
  pdd: { name: '拼多多' },
  xiaohongshu: { name: '小红书' },
  douyin: { name: '抖音', home: 'snssdk1128://feed' },
}

const sources = [
  ['淘宝', 'taobao'],
  ['天猫', 'taobao'],
  ['京东', 'jd'],
  ['拼多多', 'pdd'],
  ['小红书', 'xiaohongshu'],
  ['抖音', 'douyin'],
]

export function platformOf({ item_source }: Pick<Offer, 'item_source'>) {
  const found = sources.find(([name]) => item_source.includes(name!))
  return found && platforms[found[1]!]
}

export const linkText = (offer: Offer) => {
  const platform = platformOf(offer)
  return platform ? `点击跳转至${platform.name}` : '点击复制链接'
}

/** Pictures of the app's own, whole addresses, and paths where the host's pictures lie. */
export function offerPicture({ item_pic }: Pick<Offer, 'item_pic'>) {
  return !item_pic || item_pic.startsWith('/static/') ? item_pic : cdnAddress(item_pic)
}

/** All there is to say about an offer without a link. */
export function offerDetails(offer: Offer) {
  const time = (seconds: number) => (seconds > 0 ? formatDate(seconds * 1000, 'YYYY-MM-DD HH:mm') : '')
  const facts = [
    ['商品名称', offer.item_name || '特价商品'],
    ['优惠信息', offer.item_discount_msg || offer.item_introduction],
    ['品牌', offer.brand],
    ['分类', offer.item_class],
    ['来源', offer.item_source],
    ['开始时间', time(offer.profit_startts)],
    ['结束时间', time(offer.profit_endts)],
  ]
  return facts
    .filter(([, value]) => value)
    .map(([name, value]) => `${name}：${value}`)
    .join('\n')
}
