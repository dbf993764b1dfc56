import { reactive, ref } from 'vue'
import { formatDateCompact } from '../../core/values/dates'
import { storage } from '../../platform/storage'
import type { ToastControls } from '../../ui/overlays/toast'
import { calculateDateMinusDays, isNoExpiryDate } from '../fields/days'
import { uploadInventoryImage } from '../operations'
import { fileAt } from '../../platform/files'
import type { ItemFormData } from './itemForm'

declare module '../../platform/storage' {
  interface StoredValues {
    inventory_remind_days_first_hint_shown: boolean
  }
}

const HINTED = 'inventory_remind_days_first_hint_shown'
const MOST_DAYS = 365

/** What the fields of an item do to each other, whether it is new or not. */
export function useItemForm(first: ItemFormData, { showToast }: ToastControls) {
  const form = reactive(first) as ItemFormData
  const showNotificationReminder = ref(false)

  /** Days to remind before it expires take the place of a day that was picked, and the other way round. */
  function handleRemindDaysChange(text: string) {
    const warn = (message: string, duration = 2000) => showToast(message, 'warn', duration)
    if (isNoExpiryDate(form.overdue_date)) return warn('请先输入过期日期')
    const days = Math.min(Number(text), MOST_DAYS)
    form.expiration_preday = form.remind_date = -1
    if (!text || text === '0') return
    if (!days) return warn('请输入有效的天数（至少1天）')
    if (Number(text) > MOST_DAYS) warn('天数不能超过365天')
    else if (calculateDateMinusDays(form.overdue_date, days) < Number(formatDateCompact()))
      return warn('提醒日期会早于今天，请调整天数或过期日期', 2500)
    form.expiration_preday = days
  }
  /** The day that was picked here, and not when the item was written down. */
  let picked = -1
  function pickRemindDate(day: number) {
    picked = form.remind_date = day
    if (day !== -1) form.expiration_preday = -1
  }
  /** A reminder reckoned from it moves along; one that was set for another expiry goes. */
  function pickOverdueDate(day: number) {
    form.overdue_date = day
    if (form.remind_date !== picked) form.remind_date = -1
    if (day === -1) form.expiration_preday = -1
  }

  /** Once on each device: how a reminder arrives. */
  function checkAndShowFirstTimeReminder() {
    if (form.expiration_preday <= 0 || storage.get(HINTED)) return
    storage.set(HINTED, true)
    showNotificationReminder.value = true
  }

  /** Where the picture lies, once it is sent if it must be. Sent once, it isn't sent again. */
  async function sendPicture(as: string) {
    if (fileAt(form.image_url)) form.image_url = await uploadInventoryImage(form.image_url, as)
    return form.image_url
  }

  return {
    form,
    showNotificationReminder,
    handleRemindDaysChange,
    pickRemindDate,
    pickOverdueDate,
    checkAndShowFirstTimeReminder,
    sendPicture,
  }
}
export type ItemForm = ReturnType<typeof useItemForm>
