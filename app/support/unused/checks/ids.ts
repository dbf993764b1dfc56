let last = 0

/** A number that is never given twice here, and grows with the time. */
export const generateClientMessageId = () => (last = Math.max(last + 1, Date.now() * 1000))

const letters = {
  includeLowercase: 'abcdefghijklmnopqrstuvwxyz',
  includeUppercase: 'ABCDEFGHIJKLMNOPQRSTUVWXYZ',
  includeNumbers: '0123456789',
  includeSpecial: '!@#$%^&*()_+-=[]{}|;:,.<>?',
}
/** One is taken for the other when they are read out. */
const similar = /[01iloILO]/g

/** For whatever needs no secret. */
export function generateRandomString(
  length = 16,
  {
    includeNumbers = true,
    includeUppercase = true,
    includeLowercase = true,
    includeSpecial = false,
    excludeSimilar = true,
  } = {},
) {
  const wanted = { includeLowercase, includeUppercase, includeNumbers, includeSpecial }
  const pool = (Object.keys(letters) as (keyof typeof letters)[])
    .map(kind => (wanted[kind] ? letters[kind] : ''))
    .join('')
  const signs = excludeSimilar ? pool.replace(similar, '') : pool
  if (!signs) throw new Error('至少要包含一种字符类型')
  return Array.from({ length }, () => signs[Math.floor(Math.random() * signs.length)]).join('')
}

const WINDOW = 300_000
const MOST = 500
const requests = new Map<string, number>()

/** True for a request that is new and of these minutes; false when somebody sends an old one again. */
export function checkReplayAttack(requestId: string, timestamp = Date.now()) {
  const now = Date.now()
  if (Math.abs(now - timestamp) > WINDOW || requests.has(requestId)) return false
  requests.set(requestId, timestamp)
  if (requests.size > MOST) for (const [id, at] of requests) if (now - at > WINDOW) requests.delete(id)
  return true
}
