import { setImmediate } from 'node:timers/promises'
import type { ReportRecord, reports, ReportTexts } from '../../api/reports'
import { Refusal, type Context, type Handlers } from '../core/context'
import { dayAfter } from '../core/time'
import { latestDay } from '../diary/days'
import { askForLetter, factsOf } from '../mind/letters/byModel'
import { findingsIn, writeLetter, type Part } from '../mind/letters/letter'
import { ownPet, type PetRow } from '../pets'
import { countUp } from './counts'
import { openDiary } from './pages'
import { periodOf, type Period } from './periods'

export const reportTables = `
-- What a model wrote. It stays as long as the diary says the same.
CREATE TABLE IF NOT EXISTS report_text (
  petid INTEGER NOT NULL REFERENCES pet ON DELETE CASCADE,
  type TEXT NOT NULL,
  dateymd TEXT NOT NULL,
  facts TEXT NOT NULL,
  -- JSON
  texts TEXT NOT NULL,
  PRIMARY KEY (petid, type, dateymd)
) STRICT, WITHOUT ROWID;
`

const PAGE = 10

async function write(context: Context, pet: PetRow, period: Period): Promise<ReportTexts> {
  const { db, time, model } = context
  const pages = openDiary(context, pet.petid, period)
  const findings = findingsIn(pages, time)
  const plain = writeLetter(findings, pages)
  if (!model) return plain
  const facts = factsOf(findings)
  const which = [pet.petid, period.type, period.out]
  const kept = db.get<{ texts: string }>(
    'SELECT texts FROM report_text WHERE petid = ? AND type = ? AND dateymd = ? AND facts = ?',
    ...which,
    facts,
  )
  if (kept) return JSON.parse(kept.texts)
  const said = await askForLetter(pet.petname, facts, model)
  // What can't wait is told as it stands.
  const isUrgent = (part: string) => findings[part as Part]?.some(({ urgency = 'calm' }) => urgency !== 'calm')
  const texts = Object.fromEntries(
    Object.entries(plain).map(([part, text]) => [part, (!isUrgent(part) && said.get(part)) || text]),
  )
  // The pet may be gone by now.
  db.run(
    'INSERT OR REPLACE INTO report_text SELECT petid, ?, ?, ?, ? FROM pet WHERE petid = ?',
    ...which.slice(1),
    facts,
    JSON.stringify(texts),
    pet.petid,
  )
  return texts
}

export const reportHandlers: Handlers<typeof reports> = {
  async '/report_sys/get_report_date_datas'({ petid, report_time_type: type, last_date }, context) {
    const pet = ownPet(context, petid)
    const today = context.time.day(context.now)
    // What isn't over yet comes out later.
    let before = periodOf(type, last_date ? dayAfter(last_date, -1) : today).first
    const date_datas: ReportRecord[] = []
    for (;;) {
      const day = latestDay(context, petid, before)
      if (!day || date_datas.length === PAGE)
        return { date_datas, has_next: day ? 1 : 0, last_date: date_datas.at(-1)?.dateymd ?? '-1' }
      const period = periodOf(type, day)
      date_datas.push(countUp(context, pet, period))
      before = period.first
      // Others are served between two of them.
      await setImmediate()
    }
  },

  async '/report_sys/get_report_llm_result'({ petid, report_time_type: type, dateymd }, context) {
    const pet = ownPet(context, petid)
    const period = periodOf(type, dayAfter(dateymd, -1))
    if (period.out !== dateymd || dateymd > context.time.day(context.now)) throw new Refusal('没有这一天的报告', 404)
    return { llm_result: await write(context, pet, period) }
  },
}
