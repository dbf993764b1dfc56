import { formatDate } from '../../core/values/dates'
import { apiPost, apiUpload } from '../../core/requests/client'
import { writeContent } from '../messages'
import { tagCache } from './tags'

const ADDRESS = '/voveruzore_cat/voveruzore_cat_free_qa'

/** Asks for an answer in one piece, and says under which tags the last ones were filed. */
export async function sendToDoctorCat(text: string, picture?: string, tags = 5) {
  const fileName = picture && `${formatDate(new Date(), 'YYYYMMDDHHmmss')}.png`
  const question = {
    timestamp: Math.floor(Date.now() / 1000),
    now_message: { role: 'your' as const, content: writeContent(text, fileName) },
    before_taglist: tagCache.getRecentTags(tags),
  }
  const result = picture
    ? await apiUpload(ADDRESS, { name: 'images', filePath: picture, fileName }, question)
    : await apiPost(ADDRESS, question)
  tagCache.handleApiResponse(result)
  return result
}
