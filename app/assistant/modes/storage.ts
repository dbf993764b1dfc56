import type { ModeRules } from '.'
import StorageAnswer from '../storage/StorageAnswer.vue'
import StorageInsertConfirmPanel from '../storage/StorageInsertConfirmPanel.vue'
import { sendStorageMessage } from '../storage/storing'

/** Supplies are put into the stock, or found there. */
export const storage: ModeRules = {
  label: '库存管理',
  icon: 'shippingbox',
  picture: 'alone',
  either: '智能库存请只发文字或只发图片',
  example: () => ({
    says: '可以像这样描述：',
    example: '10包Tabiro鸡肉冻干，共880元，2026年3月生产，保质期18个月，在过期前一个月提醒我。',
  }),
  send: sendStorageMessage,
  Answer: StorageAnswer,
  Panel: StorageInsertConfirmPanel,
}
