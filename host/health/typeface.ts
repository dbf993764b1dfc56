import { readFile } from 'node:fs/promises'
import { createRequire } from 'node:module'
import { create, type Font } from 'fontkit'
import subset from 'subset-font'

const fonts = new URL('../../art/fonts/', import.meta.url)
const charactersOf = (file: Buffer) => (create(file) as Font).characterSet

/** The app's own typeface, in the form that a PDF can take parts of. */
async function load(weight: 'regular' | 'semibold') {
  const file = await readFile(new URL(`tabiro-round-${weight}.woff2`, fonts))
  return subset(file, String.fromCodePoint(...charactersOf(file)), { targetFormat: 'sfnt' })
}
async function loadOwn() {
  const [regular, semibold] = await Promise.all([load('regular'), load('semibold')])
  return { regular, semibold, own: new Set(charactersOf(regular)) }
}
let loading: ReturnType<typeof loadOwn> | undefined

const { resolve } = createRequire(import.meta.url)
/** For what ours doesn't have: rarer characters in names, and medicines from abroad. The first that has one writes it. */
const others = ['noto-sans-sc', 'noto-sans', 'noto-sans-kr']

const covers = (ranges: string, code: number) =>
  ranges.split(',').some(range => {
    const [from, to = from] = range.slice(2).split('-')
    return code >= Number.parseInt(from!, 16) && code <= Number.parseInt(to!, 16)
  })

/** For each of these characters a font that has it, if there is one. They come in many small files. */
async function findRare(codes: number[]) {
  const found = new Map<number, Buffer>()
  for (const name of others) {
    const folder = `@fontsource-variable/${name}`
    const missing = codes.filter(code => !found.has(code))
    if (!missing.length) break
    const slices = JSON.parse(await readFile(resolve(`${folder}/unicode.json`), 'utf8')) as Record<string, string>
    for (const [slice, ranges] of Object.entries(slices)) {
      const meant = missing.filter(code => covers(ranges, code))
      if (!meant.length) continue
      const file = await readFile(resolve(`${folder}/files/${name}-${slice.replace(/[[\]]/g, '')}-wght-normal.woff2`))
      // A file doesn't hold all that its range promises.
      const held = new Set(charactersOf(file))
      const here = meant.filter(code => held.has(code))
      if (!here.length) continue
      const options = { targetFormat: 'sfnt', variationAxes: { wght: 500 } } as const
      const font = await subset(file, String.fromCodePoint(...here), options)
      for (const code of here) found.set(code, font)
    }
  }
  return found
}

/** What joins emoji and gives them their colour, and whatever else was never meant to be seen. */
const UNSEEN = /[\p{C}\p{Me}\p{Variation_Selector}\p{Emoji_Modifier}]/u
const EMOJI = /[\p{Extended_Pictographic}\p{Regional_Indicator}\p{M}]/u

/** What it takes to write a text: the fonts, and how to spell what none of them has. */
export async function findFonts(text: string) {
  const { regular, semibold, own } = await (loading ??= loadOwn())
  const missing = [...new Set(text.normalize())].map(each => each.codePointAt(0)!).filter(code => !own.has(code))
  const rare = await findRare(missing)

  function spellOne(character: string) {
    const code = character.codePointAt(0)!
    if (own.has(code)) return character
    if (UNSEEN.test(character)) return ''
    // "Ⅲ" is "III" as well, and "㎖" is "ml".
    const plain = character.normalize('NFKC')
    if (/^[a-z]+$/i.test(plain)) return plain
    if (rare.has(code)) return character
    if (plain !== character && [...plain].every(each => own.has(each.codePointAt(0)!))) return plain
    // A word that can't be read has to show that it is there.
    return EMOJI.test(character) ? '' : '□'
  }
  return {
    /** Where our own typeface has no such character, another one writes it. */
    fontOf: (character: string, bold = false) => rare.get(character.codePointAt(0)!) ?? (bold ? semibold : regular),
    /** The text as it can be written, on one line. */
    spell: (said: string) =>
      [...said.normalize().replaceAll('μ', 'µ').replace(/\s+/g, ' ')]
        .map(spellOne)
        .join('')
        .replace(/ {2,}/g, ' ')
        .trim(),
  }
}

export type Fonts = Awaited<ReturnType<typeof findFonts>>
