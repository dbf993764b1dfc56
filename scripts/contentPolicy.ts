import { createHash } from 'node:crypto'
import type { Plugin } from 'vite'

/**
 * Tells browsers what the built app loads: its own files and what the addresses in its settings hold. Nothing that
 * somebody wrote into a record can bring in anything else.
 */
export function contentPolicy(): Plugin {
  let places: string[] = []
  let frames: string[] = []
  return {
    name: 'content-policy',
    apply: 'build',
    configResolved({ env }) {
      const { VITE_API_HOST, VITE_CDN, VITE_SITE, ...more } = env as Record<string, string | undefined>
      const { VITE_COMMUNITY_WEB_ORIGIN_PROD, VITE_COMMUNITY_WEB_ORIGIN_TEST } = more
      const originsOf = (...addresses: (string | undefined)[]) =>
        addresses.flatMap(address => (address ? new URL(address).origin : []))
      places = originsOf(VITE_API_HOST, VITE_CDN, VITE_SITE)
      frames = originsOf(VITE_COMMUNITY_WEB_ORIGIN_PROD, VITE_COMMUNITY_WEB_ORIGIN_TEST)
      // A local host has the community at its next port, and nobody knows yet what it will be called.
      if (!VITE_COMMUNITY_WEB_ORIGIN_TEST) frames.push('http://*:*', 'https://*:*')
    },
    transformIndexHtml: {
      order: 'post',
      handler(html) {
        const scripts = [...html.matchAll(/<script>(.*?)<\/script>/gs)].map(
          ([, script]) => `'sha256-${createHash('sha256').update(script!).digest('base64')}'`,
        )
        const content = [
          ["default-src 'self' data: blob:", ...places],
          ["script-src 'self' 'wasm-unsafe-eval'", ...scripts],
          ["style-src 'self' 'unsafe-inline'"],
          ["frame-src 'self'", ...places, ...frames],
          ["object-src 'none'"],
          ["base-uri 'none'"],
        ]
          .map(rule => rule.join(' '))
          .join('; ')
        return [{ tag: 'meta', attrs: { 'http-equiv': 'content-security-policy', content }, injectTo: 'head-prepend' }]
      },
    },
  }
}
