import { computed, shallowReactive } from 'vue'
import type { ConsultationConv } from '../../../api/assistant'
import { usePagedList } from '../../core/lists/usePagedList'
import { askToDelete } from '../../core/writing/questions'
import { sameAccount } from '../../core/session/session'
import { tellFailure } from '../../core/useAction'
import { events } from '../../platform/events'
import { deleteConsultation, getConsultationHistory, getConsultations } from '../consultationApi'
import { conversation, messageLists, say } from '../conversation'
import { readHistory, type DoctorCatMessage } from '../messages'

/** What is said about one pet, perhaps with a health report of it at hand. The host keeps it. */
export interface ConsultationSession {
  /** Given with the first answer. */
  convId?: string
  convName: string
  petid: string
  petname: string
  /** "YYYYMMDD", empty without a report. */
  hpStartDate: string
  hpEndDate: string
}

const start = () => ({
  session: undefined as ConsultationSession | undefined,
  /** Another one is on its way, to take its place. */
  opening: false,
  /** A new one is being prepared: first its pet, then its report. The one that is open stays below. */
  setupStep: undefined as 1 | 2 | undefined,
  historyVisible: false,
})
export const consultation = shallowReactive(start())

const list = usePagedList<ConsultationConv, string>({
  async load(token) {
    const { convList, hasNext, lastToken } = await getConsultations(token)
    return { rows: convList, next: hasNext ? lastToken : undefined }
  },
  key: conv => conv.conv_id,
})
/** Their deletion is on its way to the host, or done. */
const leaving = shallowReactive(new Set<string>())
/** The newest first. */
export const conversations = computed(() => list.rows.value.filter(({ conv_id }) => !leaving.has(conv_id)))
export const conversationList = { ...list, rows: conversations }

const messages = messageLists.consultation
/** Where what was said earlier in the open one goes on. */
let earlier: string | undefined
/** The latest decision about which one is open. */
let newest: symbol | undefined
/** A deleted one that left its place to another. */
let replaced: string | undefined

events.on('accountChanged', () => {
  Object.assign(consultation, start())
  newest = replaced = undefined
  leaving.clear()
  conversationList.change(() => [])
})

interface Opened {
  session?: ConsultationSession
  said: DoctorCatMessage[]
  earlier?: string
}
function put(opened: Opened) {
  newest = undefined
  consultation.opening = false
  consultation.session = opened.session && shallowReactive(opened.session)
  messages.splice(0, Infinity, ...opened.said)
  earlier = opened.earlier
}

function startEmpty(session?: ConsultationSession) {
  put({ session, said: [] })
  Object.assign(conversation, { currentMessage: '', pendingImagePath: '' })
}

async function read(convId: string, token?: string) {
  const { beforeContents, hasNext, lastToken } = await getConsultationHistory(convId, token)
  return { said: readHistory(beforeContents), earlier: hasNext ? lastToken : undefined }
}

/** Opens one once it is known what was said in it: until then, the one before stays. */
async function open({ conv_id: convId, conv_name, refer_msg }: ConsultationConv) {
  const mine = (newest = Symbol())
  const still = sameAccount()
  consultation.opening = true
  try {
    const said = await read(convId)
    if (newest !== mine || !still()) return
    const { petid = '', petname = '', hp_start_date = '', hp_end_date = '' } = refer_msg ?? {}
    put({
      session: { convId, convName: conv_name, petid, petname, hpStartDate: hp_start_date, hpEndDate: hp_end_date },
      ...said,
    })
  } finally {
    if (newest === mine) consultation.opening = false
  }
}
const LOADING_FAILED = '加载对话失败'

/** Goes on with the last consultation, or prepares the first. */
export async function initializeConsultationMode() {
  if (consultation.session || consultation.setupStep || consultation.opening) return
  const still = sameAccount()
  consultation.opening = true
  await conversationList.reload()
  if (!still()) return
  consultation.opening = false
  const [last] = conversations.value
  if (last) await open(last).catch(error => tellFailure(error, LOADING_FAILED))
  else startNewConsultation()
}

/** Only one consultation can be answered at a time, and it has to be in sight. */
export const answering = () => conversation.answer?.list === messages
export function guardConsultationNavigationWhileStreaming() {
  if (answering()) say('请等待回复完成或点击停止')
  return !answering()
}

export function openConsultationHistory() {
  if (!guardConsultationNavigationWhileStreaming()) return
  consultation.historyVisible = true
}

/** A consultation that was deleted meanwhile leaves its place to the newest that is left. */
export function closeConsultationHistory() {
  consultation.historyVisible = false
  const convId = consultation.session?.convId
  if (!convId || !leaving.has(convId)) return
  replaced = convId
  const [last] = conversations.value
  if (last) void open(last).catch(error => tellFailure(error, LOADING_FAILED))
  else startEmpty()
}

export async function selectConsultation(conv: ConsultationConv) {
  if (!guardConsultationNavigationWhileStreaming()) return
  replaced = undefined
  try {
    if (conv.conv_id !== consultation.session?.convId) await open(conv)
    consultation.historyVisible = false
  } catch (error) {
    tellFailure(error, LOADING_FAILED)
  }
}

export async function removeConsultation({ conv_id }: ConsultationConv) {
  if (!guardConsultationNavigationWhileStreaming()) return
  const content = '确定删除这条问诊记录吗？'
  if (!(await askToDelete({ title: '删除记录', content }))) return
  const opened = { session: consultation.session, said: [...messages], earlier }
  leaving.add(conv_id)
  try {
    await deleteConsultation(conv_id)
  } catch (error) {
    leaving.delete(conv_id)
    if (replaced === conv_id && !answering()) put(opened)
    tellFailure(error, '删除失败')
  }
}

export function startNewConsultation() {
  if (!guardConsultationNavigationWhileStreaming()) return
  closeConsultationHistory()
  consultation.setupStep = 1
}

/** The set-up is done. The host learns of the consultation with its first question. */
export function beginConsultation(session: Omit<ConsultationSession, 'convId' | 'convName'>) {
  replaced = undefined
  startEmpty({ ...session, convName: '' })
  consultation.setupStep = undefined
}

let loadingFor: ConsultationSession | undefined
export async function loadMoreConsultationHistory() {
  const { session } = consultation
  if (!session?.convId || earlier === undefined || loadingFor === session) return
  loadingFor = session
  try {
    const page = await read(session.convId, earlier)
    if (consultation.session !== session) return
    messages.unshift(...page.said)
    earlier = page.earlier
  } catch (error) {
    if (consultation.session === session) tellFailure(error, LOADING_FAILED)
  } finally {
    if (loadingFor === session) loadingFor = undefined
  }
}

/** Its first answer has given the consultation a number and a name. */
export function nameConsultation(session: ConsultationSession, convId: string, convName?: string) {
  if (convName) session.convName = convName
  if (!convId || convId === session.convId) return
  session.convId = convId
  void conversationList.reload()
}
