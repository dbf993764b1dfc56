import type { Persona, settings } from '../api/settings'
import { changesIn } from './core/changes'
import type { Context, Handlers } from './core/context'

export const settingTables = `
-- What somebody wants to be reminded of. Without a row they don't.
CREATE TABLE IF NOT EXISTS wanted_reminder (
  account_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  remind_func TEXT NOT NULL,
  PRIMARY KEY (account_id, remind_func)
) STRICT, WITHOUT ROWID;
-- How zor talks to somebody.
CREATE TABLE IF NOT EXISTS persona (
  account_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  -- On a visit to a family it may be another; 0 is at home.
  family_id INTEGER NOT NULL,
  name TEXT NOT NULL,
  tone TEXT NOT NULL,
  emotion TEXT NOT NULL,
  length TEXT NOT NULL,
  proactivity TEXT NOT NULL,
  PRIMARY KEY (account_id, family_id)
) STRICT, WITHOUT ROWID;
`

const choices = {
  风格: ['像老朋友', '活泼俏皮', '专业严谨', '简单直接'],
  情感: ['温柔体贴', '开朗乐观', '冷静理性'],
  回复长度: ['简短', '适中', '详细'],
  主动性: ['会主动关心', '有问才答'],
}

const nobody: Persona = { name: '', tone: '', emotion: '', length: '', proactivity: '' }
const labels = { name: '昵称', tone: '风格', emotion: '情感', length: '回复长度', proactivity: '主动性' }

export const personaOf = ({ db, user }: Pick<Context, 'db' | 'user'>) =>
  db.get<Persona>(
    'SELECT name, tone, emotion, length, proactivity FROM persona WHERE account_id = ? AND family_id = ?',
    user.accountId,
    user.familyId ?? 0,
  )

export const settingHandlers: Handlers<typeof settings> = {
  '/account_sys/check_remind_open'({ remind_func }, { db, user }) {
    const wanted = db.get(
      'SELECT 1 FROM wanted_reminder WHERE account_id = ? AND remind_func = ?',
      user.accountId,
      remind_func,
    )
    return { check_result: wanted ? 1 : 0 }
  },

  '/account_sys/open_remind'({ remind_func, open_ornot }, { db, user }) {
    db.run(
      open_ornot === '1'
        ? 'INSERT OR IGNORE INTO wanted_reminder VALUES (?, ?)'
        : 'DELETE FROM wanted_reminder WHERE account_id = ? AND remind_func = ?',
      user.accountId,
      remind_func,
    )
    return {}
  },

  '/voveruzore_cat/get_common_custom_settings': () => choices,

  '/voveruzore_cat/get_custom_settings': (_, context) => ({ custom_settings_conf: personaOf(context) ?? nobody }),

  '/voveruzore_cat/set_custom_settings'({ doctor_cat_conf, before }, context) {
    const { db, user } = context
    const held = personaOf(context) ?? nobody
    const changes = changesIn<Persona>(held, doctor_cat_conf, before, labels)
    const { name, tone, emotion, length, proactivity } = { ...held, ...changes }
    db.run(
      'INSERT OR REPLACE INTO persona VALUES (?, ?, ?, ?, ?, ?, ?)',
      user.accountId,
      user.familyId ?? 0,
      name,
      tone,
      emotion,
      length,
      proactivity,
    )
    return {}
  },
}
