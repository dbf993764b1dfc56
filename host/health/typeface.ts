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
let loading: Promise<[Buffer, Buffer]> | undefined

const { resolve } = createRequire(import.meta.url)
const rare = '@fontsource-variable/noto-sans-sc'

/** Another typeface for what ours doesn't have, such as the rarer characters in names: for each its font. */
async function findRare(codes: number[]) {
  const found = new Map<number, Buffer>()
  if (!codes.length) return found
  const slices = JSON.parse(await readFile(resolve(`${rare}/unicode.json`), 'utf8')) as Record<string, string>
  for (const [name, ranges] of Object.entries(slices)) {
    const here = codes.filter(code =>
      ranges.split(',').some(range => {
        const [from, to = from] = range.slice(2).split('-')
        return code >= Number.parseInt(from!, 16) && code <= Number.parseInt(to!, 16)
      }),
    )
    if (!here.length) continue
    const file = await readFile(resolve(`${rare}/files/noto-sans-sc-${name.replace(/\W/g, '')}-wght-normal.woff2`))
    const options = { targetFormat: 'sfnt', variationAxes: { wght: 500 } } as const
    const font = await subset(file, String.fromCodePoint(...here), options)
    for (const code of charactersOf(font)) found.set(code, font)
  }
  return found
}

/** What it takes to write a text. A character that is in none of the fonts can't be written. */
export async function findFonts(text: string) {
  const [regular, semibold] = await (loading ??= Promise.all([load('regular'), load('semibold')]))
  const known = new Set(charactersOf(regular))
  const missing = [...new Set(text)].map(character => character.codePointAt(0)!).filter(code => !known.has(code))
  return { regular, semibold, known, rare: await findRare(missing) }
}

export type Fonts = Awaited<ReturnType<typeof findFonts>>
