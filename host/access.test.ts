import { afterAll, beforeAll, expect, test } from 'vitest'
import { z } from 'zod'
import { contract } from '../api'
import type { AnyEndpoint } from '../api/endpoint'
import { accountOf } from './account/accounts'
import { jpeg, testHost, type TestHost } from './testing'

/**
 * Every endpoint, called by people who shouldn't get far. What they send is made from the contract, so that an endpoint
 * of tomorrow is tried too.
 */
const endpoints = Object.entries<AnyEndpoint>(contract)
type Listed = (typeof endpoints)[number]

interface Caller {
  token: string
  /** Stands wherever they write a text of their own. */
  sign: string
  /** Of the things that they name. */
  id: number
  /** By which others may know them. */
  publicId: string
}

/** Of a gift that nobody has yet. */
const giftCode = 'MBCAL5R8N2XQ7KWT'

type Schema = z.core.$ZodTypes
const fits = (schema: z.core.$ZodType, value: unknown) => z.safeParse(schema, value).success

/** Something that fits a schema; `all` with the fields that may be missing. */
function make(schema: Schema, caller: Caller, all: boolean, name = ''): unknown {
  const { sign, id, publicId } = caller
  const ids = [id, String(id)]
  const texts = [
    '20260520',
    '2026-05-20',
    '2026-05',
    '13600136000',
    'secret123',
    '123456',
    '男',
    '私密',
    'ABCD-EFGH-JKLM-NPQR',
  ]
  const numbers = [1779235200, 20260520, 202605, 2026]
  const picture = `photos/${'0'.repeat(32)}.gif`
  const likely = /unique_id/.test(name)
    ? [publicId]
    : /pic|url/.test(name)
      ? [picture]
      : /(^|_|pet)id/.test(name)
        ? ids
        : []
  const value = [...likely, sign, ...numbers, ...texts, ...ids, giftCode].find(each => fits(schema, each))
  if (value !== undefined) return value

  const part = (of: z.core.$ZodType, called = name) => make(of as Schema, caller, all, called)
  const { def } = schema._zod
  if (def.type === 'object') {
    const fields = Object.entries(def.shape).filter(([, field]) => all || !fits(field, undefined))
    return Object.fromEntries(fields.map(([key, field]) => [key, part(field, key)]))
  }
  if (def.type === 'array') return [part(def.element)]
  if (def.type === 'tuple') return def.items.map(each => part(each))
  if (def.type === 'record') return { [String(part(def.keyType))]: part(def.valueType) }
  if (def.type === 'literal') return def.values[0]
  if (def.type === 'enum') return Object.values(def.entries)[0]
  if (def.type === 'union') return def.options.map(each => part(each)).find(each => fits(schema, each))
  if (def.type === 'pipe') return part(def.in)
  if ('innerType' in def) return part(def.innerType)
  throw new Error(`Say above what ${name} may be`)
}

/** Calls an endpoint; answers its code and every word that it said. */
async function call([path, endpoint]: Listed, caller: Caller, all = true) {
  const fields = { ...(make(endpoint.body as unknown as Schema, caller, all) as object), userid: caller.token }
  expect(endpoint.body.safeParse(fields).error, path).toBeUndefined()
  const headers: Record<string, string> = { 'x-user-id': caller.token }
  let body: string | FormData | undefined = JSON.stringify(fields)
  let query = ''
  if (endpoint.method === 'GET') {
    body = undefined
    query = `?${new URLSearchParams(fields as Record<string, string>).toString()}`
  } else if (endpoint.file) {
    body = new FormData()
    body.append('data', JSON.stringify(fields))
    body.append(endpoint.file, jpeg(), 'cat.jpg')
  } else headers['content-type'] = 'application/json'
  const response = await fetch(host.url + path + query, { method: endpoint.method ?? 'POST', headers, body })
  const said = await response.text()
  return { path, endpoint, said, code: said.startsWith('{') ? (JSON.parse(said) as { code: number }).code : 200 }
}
const callAll = (caller: Caller) => Promise.all(endpoints.map(each => call(each, caller)))

function person(phonenumber: string, sign: string, id: number): Caller {
  const token = host.signUp(phonenumber)
  const { unique_random_id } = accountOf(host.db, host.now, phonenumber)
  return { token, sign, id, publicId: unique_random_id }
}

/** Somebody who has one of everything. Whoever comes first has the first of everything, under the id 1. */
async function settle(phonenumber: string, sign: string, id: number) {
  const caller = person(phonenumber, sign, id)
  for (const each of endpoints) {
    if (/del/.test(each[0])) continue
    const { code } = await call(each, caller, false)
    if (code === 400) await call(each, caller)
  }
  return caller
}

/** All that the host holds. */
function rows() {
  const tables = host.db.all<{ name: string }>(
    "SELECT name FROM sqlite_schema WHERE type = 'table' AND name NOT LIKE 'sqlite%'",
  )
  return tables.flatMap(({ name }) =>
    host.db.all(`SELECT * FROM "${name}"`).map(row => `${name} ${JSON.stringify(row)}`),
  )
}
const signed = (sign: string) => rows().filter(row => row.includes(sign))

let host: TestHost
let owner: Caller
beforeAll(async () => {
  host = await testHost()
  host.db.run('INSERT INTO gift_code (code, gifts) VALUES (?, ?)', giftCode, '{}')
  owner = await settle('13800138000', '甲甲', 1)
  await settle('13900139000', '乙乙', 2)
}, 60_000)
afterAll(() => host.close())

test('a stranger learns nothing of a household and changes nothing in it', async () => {
  const before = rows()
  const stranger = person('13700137000', '丙丙', 1)
  const answers = await callAll(stranger)
  expect(answers.filter(({ said }) => said.includes('甲甲')).map(({ path }) => path)).toEqual([])
  // All that a person leaves on the host goes with the account.
  host.db.run("DELETE FROM account WHERE phonenumber = '13700137000'")
  expect(rows()).toEqual(before)
})

test('a member does in the household what its owner does, and leaves alone what is either’s own', async () => {
  const own = signed('乙乙')
  const token = host.visitFamily()

  const forFamilies = endpoints.filter(([path, { family }]) => family && !/del/.test(path))
  const codes = (caller: Caller) =>
    Promise.all(forFamilies.map(async each => [each[0], (await call(each, caller, false)).code]))
  const asOwner = await codes(owner)
  const differ = (await codes({ ...owner, token })).filter(([, code], index) => code !== asOwner[index]![1])
  // What each asks zor stays theirs.
  expect(differ).toEqual([['/voveruzore_cat/get_consultation_history', 404]])

  // The member's own pet is a stranger's here.
  const answers = await callAll({ ...owner, token, sign: '丁丁', id: 2 })
  for (const { path, endpoint, code, said } of answers) {
    expect(said.includes('乙乙'), path).toBe(false)
    if (!endpoint.family && !endpoint.open) expect(code, path).toBe(45001)
  }
  expect(signed('乙乙')).toEqual(own)
})

test('whoever is removed from a family is out at once', async () => {
  const token = host.visitFamily()
  const { members } = await host.post('/account_sys/search_family_members', { family_id: 1 }, owner.token)
  const kickout_id = members.find(({ role }) => role === 'member')!.id
  await host.post('/account_sys/kickout_family_member', { family_id: 1, kickout_id }, owner.token)
  const before = rows()
  for (const { path, endpoint, code } of await callAll({ ...owner, token }))
    if (!endpoint.open) expect(code, path).toBe(600)
  expect(rows()).toEqual(before)
})

test('what doesn’t fit is told in words for an owner, never by a field’s name', () => {
  for (const [path, { body }] of endpoints)
    for (const value of ['x'.repeat(100_000), -1.5, {}, [{}], undefined]) {
      const fields = Object.keys((body as unknown as { shape: object }).shape)
      const { error } = body.safeParse(Object.fromEntries(fields.map(name => [name, value])))
      for (const { message } of error?.issues ?? []) expect(message, path).not.toMatch(/[a-z]{2}/)
    }
})
