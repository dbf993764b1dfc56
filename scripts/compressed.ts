import { readdir, readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, constants, gzip } from 'node:zlib'
import type { Plugin } from 'vite'

const [brotli, zip] = [promisify(brotliCompress), promisify(gzip)]

/** Lays compressed copies beside what was built, for a host to send in its place. Photos and fonts are small already. */
export function compressed(): Plugin {
  return {
    name: 'compressed',
    apply: 'build',
    async writeBundle({ dir }) {
      const files = (await readdir(dir!, { recursive: true })).filter(name => /\.(js|css|html|svg|wasm)$/.test(name))
      await Promise.all(
        files.map(async name => {
          const file = join(dir!, name)
          const whole = await readFile(file)
          // The barcode reader would take longer than all the rest, and gain little.
          const quality = name.endsWith('.wasm') ? 5 : constants.BROTLI_MAX_QUALITY
          await writeFile(`${file}.br`, await brotli(whole, { params: { [constants.BROTLI_PARAM_QUALITY]: quality } }))
          await writeFile(`${file}.gz`, await zip(whole))
        }),
      )
    },
  }
}
