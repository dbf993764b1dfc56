import type { HostTime } from '../../core/context'
import type { Reading } from '../parts'
import type { Group } from '../parts/groups'
import type { Moment } from '../sentence/clock'
import { isBare } from './kinds'
import { hoursIn, momentsIn } from './moments'

/** Answers when the things were that a sentence tells one after the other, and in which words it says so. */
export function whenOf(text: string, { parts: all }: Reading, now: number, time: HostTime) {
  const hours = all.filter(({ is }) => is === '时')
  const around = hours.reduce((rest, { said }) => rest.replace(said, ' '), text)
  // "昨晚忘记录了，十点多喂的"
  const [day = ''] = /(?:昨晚|昨天晚上|昨[天儿]|前[天晚])(?=[^，,。]{0,4}(?:忘|没[记写]))/.exec(around) ?? []
  // "早上出门急，七点多喂的" was no evening.
  const alone = hoursIn(text) === 1 && !/早上|早晨|一早|上午|早饭|早餐/.test(around)
  let before: Moment | undefined
  let meal = ''

  return ({ head, parts }: Group, name: string) => {
    const own = parts.filter(({ is }) => is === '时')
    // One hour at the beginning is that of all.
    const times = own.length || hours.length !== 1 || hours[0]!.at > head.at ? own : hours
    const told = times.map(({ said }) => said).join(' ')
    // "晚饭没怎么动，就舔了两口汤" tells one as well.
    if (isBare(name) && /[早中午晚夜]/.test(name) && !/刚|现在/.test(text)) meal = name
    const said = (told && day + told) || ('吃喝'.includes(head.is) ? meal : '')
    const every = /^[^，,。]{0,3}(?:每天|天天|都)/.test(text.slice(times.at(-1)?.end ?? text.length))
    const when = said ? momentsIn(said, every, alone, before, now, time) : undefined
    before = when?.at(-1) ?? before
    return { when, said }
  }
}
