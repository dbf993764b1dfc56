import { write } from '../../core/writing/keeper'
import { apiPost } from '../../core/requests/client'
import { fitText } from '../../ui/text/characters'

/** What one message may hold. */
export const MOST_WRITTEN = 300
export const MOST_PICTURES = 3

interface Both {
  uniqueId: string
  targetUniqueId: string
}
function both({ uniqueId, targetUniqueId }: Both) {
  const [unique_id, target_unique_id] = [uniqueId.trim(), targetUniqueId.trim()]
  if (!unique_id || !target_unique_id) throw new Error('缺少用户 ID')
  return { unique_id, target_unique_id }
}

/** All that has happened since a checkpoint. */
export const updatePersonalCheckpoint = ({ checkpoint = '', showLoading = false }) =>
  apiPost('/community/update_personal_checkpoint', { checkpoint: checkpoint.trim() || '-1' }, { showLoading })

interface Written extends Both {
  /** The id of the draft that is sent. */
  draft: string
  text: string
  picUrlList?: readonly string[]
  showLoading?: boolean
  /** The credential with which it was begun. */
  as?: string
}
export async function sendDm({ draft: entry_id, text, picUrlList = [], showLoading, as, ...who }: Written) {
  const said = fitText(text.trim(), MOST_WRITTEN)
  const pic_url_list = picUrlList.filter(Boolean).slice(0, MOST_PICTURES)
  const body = { ...both(who), text: said, pic_url_list, entry_id }
  if (!said && !pic_url_list.length) throw new Error('请输入内容或选择图片')
  return write('/community/send_dm', body, { showLoading, as })
}

export const dmRead = async ({ showLoading, ...who }: Both & { showLoading?: boolean }) =>
  write('/community/dm_read', both(who), { showLoading })
