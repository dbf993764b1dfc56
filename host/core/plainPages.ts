import { readFileSync } from 'node:fs'
import type { FastifyInstance } from 'fastify'

export type Register = (server: FastifyInstance) => void

// The same letters, colours and sizes as in the app.
const style = ['text/moreLetters', 'text/letters', 'theme'].map(name =>
  readFileSync(new URL(`../../app/ui/${name}.css`, import.meta.url), 'utf8'),
)

/** A page that only shows something: nothing in it runs. */
export const plainPage = (title: string, body: string) => `<!doctype html>
<html lang="zh-Hans">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1, viewport-fit=cover">
<title>${title}</title>
<style>
${style.join('')}
:root { --frame-width: min(100vw, 480px); }
body { min-height: 100vh; background: radial-gradient(120% 40vh at 50% 0, var(--ground-glow), transparent), var(--ground); line-height: 1.75; }
main { max-width: var(--frame-width); margin: auto; padding: var(--s-5) var(--s-4) var(--s-6); }
h1 { font-size: var(--t-hero); line-height: 1.4; }
.date { color: var(--ink-2); font-size: var(--t-small); }
section { margin-top: var(--s-3); padding: var(--s-4); }
h2 { font-size: var(--t-head); color: var(--accent-press); }
p { margin-top: var(--s-2); }
a.btn { display: grid; place-items: center; margin-top: var(--s-5); text-decoration: none; }
</style>
<main>${body}</main>
</html>`

export const servePlainPages =
  (pages: Record<string, string>): Register =>
  server => {
    for (const [path, html] of Object.entries(pages))
      server.get(path, (_, reply) =>
        reply.type('text/html; charset=utf-8').header('cache-control', 'no-cache').send(html),
      )
  }
