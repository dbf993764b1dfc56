import { readFile, writeFile } from 'node:fs/promises'

/** Changes texts wherever they stand in a file of a template. One that isn't there has changed, and so must we. */
export async function edit(file: string, changes: Record<string, string>) {
  let text = await readFile(file, 'utf8')
  for (const [from, to] of Object.entries(changes)) {
    if (!text.includes(from)) throw new Error(`${file} has no “${from}” any more.`)
    text = text.replaceAll(from, () => to)
  }
  await writeFile(file, text)
}
