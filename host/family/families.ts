import type { FamilyRecord } from '../../api/family'
import { Refusal, type Context } from '../core/context'
import type { Database } from '../core/database'

export const familyTables = `
CREATE TABLE IF NOT EXISTS family (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  owner_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  name TEXT NOT NULL,
  created_at INTEGER NOT NULL
) STRICT;
CREATE UNIQUE INDEX IF NOT EXISTS family_owner ON family (owner_id);
-- The owner is one of them.
CREATE TABLE IF NOT EXISTS family_member (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  family_id INTEGER NOT NULL REFERENCES family ON DELETE CASCADE,
  account_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  nickname TEXT NOT NULL,
  joined_at INTEGER NOT NULL,
  UNIQUE (family_id, account_id)
) STRICT;
CREATE INDEX IF NOT EXISTS family_member_account ON family_member (account_id);
-- To a number and not to an account: nobody learns from it who has one.
CREATE TABLE IF NOT EXISTS family_invitation (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  family_id INTEGER NOT NULL REFERENCES family ON DELETE CASCADE,
  phonenumber TEXT NOT NULL,
  -- The answer, once there is one.
  accepted INTEGER,
  sent_at INTEGER NOT NULL
) STRICT;
CREATE INDEX IF NOT EXISTS family_invitation_phone ON family_invitation (phonenumber);
CREATE UNIQUE INDEX IF NOT EXISTS family_invitation_open ON family_invitation (family_id, phonenumber)
  WHERE accepted IS NULL;
-- The number may be somebody else's one day.
CREATE TRIGGER IF NOT EXISTS family_invitation_end AFTER DELETE ON account BEGIN
  DELETE FROM family_invitation WHERE phonenumber = OLD.phonenumber;
END;
`

/** Whoever joins is known there by the name of their profile, until they choose another. */
export const addMember = (db: Database, now: number, familyId: number, accountId: number) =>
  db.run(
    `INSERT INTO family_member (family_id, account_id, nickname, joined_at)
     SELECT ?, id, nickname, ? FROM account WHERE id = ? ON CONFLICT DO NOTHING`,
    familyId,
    Math.floor(now / 1000),
    accountId,
  )

/** From here on none of their credentials for this family is good. */
export const removeMember = (db: Database, familyId: number, accountId: number) =>
  db.transaction(() => {
    db.run('DELETE FROM family_member WHERE family_id = ? AND account_id = ?', familyId, accountId)
    db.run('DELETE FROM session WHERE family_id = ? AND account_id = ?', familyId, accountId)
  })

/** Answers the id of the new family, or nothing for whoever owns one. */
export const addFamily = (db: Database, now: number, ownerId: number, name: string) =>
  db.transaction(() => {
    const { id, changes } = db.run(
      'INSERT INTO family (owner_id, name, created_at) VALUES (?, ?, ?) ON CONFLICT DO NOTHING',
      ownerId,
      name,
      now,
    )
    if (!changes) return
    addMember(db, now, id, ownerId)
    return id
  })

export const ownedFamily = (db: Database, ownerId: number) =>
  db.get<{ id: number }>('SELECT id FROM family WHERE owner_id = ?', ownerId)?.id

/** Sent twice before there is an answer, it is one invitation. */
export const invite = (db: Database, now: number, familyId: number, phonenumber: string) =>
  db.run(
    'INSERT INTO family_invitation (family_id, phonenumber, sent_at) VALUES (?, ?, ?) ON CONFLICT DO NOTHING',
    familyId,
    phonenumber,
    now,
  )

/**
 * By which others know a member: without a name of their own, one that nobody else there is likely to have. Its first
 * sign stands in place of a face.
 */
export const memberName = `iif(family_member.nickname = '', substr(account.phonenumber, -4) || '（手机尾号）', family_member.nickname)`

/** An account's families with its place in them. */
export const memberships = `SELECT family_member.id, family_id, family.name AS family_name, nickname AS nickname_family,
  iif(owner_id = account_id, 'owner', 'member') AS role
  FROM family_member JOIN family ON family.id = family_id`
export type Membership = FamilyRecord & { id: number }

/** The caller's place in a family. Whoever has none learns nothing of it. */
export function membership({ db, user }: Context, familyId: number) {
  const found = db.get<Membership>(`${memberships} WHERE family_id = ? AND account_id = ?`, familyId, user.accountId)
  if (!found) throw new Refusal('家庭不存在，或您已不在其中', 404)
  return found
}

export function expectOwner(context: Context, familyId: number) {
  if (membership(context, familyId).role !== 'owner') throw new Refusal('只有户主可以进行此操作', 403)
}
