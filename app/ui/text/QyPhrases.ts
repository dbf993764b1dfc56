import { h } from 'vue'

let words: Intl.Segmenter | undefined

/** Where a phrase may break that is longer than a line: before each of its words. */
function breakable(phrase: string) {
  if (typeof Intl.Segmenter !== 'function') return phrase
  words ??= new Intl.Segmenter('zh', { granularity: 'word' })
  // In one text, not in one for each word: so it is read aloud.
  return Array.from(words.segment(phrase), ({ segment, isWordLike, index }) =>
    isWordLike && index ? `\u200b${segment}` : segment,
  ).join('')
}

/** A few words in the middle of something: their lines are of one length and end with a phrase, or else with a word. */
export default function QyPhrases({ text = '' }: { text?: string }) {
  const phrases = text.match(/\n|[^\n，。；：？！]+[，。；：？！]*|[，。；：？！]+/g) ?? []
  const parts = phrases.map(phrase => (phrase === '\n' ? h('br') : h('span', breakable(phrase))))
  return h('span', { class: 'phrases' }, parts)
}
