import { readFileSync } from 'node:fs'
import { POLICY_DATE, policyTexts } from '../app/account/policyTexts'
import type { Register } from './features'

// The same letters, colours and sizes as in the app.
const style = ['text/moreLetters', 'text/letters', 'theme'].map(name =>
  readFileSync(new URL(`../app/ui/${name}.css`, import.meta.url), 'utf8'),
)

const page = (title: string, body: string) => `<!doctype html>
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

const numbers = '一二三四五六七八九十'

const policy = (type: keyof typeof policyTexts) => {
  const { title, sections } = policyTexts[type]
  const cards = sections.map(
    ([heading, ...paragraphs], index) =>
      `<section class="card"><h2>${numbers[index]}、${heading}</h2>${paragraphs.map(text => `<p>${text}</p>`).join('')}</section>`,
  )
  const date = `<p class="date">更新日期：${POLICY_DATE}　生效日期：${POLICY_DATE}</p>`
  return page(title, `<h1>${title}</h1>${date}${cards.join('')}`)
}

const pages = {
  '/tabiro/user-agreement': policy('terms'),
  '/tabiro/user-privacy-policy': policy('privacy'),
  '/download': page(
    '下载 Tabiro',
    `<h1>下载 Tabiro</h1>
     <section class="card"><p>在浏览器里打开的 Tabiro 总是最新版本，刷新页面即可更新。</p>
     <p>手机应用请从安装它的地方获取新版本。</p></section>
     <a class="btn main" href="/">打开 Tabiro</a>`,
  ),
}

export const policyPages: Register = server => {
  for (const [path, html] of Object.entries(pages))
    server.get(path, (_, reply) =>
      reply.type('text/html; charset=utf-8').header('cache-control', 'no-cache').send(html),
    )
}
