// Installs what this machine lacks, then steps aside. Runs before every command, so it has to be quick when all is there.
import { execFileSync } from 'node:child_process'
import { once } from 'node:events'
import { existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { createHash } from 'node:crypto'
import { connect } from 'node:net'
import { setTimeout as sleep } from 'node:timers/promises'

const run = (command, ...words) =>
  execFileSync(command, words, { stdio: 'inherit', shell: process.platform === 'win32' })

const lock = createHash('sha256').update(readFileSync('package-lock.json')).digest('hex')
const mark = 'node_modules/.installed'
const installed = () =>
  existsSync(mark) && readFileSync(mark, 'utf8') === lock && existsSync('node_modules/tsx/package.json')

const turn = '.installing'
function takeTurn() {
  try {
    writeFileSync(turn, String(process.pid), { flag: 'wx' })
    return true
  } catch (error) {
    if (error.code !== 'EEXIST') throw error
    return false
  }
}
/** Whoever installs in another terminal; nobody when they were cut off. */
function somebody() {
  try {
    return process.kill(Number(readFileSync(turn, 'utf8')) || process.pid, 0)
  } catch (error) {
    return error.code === 'EPERM'
  }
}

// A host that still runs would lose its packages: they are deleted before new ones come.
const { PORT = '5180' } = process.env
if (!installed() && (await once(connect(PORT), 'connect').catch(() => false))) {
  console.error(`New packages are wanted, but something runs at port ${PORT}. If it is Tabiro, stop it first.`)
  process.exit(1)
}

while (!installed()) {
  if (!takeTurn()) {
    if (somebody()) await sleep(200)
    else rmSync(turn, { force: true })
    continue
  }
  try {
    if (installed()) break
    console.log('Installing packages …')
    // The tools that build the app are among them, whatever NODE_ENV says.
    run('npm', 'ci', '--include=dev', '--ignore-scripts', '--no-audit', '--no-fund', '--loglevel=error')
    writeFileSync(mark, lock)
  } finally {
    rmSync(turn, { force: true })
  }
}

if (process.argv.includes('--browser')) {
  const { findChromium } = await import('./chromium.mjs')
  const { findWebkit } = await import('./webkit.mjs')
  // Debian's own browsers need no further libraries.
  const debian = process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')
  const missing = [!findChromium() && 'chromium-headless-shell', !findWebkit() && ['webkit2gtk-driver', 'xvfb']]
    .filter(Boolean)
    .flat()
  if (debian && missing.length) {
    console.log('Installing browsers …')
    run('apt-get', 'update', '-qq')
    run('apt-get', 'install', '-y', '-qq', ...missing)
  }
  // Elsewhere the test runner brings one.
  if (!findChromium()) run('npx', 'playwright', 'install', 'chromium')
  if (!findWebkit()) console.log('Safari’s engine can’t be had here: its journeys are left out. Debian has it.')
}
