import { anyStorage, storage } from '../../platform/storage'
import { joinConversations } from './conversations'
import { joinMessages } from './messages'
import { getPhoneNumber, getPhoneNumberFromCache, UNKNOWN } from './phoneNumber'

/** How two values of each kind become one; what lies under the number already is known better. */
const kinds = {
  im_conversations_: joinConversations,
  im_messages_: joinMessages,
  im_offline_messages_: joinMessages,
  im_read_status_: (known: object, left: object) => ({ ...left, ...known }),
  im_last_sync_checkpoint_: (known: string) => known,
}

/** Gives what was kept while nobody knew the phone number to the person whose it is. */
function claimUnknown() {
  const phone = getPhoneNumberFromCache()
  if (!phone) return
  for (const [kind, join] of Object.entries(kinds))
    for (const key of storage.keys().filter(each => each.startsWith(kind + UNKNOWN))) {
      const own = key.replace(UNKNOWN, phone)
      const [known, left] = [anyStorage.get(own), anyStorage.get(key)]
      anyStorage.set(own, known ? join(known as never, left as never) : left)
      storage.remove(key)
    }
}

/** Learns whose conversations are kept here. Until somebody says, they are kept under "unknown". */
export async function refreshPhoneNumber(forceRefresh = false) {
  await getPhoneNumber(forceRefresh)
  claimUnknown()
}
