// Draws every picture of the app and every snapshot of the host's first household, and a contact sheet of each.
import { readdirSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import type { Group } from './group'
import { picturesOf, render } from './render'
import { sheet } from './sheet'

const here = fileURLToPath(new URL('.', import.meta.url))

/**
 * `tables` names both the folder of modules, each with a list of groups as its default export, and
 * the contact sheet.
 */
async function draw(tables: string, out: string) {
  // Sorted, so that the order of pictures doesn't hang on the file system.
  const files = readdirSync(here + tables).sort()
  const groups = await Promise.all(
    files.map(async file => ((await import(`./${tables}/${file}`)) as { default: Group[] }).default),
  )
  const pictures = groups.flat().flatMap(picturesOf)
  // Sizes keep the order of `pictures`; the loop below pairs them by index.
  const bytes = await Promise.all(pictures.map(picture => render(picture, out)))
  await sheet(pictures, out, `${here}${tables}.png`)
  // Names just the pictures above 20,000 bytes: one of 23,400 is logged as 23 KB.
  for (const [i, { name }] of pictures.entries())
    if (bytes[i]! > 20_000) console.log(name, Math.round(bytes[i]! / 1000) + ' KB')
  console.log(`${tables}: ${pictures.length}, ${Math.round(bytes.reduce((a, b) => a + b) / 1000)} KB`)
}
await draw('pictures', here + '../app/public/static/')
await draw('snapshots', here + '../host/')
