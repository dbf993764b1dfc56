import { spawn } from 'node:child_process'

/** Everything that must hold before a change lands. The journeys build the app themselves. */
const run = (name: string, command: string) =>
  new Promise<boolean>(resolve => {
    const start = Date.now()
    const child = spawn(command, { shell: true, env: { ...process.env, TZ: 'Asia/Shanghai' } })
    let output = ''
    child.stdout.on('data', data => (output += data))
    child.stderr.on('data', data => (output += data))
    child.on('close', code => {
      console.log(`${code ? '✗' : '✓'} ${name} (${((Date.now() - start) / 1000).toFixed(1)} s)`)
      if (code || name.endsWith('tests') || name === 'journeys') console.log(output.trimEnd())
      resolve(code === 0)
    })
  })

const results = await Promise.all([
  run('format', 'prettier --check --cache --log-level warn .'),
  run('lint', 'oxlint'),
  run('types', 'vue-tsc --noEmit'),
  run('unit and service tests', 'vitest run'),
  run('journeys', 'playwright test'),
])
if (results.includes(false)) process.exit(1)
