import { fileAt } from './files'

export interface HttpRequest {
  url: string
  method?: string
  /** Sent as JSON, or in the query of a GET. */
  data?: object
  header?: Record<string, string>
  /** 60 s when missing. */
  timeout?: number
  signal?: AbortSignal
}

/** Any status is an answer. */
export interface HttpAnswer {
  status: number
  /** Parsed where it is JSON, else the text. */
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

export function httpRequest({ url, method = 'GET', data = {}, header, timeout, signal }: HttpRequest) {
  if (method !== 'GET') {
    const headers = { 'content-type': 'application/json', ...header }
    return send(url, timeout ?? 60_000, signal, { method, headers, body: JSON.stringify(data) })
  }
  const given = Object.entries(data).filter(([, value]) => value !== undefined)
  const query = new URLSearchParams(given.map(([name, value]) => [name, String(value)])).toString()
  return send(query ? `${url}${url.includes('?') ? '&' : '?'}${query}` : url, timeout ?? 60_000, signal, {
    headers: header,
  })
}

export interface Upload {
  url: string
  /** A path that the picker or the recorder gave. */
  filePath: string
  name: string
  formData?: Record<string, string>
  header?: Record<string, string>
  /** 120 s when missing. */
  timeout?: number
  signal?: AbortSignal
}

export function uploadFile({ url, filePath, name, formData = {}, header, timeout, signal }: Upload) {
  const form = new FormData()
  for (const [field, value] of Object.entries(formData)) form.append(field, value)
  const file = fileAt(filePath)
  if (!file) return Promise.reject(new Error('文件已失效，请重新选择'))
  form.append(name, file, filePath.split('/').at(-1))
  return send(url, timeout ?? 120_000, signal, { method: 'POST', headers: header, body: form })
}

export interface LinesRequest extends Pick<HttpRequest, 'url' | 'header' | 'signal'> {
  /** Sent as JSON, as the part "data" of a form. */
  data: object
  /** Further parts of the form. */
  files?: readonly (Pick<Upload, 'filePath' | 'name'> & { fileName?: string })[]
  /** How long to wait for the next sign of life; 120 s when missing. */
  timeout?: number
  /** Hears the status before the first line. */
  answered?: (status: number) => void
}

/** Sends a form and gives the answer line by line, while it is still being written. */
export async function* httpLines({ url, data, files = [], header, timeout, signal, answered }: LinesRequest) {
  const body = new FormData()
  body.append('data', JSON.stringify(data))
  for (const { name, filePath, fileName = filePath.split('/').at(-1) } of files) {
    const file = fileAt(filePath)
    if (!file) throw new Error('文件已失效，请重新选择')
    body.append(name, file, fileName)
  }
  const request = patiently(timeout ?? 120_000, signal)
  try {
    const response = await fetch(url, { method: 'POST', headers: header, body, signal: request.signal })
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

async function send(url: string, timeout: number, signal: AbortSignal | undefined, init: RequestInit) {
  const request = patiently(timeout, signal)
  try {
    const response = await fetch(url, { ...init, signal: request.signal })
    const text = await response.text()
    return { status: response.status, data: parse(text), header: response.headers } satisfies HttpAnswer
  } catch (error) {
    throw request.failure(error)
  } finally {
    request.end()
  }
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
