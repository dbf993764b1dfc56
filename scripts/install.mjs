// Installs what this machine lacks, then steps aside. Runs before every command, so it has to be quick when all is there.
import { execFileSync } from 'node:child_process'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { createHash } from 'node:crypto'

const run = (command, ...words) =>
  execFileSync(command, words, { stdio: 'inherit', shell: process.platform === 'win32' })

const lock = createHash('sha256').update(readFileSync('package-lock.json')).digest('hex')
const mark = 'node_modules/.installed'
if (!existsSync(mark) || readFileSync(mark, 'utf8') !== lock) {
  console.log('Installing packages …')
  run('npm', 'ci', '--ignore-scripts', '--no-audit', '--no-fund', '--loglevel=error')
  writeFileSync(mark, lock)
}

if (process.argv.includes('--browser')) {
  const { findChromium } = await import('./chromium.mjs')
  if (!findChromium()) {
    console.log('Installing Chromium …')
    // Debian's own needs no further libraries; elsewhere the test runner brings one.
    if (process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')) {
      run('apt-get', 'update', '-qq')
      run('apt-get', 'install', '-y', '-qq', 'chromium-headless-shell')
    } else run('npx', 'playwright', 'install', 'chromium')
  }
}
