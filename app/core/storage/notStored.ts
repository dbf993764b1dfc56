import { events } from '../../platform/events'
import { showModal } from '../../platform/notices'
import { storedKey } from './storageKeys'

const isTheirs = (key: string) => {
  const { whose, what } = storedKey(key)
  return whose !== 'device' && what === 'own'
}

/** A full phone forgets who is signed in and what was only here. Says so when it happens, once. */
export function tellWhatIsNotStored() {
  const stop = events.on('notStored', keys => {
    if (!keys.some(isTheirs)) return
    stop()
    void showModal({
      title: '没能存到手机上',
      content: '手机的存储空间不足，关闭后可能需要重新登录。请清理空间后再试。',
      showCancel: false,
      confirmText: '知道了',
    })
  })
}
