import { priceNames, priceOf } from '../lists/prices'
import { phraseReader } from './sentence/phrases'

const pricesIn = phraseReader<string>(priceNames)

/** What the thing that a question names usually costs. */
export function usualPrice(text: string) {
  const [known] = pricesIn(text)
  return known && priceOf(Number(known.name))
}
