import { readFileSync } from 'node:fs'
import type { Register } from './features'

// The same letters, colours and sizes as in the app.
const style = ['fonts', 'theme'].map(name => readFileSync(new URL(`../app/ui/${name}.css`, import.meta.url), 'utf8'))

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

/** A policy is a title and its sections; lines are paragraphs. */
const policy = (title: string, sections: [heading: string, text: string][]) =>
  page(
    title,
    `<h1>${title}</h1><p class="date">更新日期：2026年1月1日　生效日期：2026年1月1日</p>` +
      sections
        .map(
          ([heading, text]) =>
            `<section class="card"><h2>${heading}</h2>${text
              .trim()
              .split('\n')
              .map(line => `<p>${line.trim()}</p>`)
              .join('')}</section>`,
        )
        .join(''),
  )

const pages = {
  '/tabiro/user-agreement': policy('用户协议', [
    [
      '一、这份协议说什么',
      `Tabiro 帮您记录宠物的饮食、健康和日常。您登录并使用 Tabiro，即表示同意本协议。
       您现在连接的是自行运行的服务，由运行它的人负责管理；本协议同样适用于您与他之间。`,
    ],
    [
      '二、您的账号',
      `账号以手机号登记。请妥善保管密码和验证码，不要转告他人。
       您可以邀请家人共同照顾宠物；家人能看到并添加您家宠物的记录。`,
    ],
    ['三、您记录的内容', `文字、照片和宠物资料归您所有。请不要上传违法内容，或侵犯他人权利的内容。`],
    ['四、健康信息仅供参考', `Tabiro 的记录、提醒和建议不能代替兽医的诊断。宠物出现异常时，请及时就医。`],
    ['五、协议的变更', `协议更新后会在本页公布。您不同意新的内容时，可以停止使用并删除账号。`],
  ]),
  '/tabiro/user-privacy-policy': policy('隐私政策', [
    [
      '一、我们保存什么',
      `手机号、昵称和头像；您家宠物的资料；您写下的记录和上传的照片；登录设备的型号和系统版本。
       密码只以加密后的形式保存，任何人都无法读出原文。`,
    ],
    ['二、用来做什么', `用于登录、显示和同步您的记录，以及提醒您照顾宠物。我们不出售这些信息，也不用来投放广告。`],
    ['三、保存在哪里', `所有内容保存在您所连接的服务上。自行运行服务时，内容只存在那台电脑里。`],
    [
      '四、需要的权限',
      `相机和相册：拍摄或选择照片。麦克风：语音输入。通知：提醒。
       只在您使用相应功能时询问，拒绝后其他功能照常使用。`,
    ],
    ['五、您的权利', `您可以随时查看、修改和删除自己的资料。删除宠物时，它的记录一并删除。`],
  ]),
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
