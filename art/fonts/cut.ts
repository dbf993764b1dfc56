// Cuts the typeface into slices by range of characters, so that a screen loads only what it shows: `npx tsx art/fonts/cut.ts`.
// Each line of slices.txt is a slice, the most used characters of the app first; rarer ones are cut by their code. The
// first two come with the first screen: the sign-in page's characters, and those that home needs besides. The others follow.
import { copyFileSync, mkdirSync, readFileSync, readdirSync, rmSync, writeFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { create, type Font } from 'fontkit'
import subset from 'subset-font'

const here = fileURLToPath(new URL('.', import.meta.url))
const out = here + '../../app/public/static/fonts/'
const weights = { regular: '100 500', semibold: '600 900' }
const rarePerSlice = 160

const source = (weight: string) => readFileSync(`${here}tabiro-round-${weight}.woff2`)
const covered = [...(create(source('regular')) as Font).characterSet].sort((a, b) => a - b)

const common = readFileSync(here + 'slices.txt', 'utf8')
  .trim()
  .split('\n')
  .map(line => [...line].map(c => c.codePointAt(0)!))
common[0]!.push(0x20, 0xa0)
const taken = new Set(common.flat())
const rare = covered.filter(code => code >= 0x4e00 && !taken.has(code))
const signs = covered.filter(code => code >= 0x20 && code < 0x4e00 && !taken.has(code))

const hex = (code: number) => code.toString(16)
const range = (from: number, to: number) => `U+${hex(from)}${to > from ? '-' + hex(to) : ''}`
function ranges(codes: number[]) {
  const runs: [number, number][] = []
  for (const code of [...codes].sort((a, b) => a - b)) {
    const last = runs.at(-1)
    if (last && code === last[1] + 1) last[1] = code
    else runs.push([code, code])
  }
  return runs.map(run => range(...run)).join()
}

// A rare slice claims its whole stretch of codes, common characters included: of two rules that fit, the later one wins.
const slices: { name: string; codes: number[]; range: string }[] = []
for (let i = 0; i < rare.length; i += rarePerSlice) {
  const codes = rare.slice(i, i + rarePerSlice)
  slices.push({ name: hex(codes[0]!), codes, range: range(codes[0]!, codes.at(-1)!) })
}
slices.push({ name: 'signs', codes: signs, range: ranges(signs) })
common.forEach((codes, i) => slices.push({ name: String(i), codes, range: ranges(codes) }))

mkdirSync(out, { recursive: true })
for (const file of readdirSync(out)) rmSync(out + file)
copyFileSync(here + 'OFL.txt', out + 'OFL.txt')
const rules = { letters: '', moreLetters: '' }
for (const { name, codes, range } of slices) {
  for (const [weight, covers] of Object.entries(weights)) {
    const file = `${weight}-${name}.woff2`
    writeFileSync(out + file, await subset(source(weight), String.fromCodePoint(...codes), { targetFormat: 'woff2' }))
    rules[name === '0' || name === '1' ? 'letters' : 'moreLetters'] += `@font-face{font-family:PinFanFont;font-weight:${covers};font-display:swap;src:url(/static/fonts/${file}) format("woff2");unicode-range:${range}}\n`
  }
}
for (const [name, css] of Object.entries(rules))
  writeFileSync(`${here}../../app/ui/text/${name}.css`, `/* Made by art/fonts/cut.ts */\n${css}`)
