import type { Entry } from '../entries'

/** A thing among all that a note tells. */
export interface Among {
  text: string
  before: readonly Entry[]
  after: readonly Entry[]
  others: readonly Entry[]
}

/** Whether it's told already or again; nothing where a rule can't tell. Some add what it says to the other. */
export type Rule = (entry: Entry, among: Among) => boolean | undefined

/** Whether another thing is told of all these as well; nothing where nobody was named. */
export const isAmong = (whom: Entry['whom'], other: Entry) =>
  whom?.pets.every(pet => other.whom?.pets.includes(pet) ?? false)
export const namesOf = ({ whom }: Pick<Entry, 'whom'>) => whom?.pets.map(({ petid }) => petid).join()
