import { POLICY_DATE, policyTexts } from '../app/account/policyTexts'
import { plainPage, servePlainPages } from './core/plainPages'

const numbers = '一二三四五六七八九十'

const policy = (type: keyof typeof policyTexts) => {
  const { title, sections } = policyTexts[type]
  const cards = sections.map(
    ([heading, ...paragraphs], index) =>
      `<section class="card"><h2>${numbers[index]}、${heading}</h2>${paragraphs.map(text => `<p>${text}</p>`).join('')}</section>`,
  )
  const date = `<p class="date">更新日期：${POLICY_DATE}　生效日期：${POLICY_DATE}</p>`
  return plainPage(title, `<h1>${title}</h1>${date}${cards.join('')}`)
}

export const policyPages = servePlainPages({
  '/tabiro/user-agreement': policy('terms'),
  '/tabiro/user-privacy-policy': policy('privacy'),
  '/download': plainPage(
    '下载 Tabiro',
    `<h1>下载 Tabiro</h1>
     <section class="card"><p>在浏览器里打开的 Tabiro 总是最新版本，刷新页面即可更新。</p>
     <p>手机应用请从安装它的地方获取新版本。</p></section>
     <a class="btn main" href="/">打开 Tabiro</a>`,
  ),
})
