import { writeContent, type DoctorCatMessage } from '../messages'
import { generateMessageTag } from './messageUtils'

/** Requests in the form in which a host takes a question together with all that was said before it. */
interface Said {
  role: string
  content: ReturnType<typeof writeContent>
}

export const buildTextMessage = (content: string): Said => ({ role: 'your', content })
export const buildImageMessage = (url: string, text = ''): Said => {
  const parts = writeContent(text, url)
  const wordless = !text.trim() || text === '[图片]'
  return { role: 'your', content: wordless && Array.isArray(parts) ? parts.slice(0, 1) : parts }
}

/** Each message before the question has a tag. */
export const buildRequestData = (
  userid: string,
  now_message: Said,
  before_contentdata: readonly Said[] = [],
  before_taglist: readonly string[] = [],
) => ({
  userid,
  timestamp: Math.floor(Date.now() / 1000),
  now_message,
  title: '',
  before_contentdata,
  before_taglist: before_contentdata.map(
    ({ role }, place) => before_taglist[place] ?? generateMessageTag({ role: role === 'your' ? role : 'assistant' }),
  ),
})

/** What a host needs of messages: who said what, and the names of pictures. */
export const safeCloneMessageList = (list: readonly DoctorCatMessage[]) =>
  list.map(({ role, content, imageUrl }) => ({
    role,
    content,
    ...(imageUrl && { isImage: true, imageUrl: imageUrl.split('/').at(-1) }),
  }))

export const isDuplicateMessage = (list: readonly DoctorCatMessage[], text: string) =>
  list.findLast(({ role }) => role === 'your')?.content === text
