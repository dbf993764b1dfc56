import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'

const find = name =>
  (process.env.PATH ?? '')
    .split(delimiter)
    .map(folder => join(folder, name))
    .find(existsSync)

/** What drives the engine of every iPhone on this machine, and the screen that it draws on; nothing if either is missing. */
export function findWebkit() {
  const [driver, screen] = [find('WebKitWebDriver'), find('Xvfb')]
  return driver && screen ? { driver, screen } : undefined
}
