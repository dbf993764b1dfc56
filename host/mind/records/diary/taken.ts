import type { PetRow } from '../../../pets'
import { NUMBER, numberOf } from '../../sentence/numbers'
import { anyNameOf, petsIn } from '../../sentence/pets'
import { isBare } from './kinds'
import type { Entry } from './entries'
import { sumOf } from './much'

/** Somebody had a share of another's. */
export interface Taken {
  by: PetRow
  from: PetRow[]
  /** How much of it: "两颗", "一半"; all of it where nobody said. */
  much: string
  /** Where it was told, and in which words. */
  at: number
  said: string
}

const UNIT = '[份根包颗个条勺碗罐坨块只片粒盒袋杯]'
const SHARE = `(?:的(?:那一?${UNIT})?|那一?${UNIT}的?)`
const TOO = '(?:又|也|还|都|全|给|就|去|偷偷|直接)*'
const TAKE = '(?:[抢偷顺叼蹭炫吃舔干造啃喝扫]|消灭|解决|收拾|包圆)+(?:走|掉|光|完|干净)*'
/** "一人一根猫条", "布丁20克年糕15克", "都喂了罐头": what is taken was told before. */
const sharedWith = (one: string) =>
  new RegExp(`[每一各][只个人猫]|各|都[喂给放倒加添开]|${one}[^，,。；;\\s]{0,6}${NUMBER}(?:克|g|${UNIT})`, 'i')
/** "结果年糕那份被小黑抢了" */
const LEAD = /[，,。；;！!\s]*(?:结果|最后|然后|后来|但是?|可是?|不过|没想到|谁知道?|转头)*$/

/** "小黑把布丁的抢了，所以他吃了俩" tells nothing more. */
const SUMMED = new RegExp(`^[，,\\s]*(?:所以|等于)[^，,。；;]{0,6}?(?:[俩仨]|${NUMBER}${UNIT})(?=$|[，,。；;！!\\s])`)

function waysOf(one: string) {
  const by = `(?<by>${one})`
  const from = `(?<from>${one}(?:[和跟、]${one})*|[她他它](?:们?俩?)|另外[两俩]只?|自己)`
  const much = '(?<much>[^，,。；;！!\\s又再后补]{0,8})'
  return [
    // "年糕把布丁那份也抢了"
    `${by}[^，,。；;\\s]{0,3}把${from}${SHARE}[^，,。；;\\s]{0,4}?${TOO}${TAKE}了?${much}`,
    // "小黑那份被年糕偷吃了", "布丁那勺年糕舔了"
    `${from}${SHARE}[^，,。；;\\s]{0,3}?${TOO}[被让叫给]?${by}${TOO}${TAKE}了?${much}`,
    // "小黑抢了年糕半只", "小黑吃了年糕的"
    `${by}${TOO}[抢偷蹭]+[吃走]?了${from}${SHARE}?${much}`,
    `${by}${TOO}吃了${from}${SHARE}(?=[，,。；;！!\\s]|$)`,
    // "年糕被小黑抢了一颗"
    `${from}被${by}${TOO}[抢偷蹭]+[吃走]?了${much}`,
    // "布丁那份一大半进了小黑肚子", "年糕剩了10克给小黑吃了"
    `${from}${SHARE}(?<much>一?[大小]?半|)${TOO}(?:进了?|便宜了?|归了?)${by}(?:的?(?:肚子|嘴)里?)?了?`,
    `${from}剩了?(?<much>${NUMBER}(?:克|g|${UNIT})|一?[大小]?半${UNIT}?)[，,]?\\s*(?:剩下?的)?${TOO}(?:[被让叫给归]|便宜了?|进了?)${by}${TOO}(?:${TAKE})?了?`,
    // "小黑又把布丁剩的5克吃了", "鸡心一猫一颗，布丁不稀罕，让给小黑了"
    `${by}${TOO}把${from}剩下?的(?<much>${NUMBER}(?:克|g|${UNIT}))${TOO}${TAKE}了?`,
    `${from}不[^，,。；;\\s]{1,4}[，,]\\s*${TOO}[让给]+了?${by}(?:吃)?了?`,
    // "布丁和年糕各三颗，结果都被小黑抢了"
    `(?<from>都|全)[被让叫给]${by}${TOO}${TAKE}了`,
    // "布丁把她那份给了年糕", "布丁分了一块给年糕"
    `${from}把(?:[她他它]|自己)的?那${UNIT}${TOO}[给让]了?${by}(?:吃)?了?`,
    `${from}(?:又|还)?[分让]了?(?<much>${NUMBER}${UNIT})给了?${by}(?:吃)?了?`,
  ]
}

/** Takes out of a text who had another's share: it's put right when all else is understood. */
export function withoutTaken(text: string, pets: readonly PetRow[]) {
  const one = anyNameOf(pets)
  const found: Taken[] = []
  let rest = text
  for (const way of waysOf(one)) {
    const told = new RegExp(way, 'i').exec(rest)
    const [by] = petsIn(told?.groups!.by ?? '', [...pets])
    if (!told || !by) continue
    const before = rest.slice(0, told.index)
    const named = petsIn(told.groups!.from!, [...pets])
    // "小黑把她那份也吃了": of whom was spoken last.
    const lastAt = ({ petname }: PetRow) => before.lastIndexOf(petname)
    const last = pets
      .filter(pet => pet !== by && lastAt(pet) >= 0)
      .toSorted((a, b) => lastAt(a) - lastAt(b))
      .at(-1)
    const from = /另外|俩|们|都|全/.test(told.groups!.from!)
      ? pets.filter(pet => pet !== by)
      : named.length
        ? named
        : [last]
    if (!sharedWith(one).test(before) || from.some(pet => !pet || pet === by)) continue
    const at = before.replace(LEAD, '').length
    found.push({ by, from: from as PetRow[], much: told.groups!.much ?? '', at, said: told[0] })
    rest = rest.slice(0, at) + rest.slice(told.index + told[0].length).replace(SUMMED, '')
  }
  return { rest, found }
}

const COUNTED = new RegExp(`^了?(${NUMBER}(?:克|g|${UNIT}))`, 'i')
/** How much of a share was taken; nothing where nobody knows. */
function partIn(much: string, [whole, ...others]: string[]) {
  if (!whole || others.length) return
  if (/^了?(?:一?大?半|一小半)(?:$|去)/.test(much))
    return whole.replace(new RegExp(`^${NUMBER}`), said => String(numberOf(said) / 2))
  const [, part] = COUNTED.exec(much) ?? []
  return part?.at(-1) === whole.at(-1) && numberOf(part!.slice(0, -1)) <= numberOf(whole.slice(0, -1))
    ? part
    : undefined
}

/** Whoever took another's share had more, and the other less or none. */
export function taken(entries: Entry[], thefts: readonly Taken[], doubts: string[]) {
  for (const { by, from, much, at, said } of thefts)
    for (const robbed of from) {
      const has = (pet: PetRow) => (entry: Entry) =>
        '吃保药'.includes(entry.is) && entry.head.at < at && entry.whom?.pets.includes(pet)
      // "一人一块蛋糕，年糕不吃，小黑把她的也吃了"
      const lost = entries.findLast(has(robbed)) ?? entries.findLast(has(by))
      if (!lost) {
        doubts.push(said)
        continue
      }
      const isSame = (entry: Entry) =>
        entry.head === lost.head ||
        (entry.is === lost.is &&
          entry.when?.[0]?.at === lost.when?.[0]?.at &&
          (isBare(entry.name) || entry.name === lost.name))
      const had = entries.findLast(entry => has(by)(entry) && isSame(entry))
      const isAll = /^[了啦哈！!~]*$/.test(much)
      const part = isAll ? lost.amounts.join('，') : partIn(much, lost.amounts)
      const remark = said.replace(new RegExp(`^${by.petname}${TOO}`, 'i'), '')
      for (const entry of new Set([lost, had]))
        if (entry) entry.whom = { pets: entry.whom!.pets.filter(pet => pet !== by && pet !== robbed) }
      entries.push({
        ...(had ?? lost),
        amounts: part ? (had ? [sumOf(had.amounts, [part])] : [part]) : (had?.amounts ?? []),
        remarks: [...new Set([...(had?.remarks ?? []), ...(part ? [] : [remark])])],
        whom: { pets: [by] },
      })
      if (!isAll)
        entries.push({
          ...lost,
          amounts: part ? [sumOf(lost.amounts, [part], true)] : lost.amounts,
          remarks: part ? lost.remarks : [...lost.remarks, said],
          whom: { pets: [robbed] },
        })
    }
  return entries
}
