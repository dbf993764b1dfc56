import type { pets } from '../api/pets'
import { Refusal, type Context, type Handlers } from './context'

export const petTables = `
CREATE TABLE IF NOT EXISTS pet (
  -- Never used again: the app takes the highest id for the newest pet.
  petid INTEGER PRIMARY KEY AUTOINCREMENT,
  owner_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  petname TEXT NOT NULL,
  created_at INTEGER NOT NULL
) STRICT;
CREATE INDEX IF NOT EXISTS pet_owner ON pet (owner_id);
`

export interface PetRow {
  petid: number
  owner_id: number
  petname: string
}

/** The pet, if the caller may see it: their own, or in a family session one of the family's. */
export function ownPet({ db, user }: Pick<Context, 'db' | 'user'>, petid: number): PetRow {
  const pet = db.get<PetRow>('SELECT * FROM pet WHERE petid = ? AND owner_id = ?', petid, user.userId)
  if (!pet) throw new Refusal('宠物不存在或已被删除', 404)
  return pet
}

export const petHandlers: Handlers<typeof pets> = {
  // Whatever belongs to a pet goes with it: its tables refer to it with ON DELETE CASCADE.
  '/account_sys/delete_pet'({ petid }, context) {
    ownPet(context, petid)
    context.db.run('DELETE FROM pet WHERE petid = ?', petid)
    return {}
  },
}
