import type { BodyOf, LineOf, StreamPath } from '../../../api'
import { events } from '../../platform/events'
import { httpLines, parse, type LinesRequest } from '../../platform/requests'
import { globalData } from './globalData'
import { credential } from '../session/session'
import { callerHeaders } from './caller'
import { readAnswer } from './answers'
import { dropped, whyNot } from './sending'

/**
 * Asks as whoever is signed in, and gives the answer line by line, while the host is still writing it. It fails as every
 * other request does, also after its first lines; once another account is open, nothing more of it comes.
 */
export async function* apiLines<P extends StreamPath>(
  url: P,
  data: Omit<BodyOf<P>, 'userid'>,
  { signal, files = [] }: Pick<LinesRequest, 'signal' | 'files'> = {},
) {
  if (signal?.aborted) throw dropped()
  const sender = credential()
  const request = new AbortController()
  const stop = () => request.abort()
  const leave = events.on('accountChanged', stop)
  signal?.addEventListener('abort', stop)
  let status = 200
  // A refusal comes in one piece, some of them under a status that promises lines.
  let refusal = ''
  try {
    for await (const line of httpLines({
      url: globalData.host_http + url,
      header: callerHeaders(sender),
      data: { userid: sender, ...data },
      files,
      signal: request.signal,
      answered: answer => (status = answer),
    })) {
      if (request.signal.aborted) throw dropped()
      const [error, number, error_msg] = /^\[ERROR\](?:(\d+)\|)?(.*)/.exec(line) ?? []
      const code = Number(number)
      if (error) readAnswer({ status, data: { code, error_code: code, error_msg } })
      if (status >= 300 || refusal || line.startsWith('{')) refusal += line
      else if (line) yield line as Exclude<LineOf<P>, `[ERROR]${string}`>
    }
    if (status >= 300 || refusal) readAnswer({ status, data: parse(refusal) })
  } catch (error) {
    throw whyNot(error, sender)
  } finally {
    leave()
    signal?.removeEventListener('abort', stop)
  }
}
