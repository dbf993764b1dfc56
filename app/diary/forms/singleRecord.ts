import { generateRequestId } from '../../core/globalData'
import { writeEntries } from '../diaryWriter'
import type { Photos } from '../fields/photos'
import type { NewRecord } from '../record'
import type { Target } from './saving'

interface Options {
  /** What the user typed and chose, beside the photos. */
  values: object
  photos: Photos
  /** There is something that would be lost. */
  filled: () => boolean
  /** Why it can't be saved as it is. */
  refusal?: () => string | undefined | false
  record: (target: Target) => NewRecord
}

/** For `useEntryForm`, where a form has no working list: all that it holds is one record. */
export function useSingleRecord({ values, photos, filled, refusal, record }: Options) {
  const id = generateRequestId()
  const asItIs = () => JSON.stringify([values, photos.list])
  let saved = ''

  return {
    unsaved: () => filled() && asItIs() !== saved,
    refusal: () => (photos.upload ? '图片上传中，请稍候' : refusal?.()),
    async save(target: Target) {
      const sent = asItIs()
      const outcome = await writeEntries([{ id, petIds: target.petIds, record: record(target) }])
      if (outcome.saved.length) saved = sent
      return outcome
    },
  }
}
