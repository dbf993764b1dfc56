import { fileAt } from './files'

/** A picked or recorded file, under the name that the host wants for it. */
export interface FilePart {
  name: string
  /** The path that the picker or the recorder gave. */
  filePath: string
  /** What it is called; if not said otherwise, as its path ends. */
  fileName?: string
}

export interface HttpRequest {
  url: string
  method?: string
  /** Sent as JSON, or in the query of a GET. */
  data?: object
  /** Makes a form of it, in which `data` is a part of that name. */
  files?: readonly FilePart[]
  /** Sent as it is. */
  body?: Blob
  header?: Record<string, string>
  /** The answer is a file, not a text. */
  asFile?: boolean
  /** 60 s when missing, 120 s with files. */
  timeout?: number
  signal?: AbortSignal
}

/** Any status is an answer. */
export interface HttpAnswer {
  status: number
  /** Parsed where it is JSON, else the text; a `Blob` of a file. */
  data: unknown
  header: Headers
}

/** No answer came. Only "offline" promises that nothing was sent. */
export class TransportError extends Error {
  constructor(
    readonly kind: 'offline' | 'network' | 'timeout' | 'aborted',
    cause?: unknown,
  ) {
    super(kind, { cause })
  }
}

export async function httpRequest(asked: HttpRequest) {
  const { timeout = asked.files ? 120_000 : 60_000, signal } = asked
  const [url, init] = written(asked)
  const request = patiently(timeout, signal)
  try {
    const response = await fetch(url, { ...init, signal: request.signal })
    const { status, headers: header } = response
    // Whoever has no file to give says so in words.
    const isFile = asked.asFile && response.ok && !/json|html/.test(header.get('content-type') ?? '')
    const data = isFile ? await response.blob() : parse(await response.text())
    return { status, data, header } satisfies HttpAnswer
  } catch (error) {
    throw request.failure(error)
  } finally {
    request.end()
  }
}

export interface LinesRequest extends Omit<HttpRequest, 'method'> {
  /** How long to wait for the next sign of life; 120 s when missing. */
  timeout?: number
  /** Hears the status before the first line. */
  answered?: (status: number) => void
}

/** Gives an answer line by line, while it is still being written. */
export async function* httpLines({ answered, timeout = 120_000, signal, ...asked }: LinesRequest) {
  const [url, init] = written({ ...asked, method: 'POST' })
  const request = patiently(timeout, signal)
  try {
    const response = await fetch(url, { ...init, signal: request.signal })
    answered?.(response.status)
    const decoder = new TextDecoder()
    const reader = response.body!.getReader()
    let rest = ''
    for (;;) {
      request.wait()
      const { done, value } = await reader.read()
      const lines = (rest + decoder.decode(value, { stream: !done })).split('\n')
      rest = done ? '' : lines.pop()!
      yield* lines
      if (done) return
    }
  } catch (error) {
    throw request.failure(error)
  } finally {
    // Whoever doesn't want the rest leaves the loop.
    request.end()
  }
}

/** The address and the body as the browser wants them. */
function written({ url, method = 'GET', data, files, body, header }: HttpRequest): [string, RequestInit] {
  if (body) return [url, { method, headers: header, body }]
  if (files) return [url, { method: 'POST', headers: header, body: formOf(files, data) }]
  if (method !== 'GET') {
    const headers = { 'content-type': 'application/json', ...header }
    return [url, { method, headers, body: JSON.stringify(data ?? {}) }]
  }
  const given = Object.entries(data ?? {}).filter(([, value]) => value !== undefined)
  const query = new URLSearchParams(given.map(([name, value]) => [name, String(value)])).toString()
  return [query ? `${url}${url.includes('?') ? '&' : '?'}${query}` : url, { headers: header }]
}

function formOf(files: readonly FilePart[], data?: object) {
  const form = new FormData()
  if (data) form.append('data', JSON.stringify(data))
  for (const { name, filePath, fileName = filePath.split('/').at(-1) } of files) {
    const file = fileAt(filePath)
    if (!file) throw new Error('文件已失效，请重新选择')
    form.append(name, file, fileName)
  }
  return form
}

/** Ends a request that takes too long or isn't wanted any more, and knows why it failed. */
function patiently(timeout: number, wanted?: AbortSignal) {
  if (wanted?.aborted) throw new TransportError('aborted')
  // Tried all the same: a machine without a network still reaches a host of its own.
  const offline = typeof navigator !== 'undefined' && navigator.onLine === false
  const ends = new AbortController()
  const stop = () => ends.abort()
  let late = false
  let clock: ReturnType<typeof setTimeout>
  wanted?.addEventListener('abort', stop)

  /** From here on it has its whole time again. */
  function wait() {
    clearTimeout(clock)
    clock = setTimeout(() => {
      late = true
      stop()
    }, timeout)
  }
  wait()
  return {
    signal: ends.signal,
    wait,
    failure: (error: unknown) =>
      new TransportError(wanted?.aborted ? 'aborted' : late ? 'timeout' : offline ? 'offline' : 'network', error),
    end() {
      clearTimeout(clock)
      wanted?.removeEventListener('abort', stop)
      stop()
    },
  }
}

/** JSON as what it means, any other text as it is. */
export function parse(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}
