import vue from '@vitejs/plugin-vue'
import type { Plugin } from 'vite'
import { defineConfig } from 'vitest/config'
import { compressed } from './scripts/compressed.ts'
import { contentPolicy } from './scripts/contentPolicy.ts'
import { frame } from './scripts/frame.ts'
import { icons } from './scripts/icons.ts'
import { oldest } from './scripts/oldest.ts'
import { offline } from './scripts/offline.ts'

/**
 * Lengths in styles are design units: 750 are the width of the app's frame. Those of type also follow the type size that
 * the reader has set.
 */
const designUnits = {
  postcssPlugin: 'design-units',
  Declaration(declaration: { prop: string; value: string }) {
    if (!declaration.value.includes('rpx')) return
    const unit = /^(font-size|line-height)$/.test(declaration.prop) ? '--tu' : '--u'
    declaration.value = declaration.value.replace(/(-?[\d.]+)rpx\b/g, `calc($1 * var(${unit}))`)
  },
}

/** Chromium then reads the functions of a script while it arrives, not one by one as they are first called. */
const readAhead: Plugin = {
  name: 'read-ahead',
  generateBundle: {
    order: 'post',
    handler(_options, bundle) {
      for (const file of Object.values(bundle))
        if (file.type === 'chunk' && (file.isEntry || file.name === 'vue'))
          file.code = `//# allFunctionsCalledOnLoad\n${file.code}`
    },
  },
}

export default defineConfig({
  root: 'app',
  // Pictures lie under fixed addresses in app/public; nothing is to be renamed or inlined.
  plugins: [
    vue({ template: { transformAssetUrls: false } }),
    readAhead,
    contentPolicy(),
    offline(),
    compressed(),
    frame(),
  ],
  // For the lines of index.html that older ones read.
  define: { 'import.meta.env.OLDEST': JSON.stringify(`iOS ${oldest.safari} 或 Chrome ${oldest.chrome}`) },
  css: { postcss: { plugins: [designUnits, icons] } },
  test: {
    root: import.meta.dirname,
    include: ['{api,app,host}/**/*.test.ts'],
    globalSetup: 'host/mind/hints.ts',
    silent: 'passed-only',
    // A busy machine takes its time.
    testTimeout: 120_000,
    hookTimeout: 30_000,
    expect: { poll: { timeout: 20_000 } },
  },
  build: {
    outDir: '../dist',
    emptyOutDir: true,
    target: Object.entries(oldest).map(entry => entry.join('')),
    assetsInlineLimit: 2048,
    // Whoever gets the app gets the licences of the libraries in it, too.
    license: { fileName: 'licenses.md' },
    rolldownOptions: {
      // Most of the time goes into compressing.
      checks: { pluginTimings: false },
      output: {
        codeSplitting: {
          // The first screens come in one piece each: what starts the app, with the sign-in page, and home. Vue comes beside
          // them, since a phone reads two scripts at once.
          groups: [
            { name: 'vue', tags: ['$initial'], test: /node_modules/, priority: 2 },
            { name: 'start', tags: ['$initial'], priority: 1 },
            { name: 'home', test: /TabbarPage/ },
          ],
        },
      },
    },
  },
})
