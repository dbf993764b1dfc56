import { writeFile } from 'node:fs/promises'
import { findWebkit } from '../../scripts/webkit.mjs'
import { expect, test as base } from '../fixtures'
import { openSession, startDriver, type Reference, type Session } from './driver'

export { expect }

const engine = findWebkit()

/** `safari` is a browser with the engine of every iPhone, which nobody has used. Its finger is a pointer. */
export const test = base.extend<{ safari: Safari }, { driver: string }>({
  driver: [
    // oxlint-disable-next-line no-empty-pattern
    async ({}, use) => {
      const { url, stop } = await startDriver(engine!)
      await use(url)
      stop()
    },
    { scope: 'worker' },
  ],
  safari: async ({ driver, host }, use, test) => {
    const session = await openSession(driver)
    await session.post('/window/rect', { width: 375, height: 812 })
    await session.post('/timeouts', { script: 30_000, implicit: 5000 })
    await use(new Safari(session, host.url))
    if (test.status !== test.expectedStatus)
      await writeFile(test.outputPath('safari.png'), await session.get<string>('/screenshot'), 'base64')
    await session.end()
  },
})
test.skip(!engine, 'Safari’s engine isn’t on this machine')

type Place = { x: number; y: number }

export class Safari {
  constructor(
    private session: Session,
    private url: string,
  ) {}

  open = (path = '/') => this.session.post('/url', { url: this.url + path })
  reload = () => this.session.post('/refresh')

  /** Runs a function in the page; what it awaits is waited for. */
  async run<T, Words extends unknown[]>(job: (...words: Words) => T, ...words: Words) {
    const script = `const done = arguments[1]; Promise.resolve((${job})(...arguments[0])).then(value => done({ value }), error => done({ error: String(error) }))`
    const { value, error } = await this.session.post<{ value: Awaited<T>; error?: string }>('/execute/async', {
      script,
      args: [words],
    })
    if (error) throw new Error(error)
    return value
  }

  /** Where a finger reaches the thing that bears this text or name. Waits until it is there and stands still. */
  async find(text: string, inside = 'body') {
    const place = await this.run(reach, text, inside)
    expect(place, `"${text}" within reach`).toBeTruthy()
    return place!
  }

  async tap(text: string, inside?: string) {
    await this.drag(await this.find(text, inside), 0)
  }

  /** Lays the finger down, moves it so far down or up, and lifts it. */
  async drag(from: Place, down: number) {
    const moves = [1, 2, 3, 4].map(step => ({
      type: 'pointerMove',
      duration: 30,
      x: from.x,
      y: from.y + Math.round((down * step) / 4),
    }))
    const actions = [
      { type: 'pointerMove', duration: 0, ...from },
      { type: 'pointerDown', button: 0 },
      ...(down ? moves : []),
      // Lifted in full motion, it would throw.
      { type: 'pause', duration: down ? 120 : 0 },
      { type: 'pointerUp', button: 0 },
    ]
    await this.session.post('/actions', { actions: [{ type: 'pointer', id: 'finger', actions }] })
  }

  async fill(field: string, text: string) {
    await this.tap(field)
    await this.type(text)
  }

  /** Into whatever has the focus. */
  async type(text: string) {
    const actions = [...text].flatMap(value => [
      { type: 'keyDown', value },
      { type: 'keyUp', value },
    ])
    await this.session.post('/actions', { actions: [{ type: 'key', id: 'keys', actions }] })
  }

  /** Touches what asks for a file, and gives it this one. */
  async choose(text: string, file: string, inside?: string) {
    // No driver can answer the window that a browser opens then.
    await this.run(() => void (HTMLInputElement.prototype.click = () => {}))
    await this.tap(text, inside)
    const search = { using: 'css selector', value: 'input[type=file]' }
    const input = await this.session.post<Reference>('/element', search)
    await this.session.post(`/element/${Object.values(input)[0]}/value`, { text: file })
  }
}

/** Runs in the page. */
async function reach(text: string, inside: string) {
  const nameOf = (thing: Element) =>
    (thing.getAttribute('aria-label') ?? thing.getAttribute('placeholder') ?? thing.textContent!).trim()

  function find(scrolling: boolean): Place | undefined {
    // The innermost one, and the one that bears the least besides.
    const things = [...document.querySelectorAll(inside)]
      .flatMap(part => [...part.querySelectorAll<HTMLElement>('*')])
      .filter(thing => nameOf(thing).startsWith(text) && !thing.closest('[inert]'))
      .toReversed()
      .toSorted((one, other) => nameOf(one).length - nameOf(other).length)
    for (const thing of things) {
      if (scrolling) bringUp(thing)
      const { left, top, width, height } = thing.getBoundingClientRect()
      const [x, y] = [left + width / 2, top + height / 2]
      const touched = document.elementFromPoint(x, y)
      if (width && height && touched && thing.contains(touched)) return { x, y }
    }
  }
  // Not by scrollIntoView, which also scrolls what a finger can't.
  function bringUp(thing: HTMLElement) {
    let list = thing.parentElement
    while (list && !/auto|scroll/.test(getComputedStyle(list).overflowY)) list = list.parentElement
    if (!list) return
    const [own, around] = [thing.getBoundingClientRect(), list.getBoundingClientRect()]
    list.scrollTop += own.top + own.height / 2 - around.top - around.height / 2
  }

  let before: Place | undefined
  for (const end = performance.now() + 25_000; performance.now() < end;) {
    const found = find(false) ?? find(true)
    if (found && found.x === before?.x && found.y === before.y)
      return { x: Math.round(found.x), y: Math.round(found.y) }
    before = found
    // Two frames, however long this machine takes for them.
    await new Promise(resolve => requestAnimationFrame(() => requestAnimationFrame(resolve)))
  }
}
