import { randomBytes, randomInt } from 'node:crypto'
import { Refusal } from '../core/context'

const MINUTE = 60_000
const HOUR = 60 * MINUTE
/** What was used counts again for so long: the answer may have got lost on its way. */
const AGAIN = 3 * MINUTE
/**
 * Tries for a phone number are counted for each address by itself, so that whoever knows the number keeps nobody out. So
 * many there are in an hour for one number from all addresses, and from one address for all numbers.
 */
const MOST = 50

/** Says when something happens too often. */
export class Limit {
  #times = new Map<string, number[]>()

  constructor(
    readonly most: number,
    readonly span: number,
  ) {}

  /** Counts one more and answers 0, or answers how many milliseconds are left until the next is allowed. */
  take(key: string, now: number) {
    for (const [old, times] of this.#times) {
      if (times.at(-1)! > now - this.span) break
      this.#times.delete(old)
    }
    const times = (this.#times.get(key) ?? []).filter(time => time > now - this.span)
    if (times.length >= this.most) return times[0]! + this.span - now
    // Deleted first, so that the keys stay in the order of their last use.
    this.#times.delete(key)
    this.#times.set(key, [...times, now])
    return 0
  }

  forget(key: string) {
    this.#times.delete(key)
  }
}

/** Six digits sent to a phone number. They live in memory alone. */
export class Codes {
  #codes = new Map<string, { code: string; ends: number; used?: boolean }>()
  #soon = new Limit(1, MINUTE)
  #often = new Limit(10, HOUR)
  #sent = new Limit(MOST, HOUR)
  #tries = new Limit(5, HOUR)
  #tried = new Limit(MOST, HOUR)

  send(phonenumber: string, from: string, now: number) {
    const here = `${from} ${phonenumber}`
    const wait = this.#soon.take(here, now)
    if (wait) throw new Refusal(`验证码已发送，请${Math.ceil(wait / 1000)}秒后再试`, 429)
    if (this.#often.take(here, now) || this.#sent.take(from, now) || this.#sent.take(phonenumber, now))
      throw new Refusal('获取验证码次数过多，请稍后再试', 429)
    this.#tries.forget(here)
    for (const [old, { ends }] of this.#codes) if (ends <= now - HOUR) this.#codes.delete(old)
    // One that is still good stays so: somebody else may have asked for this one.
    const before = this.#codes.get(phonenumber)
    const isGood = before && !before.used && now < before.ends
    const code = isGood ? before.code : String(randomInt(1_000_000)).padStart(6, '0')
    this.#codes.set(phonenumber, { code, ends: now + 5 * MINUTE })
    return code
  }

  check(phonenumber: string, code: string, from: string, now: number) {
    const sent = this.#codes.get(phonenumber)
    if (!sent) throw new Refusal('请先获取验证码')
    if (now >= sent.ends) throw new Refusal('验证码已过期，请重新获取')
    const here = `${from} ${phonenumber}`
    if (this.#tries.take(here, now)) throw new Refusal('验证码错误次数过多，请重新获取')
    if (this.#tried.take(phonenumber, now)) throw new Refusal('验证码错误次数过多，请稍后再试', 429)
    if (code !== sent.code) throw new Refusal('验证码错误')
    this.#tries.forget(here)
    this.#codes.set(phonenumber, { code, ends: Math.min(sent.ends, now + AGAIN), used: true })
  }

  /** What a test reads in place of the text message. */
  latest(phonenumber: string) {
    return this.#codes.get(phonenumber)?.code
  }
}

/**
 * Proof of something just shown, such as a phone number or an Apple ID: a long random text. After its first use it is good
 * for as long as `again` says.
 */
export class Tickets<Proven> {
  #tickets = new Map<string, { proves: Proven; ends: number }>()

  constructor(
    readonly lasts: number,
    readonly again: number,
  ) {}

  issue(proves: Proven, now: number) {
    for (const [old, ticket] of this.#tickets) if (ticket.ends <= now) this.#tickets.delete(old)
    const ticket = randomBytes(24).toString('base64url')
    this.#tickets.set(ticket, { proves, ends: now + this.lasts })
    return ticket
  }

  /** What the ticket proves; nothing for an expired or an invented one. */
  use(ticket: string, now: number) {
    const found = this.#tickets.get(ticket)
    if (!found || found.ends <= now) return
    found.ends = Math.min(found.ends, now + this.again)
    return found.proves
  }
}

export class Secrets {
  codes = new Codes()
  tickets = new Tickets<string>(10 * MINUTE, AGAIN)
  /** Each lets the account of whoever is signed in here in somewhere else: once, and soon. */
  entryCodes = new Tickets<number>(MINUTE, 0)
  /** Wrong passwords: from one address, and from all. */
  wrongPasswords = new Limit(5, 15 * MINUTE)
  allPasswords = new Limit(MOST, HOUR)
}
