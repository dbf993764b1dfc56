// Draws every picture into the app's static folder, and the contact sheet.
import { readdirSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import type { Group } from './group'
import { picturesOf, render } from './render'
import { sheet } from './sheet'

const here = fileURLToPath(new URL('.', import.meta.url))
const out = here + '../app/public/static/'
const tables = readdirSync(here + 'pictures').sort()
const groups = (
  await Promise.all(tables.map(async file => ((await import(`./pictures/${file}`)) as { default: Group[] }).default))
).flat()
const pictures = groups.flatMap(picturesOf)

const bytes = await Promise.all(pictures.map(picture => render(picture, out)))
await sheet(pictures, out, here + 'sheet.png')
for (const [i, { name }] of pictures.entries())
  if (bytes[i]! > 12_000) console.log(name, Math.round(bytes[i]! / 1000) + ' KB')
console.log(`${pictures.length} pictures, ${Math.round(bytes.reduce((a, b) => a + b) / 1000)} KB`)
