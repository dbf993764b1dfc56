import type { PetRow } from '../../pets'

/** Whom a sentence names, in the order in which it does. */
export function petsIn<Pet extends Pick<PetRow, 'petname'>>(text: string, pets: Pet[]) {
  let rest = text
  return pets
    .toSorted((a, b) => b.petname.length - a.petname.length)
    .flatMap(pet => {
      const at = rest.indexOf(pet.petname)
      // A longer name may hold a shorter one.
      rest = rest.replaceAll(pet.petname, ' '.repeat(pet.petname.length))
      return at < 0 ? [] : { pet, at }
    })
    .toSorted((a, b) => a.at - b.at)
    .map(({ pet }) => pet)
}
