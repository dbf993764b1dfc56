import { useAction } from '../../core/useAction'
import { showModal } from '../../platform/notices'
import { deleteAddress } from './addressStore'

/** Asks first. `during` gets the deletion itself, for whoever shows that it goes on. */
export const useDeletion = (during: (deleting: Promise<void>) => unknown) =>
  useAction(
    async (addressId: number) => {
      const question = { title: '确认删除', content: '确定要删除这个收货地址吗？', confirmText: '删除', danger: true }
      if (await showModal(question)) await during(deleteAddress(addressId))
    },
    { failed: '删除失败，请重试' },
  )
