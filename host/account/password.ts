import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto'

/** Slow on purpose, for whoever guesses. Tests turn it down. */
export const cost = { N: 2 ** 15, r: 8, p: 3, maxmem: 64 * 1024 * 1024 }

const hash = (password: string, salt: Buffer) =>
  new Promise<Buffer>((resolve, reject) =>
    scrypt(password, salt, 32, cost, (error, key) => (error ? reject(error) : resolve(key))),
  )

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
