/*
 * Serves `/tmp/try` on a local port, opens its pages one by one in Chromium and prints which woff2
 * files each asks for.
 */
import { chromium } from '@playwright/test'; import http from 'http'; import fs from 'fs'
/**
 * Port 0 lets the system pick a free one, read back below for the address.
 */
const s=http.createServer((q,r)=>{try{const f='/tmp/try'+decodeURIComponent(q.url.split('?')[0]);r.setHeader('content-type',f.endsWith('.css')?'text/css':f.endsWith('.html')?'text/html':f.endsWith('.svg')?'image/svg+xml':'application/octet-stream');r.end(fs.readFileSync(f))}catch{r.statusCode=404;r.end()}}).listen(0)
const b=await chromium.launch({executablePath:'/usr/bin/chromium',args:['--no-sandbox']})
fs.writeFileSync('/tmp/try/common.html','<meta charset=utf8><link rel=stylesheet href=theme.css><div class=page>的我猫日记</div>')
fs.writeFileSync('/tmp/try/rare.html','<meta charset=utf8><link rel=stylesheet href=theme.css><div class=page>鳜彝 é</div>')
// Each page gets a browser context of its own, so fonts cached for an earlier one don't hide
// requests.
for (const n of ['home','drink','picker','log','toast','login','common','rare']) { const p=await b.newPage({viewport:{width:375,height:812},deviceScaleFactor:2}); const got=[]
 // Listens before `goto`, or early requests would be missed.
 p.on('request',q=>{if(q.url().includes('woff2'))got.push(q.url().split('/').pop())})
 await p.goto(`http://localhost:${s.address().port}/${n}.html`); await p.waitForTimeout(500); console.log(n,got.join(' ')); await p.close() }
await b.close(); s.close()
