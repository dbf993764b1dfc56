/*
 * Puts a pet's name where a colour or a doubled last character stands for it, but only if exactly
 * one pet fits and its name isn't in the text already.
 */
import type { Named } from '../../../sentence/pets'

const COLOUR = /(?<![的外下壁居野浪别])(?:那只|我家)?(?:小|大)?([黑白橘黄灰花])(?:猫|色?的那[只个])(?!粮|条|砂|咪)/g
/** "黑猫拉了两回" is 小黑, where only one is called so. */
export const byColour = (text: string, pets: readonly Named[]) =>
  text.replace(COLOUR, (said: string, colour: string) => {
    const [one, ...others] = pets.filter(({ petname }) => petname.includes(colour))
    return one && !others.length && !text.includes(one.petname) ? one.petname : said
  })

/** "糕糕吃了50克" is 年糕. */
export const byPetName = (text: string, pets: readonly Named[]) =>
  pets.reduce((rest, { petname }) => {
    const last = /[一-龥]$/.exec(petname)?.[0]
    const isOnly = last && pets.filter(each => each.petname.endsWith(last)).length === 1
    // What follows must be a verb, an hour or 和, 跟, so other doubled characters stay as they are.
    const doubled = `(?<=^|[，,\\s给和跟])${last}${last}(?=[今昨早晚中吃喝拉尿吐洗剪刷称和跟])`
    return isOnly && !text.includes(petname) ? rest.replace(new RegExp(doubled, 'g'), petname) : rest
  }, text)
