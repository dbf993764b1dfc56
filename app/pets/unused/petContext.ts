import { petStore } from '../petStore'

/** For those who want the pets once and don't follow them. */
export async function getCompletePetList() {
  await petStore.refresh()
  return petStore.list
}

/** What a tab knows of the pets where it is a page of its own. Never fails: without an answer there are none. */
export async function loadMpEmbedPetContext() {
  if (!petStore.list.length) await petStore.refresh().catch(error => console.warn('[pets]', error))
  const { list: petList, current } = petStore
  return { petList, currentPetId: current?.petId ?? null, currentPetName: current?.petname ?? '' }
}
