import { randomBytes, scrypt, timingSafeEqual, type ScryptOptions } from 'node:crypto'
import { promisify } from 'node:util'
import { roomFor } from './line'

const slowly = promisify<string, Buffer, number, ScryptOptions, Buffer>(scrypt)

/** Slow on purpose, for whoever guesses. Tests turn it down. */
export const cost = { N: 2 ** 15, r: 8, p: 3, maxmem: 64 * 1024 * 1024 }

/**
 * Passwords are hashed where files are read, too. Half of that room is theirs, so that pictures go on coming.
 * Nobody waits longer than for a few seconds.
 */
export const inTurn = roomFor(2, 30)

const hash = (password: string, salt: Buffer) => slowly(password, salt, 32, cost)

/** What is kept of a password: a salt and a slow hash. */
export async function seal(password: string, from: string) {
  const salt = randomBytes(16)
  const key = await inTurn(from, () => hash(password, salt))
  return `${salt.toString('base64url')}.${key.toString('base64url')}`
}

/** For whoever's turn it is. Takes as long without a seal, so that nobody learns from the time whether an account exists. */
export async function opens(password: string, sealed: string | null | undefined) {
  const [salt = '', key = ''] = (sealed ?? '').split('.')
  const given = await hash(password, Buffer.from(salt, 'base64url'))
  return !!sealed && timingSafeEqual(given, Buffer.from(key, 'base64url'))
}
