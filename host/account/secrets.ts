import { randomBytes, randomInt } from 'node:crypto'
import { Refusal } from '../core/context'

const MINUTE = 60_000
const HOUR = 60 * MINUTE
/** What was used counts again for so long: the answer may have got lost on its way. */
const AGAIN = 3 * MINUTE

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

interface Code {
  code: string
  ends: number
  tries: number
}

/** Six digits sent to a phone number. They live in memory alone. */
export class Codes {
  #codes = new Map<string, Code>()
  #soon = new Limit(1, MINUTE)
  #often = new Limit(10, HOUR)

  send(phonenumber: string, now: number) {
    const wait = this.#soon.take(phonenumber, now)
    if (wait) throw new Refusal(`验证码已发送，请${Math.ceil(wait / 1000)}秒后再试`, 429)
    if (this.#often.take(phonenumber, now)) throw new Refusal('获取验证码次数过多，请稍后再试', 429)
    const code = String(randomInt(1_000_000)).padStart(6, '0')
    for (const [old, { ends }] of this.#codes) if (ends <= now - HOUR) this.#codes.delete(old)
    this.#codes.set(phonenumber, { code, ends: now + 5 * MINUTE, tries: 0 })
    return code
  }

  check(phonenumber: string, code: string, now: number) {
    const sent = this.#codes.get(phonenumber)
    if (!sent) throw new Refusal('请先获取验证码')
    if (now >= sent.ends) throw new Refusal('验证码已过期，请重新获取')
    if (sent.tries >= 5) throw new Refusal('验证码错误次数过多，请重新获取')
    if (code !== sent.code) {
      sent.tries++
      throw new Refusal('验证码错误')
    }
    sent.ends = Math.min(sent.ends, now + AGAIN)
  }

  /** What a test reads in place of the text message. */
  latest(phonenumber: string) {
    return this.#codes.get(phonenumber)?.code
  }
}

/** Proof of something just shown, such as a phone number or an Apple ID: a long random text. */
export class Tickets {
  #tickets = new Map<string, { proves: string; ends: number }>()

  issue(proves: string, now: number) {
    for (const [old, ticket] of this.#tickets) if (ticket.ends <= now) this.#tickets.delete(old)
    const ticket = randomBytes(24).toString('base64url')
    this.#tickets.set(ticket, { proves, ends: now + 10 * MINUTE })
    return ticket
  }

  /** What the ticket proves; nothing for an expired or an invented one. */
  use(ticket: string, now: number) {
    const found = this.#tickets.get(ticket)
    if (!found || found.ends <= now) return
    found.ends = Math.min(found.ends, now + AGAIN)
    return found.proves
  }
}

/** Lets somebody who is signed in here in somewhere else: once, and soon. */
export class EntryCodes {
  #codes = new Map<string, { accountId: number; ends: number }>()

  issue(accountId: number, now: number) {
    for (const [old, { ends }] of this.#codes) if (ends <= now) this.#codes.delete(old)
    const code = randomBytes(24).toString('base64url')
    this.#codes.set(code, { accountId, ends: now + MINUTE })
    return code
  }

  /** Whose it is; nobody's when it was used before. */
  use(code: string, now: number) {
    const found = this.#codes.get(code)
    this.#codes.delete(code)
    return found && found.ends > now ? found.accountId : undefined
  }
}

export class Secrets {
  entryCodes = new EntryCodes()
  codes = new Codes()
  tickets = new Tickets()
  /** Wrong passwords. */
  wrongPasswords = new Limit(5, 15 * MINUTE)
}
