import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { build, type Plugin, type ResolvedConfig } from 'vite'

const PAGE = 'frame.html'

/** The community's frame is an app of its own, built into the same folder: neither loads what only the other needs. */
export function frame(): Plugin {
  let config: ResolvedConfig
  return {
    name: 'frame',
    apply: 'build',
    configResolved: resolved => void (config = resolved),
    async closeBundle() {
      const page = join(config.root, PAGE)
      if (config.build.rolldownOptions.input || !existsSync(page)) return
      await build({
        configFile: config.configFile,
        logLevel: config.logLevel,
        build: {
          outDir: config.build.outDir,
          emptyOutDir: false,
          copyPublicDir: false,
          license: false,
          rolldownOptions: { input: page },
        },
      })
    },
  }
}
