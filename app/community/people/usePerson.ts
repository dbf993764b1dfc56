import { computed, shallowReactive } from 'vue'
import { fetchFeedUserCommon } from '../communityApi'

interface Known {
  nickname: string
  avatar: string
}

const people = shallowReactive(new Map<string, Known>())
export const learnPerson = (uniqueId: string, { nickname, avatar }: Known) =>
  void people.set(uniqueId, { nickname, avatar })

/** Somebody's name and face as the host tells them. An address may come from anybody, and call them anything. */
export function usePerson(uniqueId: string) {
  if (uniqueId)
    fetchFeedUserCommon({ uniqueId }).then(
      person => learnPerson(uniqueId, person),
      error => console.warn('[community]', error),
    )
  return computed(() => people.get(uniqueId))
}
