import { getPetAvatarUrlSync, isShowable, type PetListEntry } from '../pet'

/** For those who wait for it; there is nothing to wait for. */
export const getPetAvatarUrl = async (path?: string, gender?: string) => getPetAvatarUrlSync(path, gender)

/** Gives pets from elsewhere a picture to show, but those that have one. */
export const processPetListAvatars = async <P extends Partial<Pick<PetListEntry, 'avatar' | 'avatar_url' | 'gender'>>>(
  pets: readonly P[],
) =>
  pets.map(pet =>
    isShowable(pet.avatar ?? '') ? pet : { ...pet, avatar: getPetAvatarUrlSync(pet.avatar_url, pet.gender) },
  )
