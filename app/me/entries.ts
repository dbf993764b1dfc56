import { openCommunity } from '../community/web/communityNavigate'
import { openDoctorCatConsultation } from '../core/ways/assistantEntry'
import { FAMILY_LIST_PAGE, LEDGER_PAGE, REMIND_LIST_PAGE } from '../core/ways/pageRoutes'
import { isYachongExpoOpen } from '../expo/expoSwitch'
import { showNotice } from '../platform/notices'
import { navigateTo } from '../platform/pages'

interface Way {
  text: string
  /** Name of its picture. */
  picture: string
  open(): unknown
  /** Without it, always. */
  shown?(): boolean
}

const way = (text: string, picture: string, url: string): Way => ({ text, picture, open: () => navigateTo(url) })

/** The fair may end while the page is open. */
const fair: Way = {
  text: '展会活动',
  picture: 'gift.svg',
  shown: () => isYachongExpoOpen(),
  open: () =>
    isYachongExpoOpen() ? navigateTo('/package_vip/yachong-expo/pages/index') : showNotice({ title: '活动已结束' }),
}

export const ways: Way[] = [
  way('家庭', 'house.svg', FAMILY_LIST_PAGE),
  way('记账', 'calculator.svg', LEDGER_PAGE),
  { text: 'AI问诊', picture: 'ai.doctor.png', open: openDoctorCatConsultation },
  way('扭蛋机', 'lottery.png', '/package_vip/food-gacha/pages/index'),
  fair,
  { text: '社区', picture: 'star.svg', open: () => openCommunity() },
  way('邀请好友', 'paw.svg', '/pages/redeem-invite/redeem-invite'),
  way('兑换礼品', 'gift.svg', '/pages/redeem-gifts/redeem-gifts'),
  way('地址管理', 'map-pin.svg', '/pages/address/address-list'),
  way('提醒', 'alert.png', REMIND_LIST_PAGE),
]
