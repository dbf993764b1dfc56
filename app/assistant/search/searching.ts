import type { SearchRequest } from '../../../api/sentences'
import { convertYYYYMMDDToYYYY_MM_DD } from '../../core/values/dates'
import type { Days } from '../../diary/diaryData'
import { getTypeTitle, type RecordKind } from '../../diary/kinds'
import { petStore } from '../../pets/petStore'
import { askOnce, messageLists } from '../conversation'
import { kindOf } from '../kindNames'
import { createAssistantMessage, createUserMessage } from '../messages'
import { understand } from '../understanding'

/** Something that was asked about a pet's diary. */
export interface SearchRequestCard {
  petName: string
  dateRangeText: string
  typeLabel: string
  /** Where the answer stands. */
  days: Days
}

declare module '../messages' {
  interface DoctorCatMessage {
    searchReqParams?: readonly SearchRequestCard[]
    /** What the cards don't tell themselves. */
    searchWords?: string
    /** Its records are shown. */
    openCard?: SearchRequestCard
  }
}

/** zor says some of them more fully than the log. */
const labels: Partial<Record<RecordKind, string>> = { health: '营养补充', cleaningcare: '清洁护理' }
const labelOf = (name: string) => {
  const kind = kindOf(name)
  return kind ? (labels[kind] ?? getTypeTitle(kind)) : name
}

const dayText = (day: string) => convertYYYYMMDDToYYYY_MM_DD(day) || day || '-'

function cardOf({ petid, start_date, end_date, search_params }: SearchRequest): SearchRequestCard {
  const names = Object.keys(search_params ?? {})
  const types = names.flatMap(name => kindOf(name) ?? [])
  return {
    petName: petStore.find(petid)?.petname ?? `ID ${petid}`,
    dateRangeText: `${dayText(start_date)} ~ ${dayText(end_date)}`,
    typeLabel: [...new Set(names.map(labelOf))].join('、') || '全部记录',
    days: { petId: Number(petid), start: start_date, end: end_date, ...(types.length && { types }) },
  }
}

/** Each question begins anew. */
export function sendSearchMessage(text: string) {
  messageLists.search.length = 0
  return askOnce('search', createUserMessage(text), async () => {
    const { req_params = [], words } = await understand('/voveruzore_cat/parse_text2search', { user_input_text: text })
    const searchReqParams = req_params.filter(({ petid }) => petid !== undefined && petid !== null).map(cardOf)
    return Object.assign(createAssistantMessage(words || '查询完成'), { searchReqParams, searchWords: words })
  })
}
