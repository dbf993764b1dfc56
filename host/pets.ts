/*
 * Keeps the pets of an account and answers for their profiles and pictures. Handlers that are
 * given a pet's number go through ownPet first, which refuses whatever isn't the caller's. Profile
 * fields then pass through weighed and write on their way in, and through toPet on their way out.
 * Registrations and edits carry an entry_id and a revision, so that repeated or late sendings do
 * no harm. Pictures take a way of their own, since their changes are counted.
 */
import type { Pet, pets } from '../api/pets'
import { changesIn } from './core/changes'
import { Refusal, type Context, type Handlers } from './core/context'
import { holdOne, isNewest } from './core/sendings'
import type { Database } from './core/database'

/**
 * What exists is left as it is, so a column added here doesn't reach a table that is there
 * already.
 */
export const petTables = `
CREATE TABLE IF NOT EXISTS pet (
  -- Never used again: the app takes the highest id for the newest pet.
  petid INTEGER PRIMARY KEY AUTOINCREMENT,
  owner_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  petname TEXT NOT NULL,
  gender TEXT NOT NULL DEFAULT '保密',
  breed TEXT NOT NULL DEFAULT '',
  birthday TEXT NOT NULL DEFAULT '',
  weight REAL NOT NULL DEFAULT 0,
  -- What was typed into the profile, and when, in seconds. A weighing after it is newer.
  typed_weight REAL,
  typed_at INTEGER,
  canlay INTEGER NOT NULL DEFAULT 0,
  sterildate TEXT NOT NULL DEFAULT '',
  tohomedate TEXT NOT NULL DEFAULT '',
  -- Lists are JSON.
  allergy TEXT NOT NULL DEFAULT '[]',
  medicalhistory TEXT NOT NULL DEFAULT '[]',
  mainfoodpreferences TEXT NOT NULL DEFAULT '[]',
  avatar_url TEXT NOT NULL DEFAULT '',
  created_at INTEGER NOT NULL
) STRICT;
CREATE INDEX IF NOT EXISTS pet_owner ON pet (owner_id);
-- Of a pet, or of the account itself.
CREATE TABLE IF NOT EXISTS avatar_change (
  account_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  petid INTEGER REFERENCES pet ON DELETE CASCADE,
  changed_at INTEGER NOT NULL
) STRICT;
CREATE INDEX IF NOT EXISTS avatar_change_account ON avatar_change (account_id, petid);
`

/**
 * Toggles JSON in three places: the type of a row, reading in toPet and the columns that write may
 * set.
 */
const lists = ['allergy', 'medicalhistory', 'mainfoodpreferences'] as const

export type PetRow = Omit<Pet, (typeof lists)[number]> &
  Record<(typeof lists)[number], string> & { petid: number; owner_id: number; created_at: number }

/**
 * Returning never lets it stand after ?? where a row is expected.
 */
function gone(): never {
  throw new Refusal('宠物不存在或已被删除', 404)
}

/** How old somebody is in whole months, as of a day. */
export function monthsOn(day: string, birthday: string) {
  // Days are written like 20240229, so comparing them as text compares them in time. Unknown or
  // future birthdays give undefined, not 0.
  if (!birthday || birthday > day) return
  const [from, to] = [birthday, day].map(each => Number(each.slice(0, 4)) * 12 + Number(each.slice(4, 6)))
  // A month counts once its day is reached: from 20240229 to 20240828 it is 6 less 1, so 5.
  return to! - from! - (day.slice(6) < birthday.slice(6) ? 1 : 0)
}

/** The same as people say it: "2岁2个月". */
export function ageOn(day: string, birthday: string) {
  const months = monthsOn(day, birthday)
  if (months === undefined) return ''
  // 26 months give "2岁2个月", 24 just "2岁", and a newborn "0个月".
  return `${months >= 12 ? `${Math.floor(months / 12)}岁` : ''}${months % 12 || months < 12 ? `${months % 12}个月` : ''}`
}

/** All that the caller may see. */
export const readPets = ({ db, user }: Pick<Context, 'db' | 'user'>) =>
  db.all<PetRow>('SELECT * FROM pet WHERE owner_id = ? ORDER BY petid', user.userId)

/** The pet, if the caller may see it: their own, or in a family session one of the family's. */
export function ownPet({ db, user }: Pick<Context, 'db' | 'user'>, petid: number): PetRow {
  return db.get<PetRow>('SELECT * FROM pet WHERE petid = ? AND owner_id = ?', petid, user.userId) ?? gone()
}

/**
 * What write may set. The avatar_url isn't among them, so that an edit can't get round the count
 * of pictures.
 */
const columns = [
  'petname',
  'gender',
  'breed',
  'birthday',
  'weight',
  'canlay',
  'sterildate',
  'tohomedate',
  ...lists,
] as const

/**
 * Picks columns by name, so the owner, the typed weight and the time of creation stay inside.
 */
const toPet = (row: PetRow) =>
  Object.fromEntries(
    [...columns, 'avatar_url' as const].map(column => [
      column,
      (lists as readonly string[]).includes(column) ? JSON.parse(String(row[column])) : row[column],
    ]),
  ) as unknown as Pet

/**
 * An empty weight becomes 0, the column's default; one that wasn't sent stays out, so that write
 * leaves it alone.
 */
type Details = { [Column in (typeof columns)[number]]?: Column extends 'weight' ? string : Pet[Column] }
/** A weight is typed, and kept as a number. */
const weighed = ({ weight, ...details }: Details): Partial<Pet> => ({
  ...details,
  ...(weight !== undefined && { weight: Number(weight) }),
})
const labels = {
  petname: '宠物昵称',
  gender: '性别',
  breed: '品种',
  birthday: '生日',
  weight: '体重',
  canlay: '是否绝育',
  sterildate: '绝育日期',
  tohomedate: '到家日期',
  allergy: '过敏情况',
  medicalhistory: '病历',
  mainfoodpreferences: '口味偏好',
}

/** Writes the fields that were sent; an empty one is cleared. */
function write({ db, now }: Context, petid: number, details: Partial<Pet>) {
  // Column names go into the SQL as text, and they come from the fixed list alone; values are
  // bound. Without any field, the statement would have nothing to set.
  const sent = columns.filter(column => details[column] !== undefined)
  if (!sent.length) return
  const values = sent.map(column => {
    const value = details[column]!
    return Array.isArray(value) ? JSON.stringify(value) : value
  })
  // The form sends the weight along with whatever else was changed.
  if (details.weight !== undefined)
    db.run(
      'UPDATE pet SET typed_weight = ?1, typed_at = ?2 WHERE petid = ?3 AND weight <> ?1',
      details.weight,
      Math.floor(now / 1000),
      petid,
    )
  // Has to come after the update above, which compares with the old weight: if 4.35 is sent again
  // for 4.35, typed_at stays.
  db.run(`UPDATE pet SET ${sent.map(column => `${column} = ?`).join(', ')} WHERE petid = ?`, ...values, petid)
}

export const AVATAR_DAYS = 7
const AVATARS = 3

/** How often the picture of a pet, or of the account itself, may still change. */
export function avatarsLeft(db: Database, now: number, accountId: number, petid?: number) {
  // Times are milliseconds here. IS also finds null, which stands for the account's own picture; =
  // would find no row. Each account has its own count for a pet.
  const { changes } = db.get<{ changes: number }>(
    'SELECT count(*) AS changes FROM avatar_change WHERE account_id = ? AND petid IS ? AND changed_at > ?',
    accountId,
    petid ?? null,
    now - AVATAR_DAYS * 24 * 60 * 60_000,
  )!
  return Math.max(0, AVATARS - changes)
}

export const petHandlers: Handlers<typeof pets> = {
  '/account_sys/get_all_regist_pet': (_, context) => ({
    petid_msg: Object.fromEntries(readPets(context).map(row => [row.petid, toPet(row)])),
  }),

  '/account_sys/get_pet_basic_msg': ({ petid }, context) => ({ ...toPet(ownPet(context, petid)), petid }),

  '/account_sys/regist_pet'({ entry_id, revision, ...details }, context) {
    const { db, now, user } = context
    function fill(petid: number) {
      write(context, petid, weighed(details))
      return petid
    }
    const sql = 'INSERT INTO pet (owner_id, petname, created_at) VALUES (?, ?, ?)'
    const new_petid = holdOne(
      db,
      user.userId,
      { entry_id, revision },
      {
        kind: 'pet',
        // The row starts with what it can't do without; fill writes the rest.
        add: () => fill(db.run(sql, user.userId, details.petname, now).id),
        // The pet may be deleted by now. Then nothing is written.
        change: petid => db.get('SELECT 1 FROM pet WHERE petid = ?', petid) && fill(petid),
      },
    )
    return { new_petid }
  },

  '/account_sys/update_pet_basic_msg'({ petid, entry_id, revision, before, ...details }, context) {
    const { db, user } = context
    return db.transaction(() => {
      // Refuses before the revision is looked at, so a late edit of a deleted pet gets a 404, too.
      const held = toPet(ownPet(context, petid))
      if (isNewest(db, user.userId, { entry_id, revision }))
        write(context, petid, changesIn<Pet>(held, weighed(details), before && weighed(before), labels))
      // An outdated edit gets the same answer as one that was written.
      return {}
    })
  },

  async '/account_sys/upload_avatar'({ petid }, context) {
    const { db, now, user, keep, files } = context
    // Asked before the file is kept, so that nothing is stored for somebody else's pet.
    if (petid) ownPet(context, petid)
    const path = await keep('avatars', files[0]!.path)
    // Keeping the file takes a while, in which the pet may go or another picture come. So pet and
    // count are read here, together with the writing.
    return db.transaction(() => {
      const left = avatarsLeft(db, now, user.accountId, petid)
      const before = petid
        ? ownPet(context, petid).avatar_url
        : db.get<{ avatar: string }>('SELECT avatar FROM account WHERE id = ?', user.accountId)!.avatar
      // Chosen anew because no answer came, it is there already.
      if (path === before) return { upload_succ: 1, msg: `${AVATAR_DAYS}天内还可修改${left}次头像` }
      // Comes after the comparison above: whoever repeats their third change is told 0 left, not
      // refused.
      if (!left) throw new Refusal(`${AVATAR_DAYS}天内只能修改${AVATARS}次头像，请过几天再试`, 429)
      if (petid) db.run('UPDATE pet SET avatar_url = ? WHERE petid = ?', path, petid)
      else db.run('UPDATE account SET avatar = ? WHERE id = ?', path, user.accountId)
      // Counted before this row was there, left is one too many for the answer.
      db.run('INSERT INTO avatar_change VALUES (?, ?, ?)', user.accountId, petid ?? null, now)
      return { upload_succ: 1, msg: `${AVATAR_DAYS}天内还可修改${left - 1}次头像` }
    })
  },

  // Whatever belongs to a pet goes with it: its tables refer to it with ON DELETE CASCADE.
  '/account_sys/delete_pet'({ petid }, context) {
    // Called for its refusal alone: the statement below asks for no owner.
    ownPet(context, petid)
    context.db.run('DELETE FROM pet WHERE petid = ?', petid)
    return {}
  },
}
