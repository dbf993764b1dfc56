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

async function send(url: string, timeout: number, signal: AbortSignal | undefined, init: RequestInit) {
  if (signal?.aborted) throw new TransportError('aborted')
  // Tried all the same: a machine without a network still reaches a host of its own.
  const offline = typeof navigator !== 'undefined' && navigator.onLine === false
  const ends = new AbortController()
  const stop = () => ends.abort()
  let late = false
  const clock = setTimeout(() => {
    late = true
    stop()
  }, timeout)
  signal?.addEventListener('abort', stop)
  try {
    const response = await fetch(url, { ...init, signal: ends.signal })
    const text = await response.text()
    return { status: response.status, data: parse(text), header: response.headers } satisfies HttpAnswer
  } catch (error) {
    throw new TransportError(signal?.aborted ? 'aborted' : late ? 'timeout' : offline ? 'offline' : 'network', error)
  } finally {
    clearTimeout(clock)
    signal?.removeEventListener('abort', stop)
  }
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}
