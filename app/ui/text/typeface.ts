import { launched } from '../../platform/phone/launchScreen'
import moreLetters from './moreLetters.css?url'

/** The first screen's characters come with it, in letters.css; the browser is spared the many others until it stands. */
export async function startTypeface() {
  // A browser takes up a typeface when it first meets a text, and would draw that in another one meanwhile.
  void Promise.allSettled([400, 600].map(weight => document.fonts.load(`${weight} 1em PinFanFont`, 'a')))
  await launched
  const link = document.createElement('link')
  link.rel = 'stylesheet'
  link.href = moreLetters
  // Before the others, since of two slices that claim a character the later one has it.
  document.head.prepend(link)
}
