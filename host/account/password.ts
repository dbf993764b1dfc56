import { randomBytes, scrypt, timingSafeEqual, type ScryptOptions } from 'node:crypto'
import { promisify } from 'node:util'
import { Refusal } from '../core/context'

const slowly = promisify<string, Buffer, number, ScryptOptions, Buffer>(scrypt)

/** Slow on purpose, for whoever guesses. Tests turn it down. */
export const cost = { N: 2 ** 15, r: 8, p: 3, maxmem: 64 * 1024 * 1024 }

/** Passwords are hashed where files are read, too. Half of that room is theirs, so that pictures go on coming. */
const ROOM = 2
let hashing = 0

export function expectRoom() {
  if (hashing >= ROOM) throw new Refusal('登录人数较多，请稍后再试', 429)
}

async function hash(password: string, salt: Buffer) {
  expectRoom()
  hashing++
  try {
    return await slowly(password, salt, 32, cost)
  } finally {
    hashing--
  }
}

/** What is kept of a password: a salt and a slow hash. */
export async function seal(password: string) {
  const salt = randomBytes(16)
  return `${salt.toString('base64url')}.${(await hash(password, salt)).toString('base64url')}`
}

/** Takes as long without a seal, so that nobody learns from the time whether an account exists. */
export async function opens(password: string, sealed: string | null | undefined) {
  const [salt = '', key = ''] = (sealed ?? '').split('.')
  const given = await hash(password, Buffer.from(salt, 'base64url'))
  return !!sealed && timingSafeEqual(given, Buffer.from(key, 'base64url'))
}
