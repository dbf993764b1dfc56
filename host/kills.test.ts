/*
 * Puts real host processes through sudden death: a folder gets one host after another, each killed
 * at a random moment, and the next host on that folder must still show what was acknowledged.
 * `write` notes an entry only after both of its answers have come, so the kept lists are the
 * measure, and `live` compares them with what `readDay` fetches. Each round writes to a day of its
 * own, which keeps the rounds apart. After a folder's last kill, all its days and photo files are
 * checked and the folder is removed.
 */
import { spawn } from 'node:child_process'
import { createHash, randomBytes, randomUUID } from 'node:crypto'
import { mkdtemp, readdir, readFile, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { createInterface } from 'node:readline'
import { setTimeout as sleep } from 'node:timers/promises'
import { expect, test } from 'vitest'
import { jpeg } from './testing'

/**
 * Kills hosts while they are written to, and looks for all that they had acknowledged.
 * A few times with the other tests; KILLS=1000 npx vitest run host/kills.test.ts --silent=false does it a thousand times.
 */
const KILLS = Number(process.env.KILLS ?? 4)
const HOSTS = KILLS < 10 ? 2 : 4
/** Every folder begins with a household, which may be killed while it moves in. */
const KILLS_A_FOLDER = 25

/**
 * Node resolves the relative import of an evaluated script from the working directory, so the
 * tests must run from the directory that holds `host`. The address has to be the first line
 * printed, because `launch` takes that one.
 */
const start = `
import { startHost } from './host/server.ts'
console.log((await startHost({ folder: process.env.FOLDER, password: 'secret123' })).url)`

/** A host in a process of its own; its address comes when it is ready. */
function launch(folder: string) {
  const child = spawn(process.execPath, ['--import', 'tsx', '--input-type=module', '--eval', start], {
    env: { ...process.env, FOLDER: folder },
    stdio: ['ignore', 'pipe', 'inherit'],
  })
  // Listened for from the beginning, so that `kill` can be awaited even if the process has ended
  // by itself.
  const ended = new Promise(resolve => child.on('exit', resolve))
  // Stays pending if the process dies before it prints its address.
  const url = new Promise<string>(resolve => createInterface(child.stdout).once('line', resolve))
  // SIGKILL can't be caught, so the host gets no chance to finish or close anything.
  const kill = () => (child.kill('SIGKILL'), ended)
  return { url, kill }
}

async function ask(url: string, token: string, body: object | FormData) {
  // For a form `fetch` has to set the content type itself, since it chooses the boundary between
  // the parts.
  const form = body instanceof FormData
  const response = await fetch(url, {
    method: 'POST',
    headers: { 'x-user-id': token, ...(!form && { 'content-type': 'application/json' }) },
    body: form ? body : JSON.stringify(body),
  })
  const answer = await response.json()
  // The verdict is the code in the body. This throw, or a connection that breaks, is what ends the
  // loop in `write`.
  if (answer.code !== 200) throw new Error(answer.msg)
  return answer
}

interface Kept {
  notes: string
  photo: string
}

/** Saves photos and records with them until the host dies, and tells what it acknowledged. */
async function write(url: string, token: string, day: number, kept: Kept[]) {
  // Empty, so that the first round must draw one. The fourth power makes most pictures small: a
  // draw of 0.5 gives 250,000 bytes, 0.9 about 2.6 million.
  let picture = randomBytes(0)
  for (;;) {
    // Now and then the same picture again.
    if (!picture.length || Math.random() < 0.7) picture = randomBytes(Math.ceil(Math.random() ** 4 * 4_000_000))
    const form = new FormData()
    form.append('images', jpeg(new Uint8Array(picture)), 'cat.jpg')
    const [photo] = (await ask(`${url}/daily_data/upload_file`, token, form)).cdn_url_list
    // Serves as the entry's id too. Being unique, it identifies an entry where several writers
    // have used the same `record_ts`, which happens as they share `kept`.
    const notes = randomUUID()
    await ask(`${url}/daily_data/single_eat_and_drink`, token, {
      petid: 1,
      input_type: 'drink',
      msg_json: ['水', '适中', '', 30, 'ml', notes],
      record_ts: day + kept.length,
      pic_url_list: [photo],
      entry_id: notes,
    })
    // Only now are photo and entry both acknowledged. The path is kept without its origin, because
    // the next host may have another address.
    kept.push({ notes, photo: new URL(photo).pathname })
  }
}

async function readDay(url: string, token: string, day: number) {
  // `day` is midnight in Greenwich, 8:00 in Shanghai: 1,599,955,200 becomes 20200913 in both
  // places.
  const start_date = new Date((day + 8 * 3600) * 1000).toISOString().slice(0, 10).replaceAll('-', '')
  const found: Kept[] = []
  for (let last_record_ts = '-1', more = 1; more;) {
    const body = { petid: 1, input_type: 'drink', start_date, end_date: start_date, last_record_ts }
    const page = await ask(`${url}/daily_data/get_date_single_eat_and_drink`, token, body)
    for (const { msgtext, pic_datas } of page.msg_text_list)
      found.push({ notes: msgtext[5], photo: new URL(pic_datas[0]).pathname })
    last_record_ts = page.last_record_ts
    more = page.has_next
  }
  return found
}

const byNotes = (one: Kept, other: Kept) => one.notes.localeCompare(other.notes)

/** One folder, whose hosts are killed so many times. */
async function live(kills: number) {
  const folder = await mkdtemp(join(tmpdir(), 'tabiro-kills-'))
  let killed = 0
  let written = 0
  // The kill while moving in counts as one of the folder's kills, so a folder with a single kill
  // spends it on the writing.
  if (kills > 1) {
    const moving = launch(folder)
    await Promise.race([moving.url, sleep(Math.random() * 3000)])
    await moving.kill()
    killed++
  }

  // Fetched once and used with every later host of the folder, so a sign-in has to outlive the
  // kills too.
  let token = ''
  const days = new Map<number, Kept[]>()
  for (let day = 1_600_000_000 - (1_600_000_000 % 86_400); ; day += 86_400) {
    const host = launch(folder)
    const url = await host.url
    if (!token) {
      const signIn = { phonenumber: '', account: 'buding', password: 'secret123' }
      token = (await ask(`${url}/account_sys/app/get_token`, '', signIn)).token
      const { petid_msg } = await ask(`${url}/account_sys/get_all_regist_pet`, token, {})
      const { mails } = await ask(`${url}/account_sys/get_user_mails`, token, { last_mail_id: '-1' })
      // A move that was cut short must have been completed by now, and not done twice.
      expect([Object.keys(petid_msg).length, mails.length]).toEqual([2, 20])
    }
    const last = killed >= kills
    // Between kills only the latest day is read, to save time; the last host has to show all of
    // them.
    for (const [before, kept] of last ? days : [...days].slice(-1)) {
      const found = await readDay(url, token, before)
      const all = new Set(found.map(({ notes }) => notes))
      expect(all.size, 'nothing is doubled').toBe(found.length)
      const known = new Set(kept.map(({ notes }) => notes))
      // An entry may have been saved though its answer got lost. Such extras are allowed, so they
      // are left out before comparing.
      expect(found.filter(({ notes }) => known.has(notes)).sort(byNotes)).toEqual(kept.toSorted(byNotes))
    }
    if (last) {
      await host.kill()
      break
    }
    const kept: Kept[] = []
    days.set(day, kept)
    const writing = Promise.all(Array.from({ length: 4 }, () => write(url, token, day, kept).catch(() => {})))
    // In the middle of the next ones, however busy the machine is.
    const enough = Math.random() * 10
    // A draw of 3.2 waits for four entries, and the short sleep after it lets the kill fall at any
    // stage of the next requests.
    while (kept.length < enough) await sleep(10)
    await sleep(Math.random() * 50)
    await host.kill()
    // The writers must have stopped before `kept` is counted and compared, or a late answer could
    // still add to it.
    await writing
    killed++
    written += kept.length
  }

  // Whole, also those of which nobody was told.
  const photos = join(folder, 'uploads/photos')
  const names = await readdir(photos)
  for (const name of names) {
    // A file is named after the first 32 hex digits of its content's SHA-256, so one that was only
    // half written gives itself away.
    const hash = createHash('sha256').update(await readFile(join(photos, name)))
    expect(hash.digest('hex').slice(0, 32)).toBe(name.split('.')[0])
  }
  for (const { photo } of [...days.values()].flat()) expect(names).toContain(photo.split('/').pop())
  // A failed expectation throws before this, which leaves the folder there to look into.
  await rm(folder, { recursive: true })
  return { killed, written }
}

test(
  'a host that is killed keeps all that it acknowledged, whole and once',
  async () => {
    let left = KILLS
    const total = { killed: 0, written: 0 }
    await Promise.all(
      Array.from({ length: HOSTS }, async () => {
        while (left > 0) {
          // No `await` stands between reading and lowering `left`, so the parallel loops can't
          // take the same kills. With 4 kills, two folders get 2 each; with 1000, portions of 25
          // make 40 folders.
          const kills = Math.min(left, Math.ceil(KILLS / HOSTS), KILLS_A_FOLDER)
          left -= kills
          const { killed, written } = await live(kills)
          total.killed += killed
          total.written += written
        }
      }),
    )
    console.log(`${total.killed} kills, ${total.written} entries with photos acknowledged`)
    expect(total.killed).toBe(KILLS)
  },
  60_000 + KILLS * 10_000,
)
