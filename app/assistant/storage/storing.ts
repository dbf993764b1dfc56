import { shallowReactive } from 'vue'
import type { ReadItem } from '../../../api/sentences'
import { failureText } from '../../core/failure'
import { sameAccount } from '../../core/session/session'
import { events } from '../../platform/events'
import { buildClassTagsFromItems } from '../../stock/fields/classes'
import { formOfScan, itemOf, refusalOf, type ScanData } from '../../stock/form/itemForm'
import { insertItem } from '../../stock/operations'
import { stockStore } from '../../stock/stockStore'
import { askOnce, conversation, messageLists } from '../conversation'
import { createAssistantMessage, createUserMessage } from '../messages'
import { uploadLedgerImage } from '../pictureUploads'
import { understand } from '../understanding'
import { keepUnsent } from '../unsent'

/** A supply that was read and doesn't stand in the cupboard yet. */
export interface StockInsertItem extends ScanData {
  /** Its name wherever it goes, also on the host: however often it is sent, it stands there once. */
  _batchId: string
  /** Why the host didn't take it. */
  failure?: string
}

declare module '../messages' {
  interface DoctorCatMessage {
    /** What was asked for, in the cupboard. */
    storageSearchIds?: readonly string[]
    /** What zor adds to them. */
    storageRespText?: string
  }
}

const start = () => ({
  showStorageInsertPanel: false,
  storageInsertList: [] as readonly StockInsertItem[],
  storageInsertRespText: '',
  savedInventoryInsertCount: 0,
  /** While they are being written, nobody changes them. */
  isSubmitting: false,
})
export const storing = shallowReactive(start())
events.on('accountChanged', () => Object.assign(storing, start()))
keepUnsent<typeof storing>(
  'items',
  () => (storing.storageInsertList.length ? { ...storing, isSubmitting: false } : undefined),
  waiting => {
    Object.assign(storing, waiting)
    conversation.currentInputMode = 'storage'
  },
)

const say = (text: string) => void messageLists.storage.push(createAssistantMessage(text))

const catchUp = () => stockStore.refresh().catch(error => console.warn('[stock]', error))

/** Each message begins anew. */
export function sendStorageMessage(text: string, image?: string) {
  messageLists.storage.length = 0
  const question = createUserMessage(text, image)
  return askOnce('storage', question, async () => {
    // Classes that the owner has are the ones to choose from.
    const still = sameAccount()
    if (!stockStore.items.length) await catchUp()
    if (!still()) return
    if (image && !/^https?:/.test(image)) question.imageUrl = await uploadLedgerImage(image)
    question.isUploading = false
    const { process_result, words } = await understand('/voveruzore_cat/parse_text2storagema', {
      user_input_text: text,
      ...(question.imageUrl && { image_url: question.imageUrl }),
      class_tags: buildClassTagsFromItems(stockStore.items),
    })
    const { insert, search, none } = process_result ?? {}
    if (insert?.length) return propose(insert, words)
    if (!search) return createAssistantMessage(words || none?.response || '未识别到可处理的库存指令')
    if (!search.length) return createAssistantMessage(words || '未找到匹配物品')
    const storageSearchIds = search.map(String)
    if (!storageSearchIds.every(stockStore.find)) await catchUp()
    return Object.assign(createAssistantMessage(`已解析到搜索结果（${search.length}条）`), {
      storageSearchIds,
      storageRespText: words,
    })
  })
}

function propose(items: readonly ReadItem[], words: string) {
  const now = Date.now()
  Object.assign(storing, {
    ...start(),
    showStorageInsertPanel: true,
    storageInsertList: items.map((item, index) => ({ ...item, _priceInFen: true, _batchId: `dc_${now}_${index}` })),
    storageInsertRespText: words,
  })
  return createAssistantMessage(`已解析到${items.length}条待入库信息，请在下方抽屉中逐条确认`)
}

export function handleStorageInsertCancel() {
  say('您已取消本次待入库')
  Object.assign(storing, start())
}

/** It stands in the cupboard, whoever put it there. */
function handleStorageInsertItemSaved(batchId: string) {
  const rest = storing.storageInsertList.filter(item => item._batchId !== batchId)
  if (rest.length === storing.storageInsertList.length) return
  storing.storageInsertList = rest
  storing.savedInventoryInsertCount++
  if (rest.length) return
  say(`库存录入完成！已成功保存 ${storing.savedInventoryInsertCount} 条`)
  storing.showStorageInsertPanel = false
}
events.on('doctorCat:inventoryItemSaved', ({ batchId }) => handleStorageInsertItemSaved(batchId))

/** Puts all of them into the cupboard as they are. One that fails stays, and says why. */
export async function insertAll() {
  if (storing.isSubmitting) return
  storing.isSubmitting = true
  const still = sameAccount()
  for (const item of storing.storageInsertList) {
    const failure = await insert(item)
    if (!still()) return
    if (!failure) handleStorageInsertItemSaved(item._batchId)
    else
      storing.storageInsertList = storing.storageInsertList.map(each => (each === item ? { ...item, failure } : each))
  }
  storing.isSubmitting = false
}

/** Answers why it couldn't. */
async function insert({ _batchId, ...scan }: StockInsertItem) {
  const form = formOfScan(scan)
  const why = refusalOf(form)
  if (why) return why
  try {
    await insertItem(itemOf(form, form.image_url), _batchId)
  } catch (error) {
    return failureText(error, { failed: '添加失败', unanswered: '网络请求失败' }) || '添加失败'
  }
}
