import { meant } from '../../../sentence/corrections'
import { NUMBER, plainNumbers } from '../../../sentence/numbers'
import { literally, type Named } from '../../../sentence/pets'
import { faced } from './faces'
import { paused } from './pauses'
import { unslipped } from './slips'

/** "12.29小黑猫三联第二针" */
const DATED = /^(1[0-2]|0?[1-9])\.(3[01]|[12]\d)(?=\s*[一-龥]{4})(?!.*\d\.\d)/
/** "刷了一次牙" */
const TIMES = /([刷洗剪梳铲])了([一两三四\d])次(牙|澡|指甲|毛|屎|碗)/g
/** "又喂了一遍🤦": a face ends a piece as a comma does. */
const FACE = /\s*(?:(?!💩|🤮)\p{Extended_Pictographic}(?:[\u{1F3FB}-\u{1F3FF}]|\uFE0F|\u200D|♀|♂)*)+\s*/gu

/** A note as the rules read it: without slips, faces and roundabout ways, and with a comma between two things. */
export const inPlainWords = (heard: string, pets: Named[], today: string) =>
  paused(
    meant(
      unslipped(faced(heard).replace(FACE, '，').replace(/，+$/, ''), pets)
        .replace(DATED, '$1月$2日')
        .replace(TIMES, (_, verb, many, what) => `${verb}了${what}${many === '一' ? '' : `${many}次`}`),
      pets,
      today,
    ),
    pets,
  )

const SHARE = new RegExp(`${NUMBER}分之${NUMBER}`, 'g')
/** "三分之一" is 0.333 for whoever reckons with it, and nobody else. */
export function asHeard(heard: string) {
  const shares = (heard.match(SHARE) ?? []).map(
    said => [new RegExp(`(?<![\\d.])${literally(plainNumbers(said))}(?!\\d)`, 'g'), said] as const,
  )
  return (text: string) => shares.reduce((rest, [number, said]) => rest.replace(number, said), text)
}
