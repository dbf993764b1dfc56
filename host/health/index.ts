/*
 * Lists, creates and serves the health reports of a pet. A stored report is no more than a pet and
 * a range of days: creating one checks the range, makes sure the diary has entries in it and
 * answers with a path, and requesting that path gathers the pet, its picture and its diary and
 * draws the PDF. All three handlers go through `ownPet`, the last one only once the report has
 * told which pet it is about.
 */
import { fileURLToPath } from 'node:url'
import type { healthReports } from '../../api/healthReports'
import { Refusal, type Context, type Handlers } from '../core/context'
import { before, LIMIT, pageOf } from '../core/paging'
import { dayAfter } from '../core/time'
import { weightBy } from '../diary/weights'
import { ownPet, type PetRow } from '../pets'
import { readDiary } from './diary'

/**
 * The unique range is what lets the insert below skip a report that exists already. Days are kept
 * as text of eight digits, such as 20260301.
 */
export const healthReportTables = `
CREATE TABLE IF NOT EXISTS health_report (
  report_id INTEGER PRIMARY KEY AUTOINCREMENT,
  petid INTEGER NOT NULL REFERENCES pet ON DELETE CASCADE,
  start_date TEXT NOT NULL,
  end_date TEXT NOT NULL,
  UNIQUE (petid, start_date, end_date)
) STRICT;
`

interface Row {
  report_id: number
  petid: number
  start_date: string
  end_date: string
}

const pathOf = ({ report_id }: Row) => `/daily_data/health_report?report_id=${report_id}`

/** The day three months on. One that the month lacks runs over into the next, as in the app. */
const threeMonthsAfter = (day: string) => {
  // `Date.UTC` counts months from 0, so adding 2 to the written month lands three months on.
  // 20261130 asks for 30 February 2027 and becomes 20270302. Building and printing both in UTC
  // keeps the local time zone from shifting the day.
  const date = new Date(Date.UTC(Number(day.slice(0, 4)), Number(day.slice(4, 6)) + 2, Number(day.slice(6))))
  return date.toISOString().slice(0, 10).replaceAll('-', '')
}

/** Pictures that a PDF can hold. */
const isDrawable = (picture?: Buffer) => picture && /^(\xff\xd8|\x89PNG)/.test(picture.toString('latin1', 0, 4))

const portrait = ({ gender }: PetRow) =>
  fileURLToPath(
    new URL(`../../app/public/static/images/cat_avatar_${gender === '女' ? 'girl' : 'boy'}.png`, import.meta.url),
  )

/**
 * The newest entry for each kind and name, vaccines first because their kind sorts last in the
 * alphabet. For these kinds `at` is compared with a day written as a number, such as 20260520, not
 * with seconds.
 */
const lastOf = ({ db }: Context, petid: number, until: string) =>
  db
    .all<{ kind: string; name: string; day: number }>(
      `SELECT kind, name, max(at) AS day FROM record WHERE petid = ? AND kind IN ('vaccinum', 'insectrepellent') AND at <= ?
       GROUP BY kind, name ORDER BY kind DESC, day DESC`,
      petid,
      Number(until),
    )
    .map(({ kind, name, day }) => ({ kind: kind === 'vaccinum' ? '疫苗' : '驱虫', name, day: String(day) }) as const)

export const healthReportHandlers: Handlers<typeof healthReports> = {
  '/daily_data/get_health_report_datas'({ petid, last_token }, context) {
    ownPet(context, petid)
    // Newest first: ids grow with each report, so the id of a page's last row can serve as the
    // bound for the next page.
    const rows = context.db.all<Row>(
      `SELECT * FROM health_report WHERE petid = ? AND report_id < ? ORDER BY report_id DESC LIMIT ${LIMIT}`,
      petid,
      before(last_token),
    )
    const { shown, ...rest } = pageOf(rows, row => row.report_id)
    const report_datas = shown.map(row => ({
      start_date: row.start_date,
      end_date: row.end_date,
      url_path: pathOf(row),
    }))
    return { report_datas, ...rest }
  },

  '/daily_data/comp_health_report_datas'({ petid, start_date, end_date }, context) {
    ownPet(context, petid)
    // Days of eight digits compare as text in the order of the calendar. A range of a single day
    // passes.
    if (start_date > end_date || end_date > threeMonthsAfter(start_date)) throw new Refusal('日期区间不能超过3个月')
    const diary = readDiary(context, petid, start_date, end_date)
    const records = Object.values(diary).flat()
    if (!records.length) throw new Refusal('这段时间还没有记录，请换一个日期区间')
    // Drawn when it's read, so that it holds what the diary says by then.
    const days = [petid, start_date, end_date] as const
    // If the same range is there already, nothing is inserted and no new id is handed out. The
    // select after it therefore finds the row in either case, and the path stays the same.
    context.db.run('INSERT OR IGNORE INTO health_report (petid, start_date, end_date) VALUES (?, ?, ?)', ...days)
    const report = context.db.get<Row>(
      'SELECT * FROM health_report WHERE petid = ? AND start_date = ? AND end_date = ?',
      ...days,
    )!
    const written = new Set(records.map(({ day }) => day)).size
    return { url_path: pathOf(report), count_msg: `汇总了${written}天的${records.length}条记录` }
  },

  async '/daily_data/health_report'({ report_id }, context) {
    const report = context.db.get<Row>('SELECT * FROM health_report WHERE report_id = ?', report_id)
    if (!report) throw new Refusal('健康报告不存在或已被删除', 404)
    const pet = ownPet(context, report.petid)
    const { start_date: first, end_date: last } = report
    // A picture that can't be read counts as none, so the report is drawn with the stock portrait
    // and doesn't fail.
    const own = await context.read(pet.avatar_url).catch(() => undefined)
    const picture = isDrawable(own) ? own! : portrait(pet)
    const today = context.time.day(context.now)
    // What draws on paper needs room that nothing else does.
    const { drawReport } = await import('./report')
    // The weight is looked up as of the end of the range, and 0 stands for none known. Vaccines
    // and worming are taken up to today instead, even where the range ended long ago.
    return drawReport({
      pet: { ...pet, weight: weightBy(context, pet, dayAfter(last)) ?? 0 },
      allergy: JSON.parse(pet.allergy),
      medicalhistory: JSON.parse(pet.medicalhistory),
      picture,
      first,
      last,
      diary: readDiary(context, pet.petid, first, last),
      given: lastOf(context, pet.petid, today),
      today,
    })
  },
}
