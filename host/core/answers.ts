import type { OutgoingHttpHeaders } from 'node:http'
import { setTimeout as sleep } from 'node:timers/promises'
import type { FastifyReply, FastifyRequest } from 'fastify'
import { Refusal } from './context'
import { isFull } from './database'
import type { Fault } from '../faults'

/** What the host is called by whoever asks. */
export const originOf = ({ protocol, host }: FastifyRequest) => `${protocol}://${host}`

/** What was wrong with a request that couldn't even be read. */
const unreadable: Record<string, string> = {
  FST_ERR_CTP_BODY_TOO_LARGE: '请求内容太大',
  FST_ERR_CTP_INVALID_MEDIA_TYPE: '请求内容应为 JSON 或表单',
  FST_ERR_CTP_INVALID_JSON_BODY: '请求内容不是有效的 JSON',
  FST_ERR_CTP_EMPTY_JSON_BODY: '请求内容为空',
  FST_REQ_FILE_TOO_LARGE: '文件不能超过10MB',
  FST_ERR_BAD_URL: '请求地址不正确',
  FST_FILES_LIMIT: '文件太多，请分几次上传',
}

const failed = (code: number, text: string, fields = {}) => ({
  ...fields,
  code,
  error_code: code,
  status: 'FAILED',
  msg: text,
  error_msg: text,
})

/** The answer to whatever went wrong. */
export function refuse(error: unknown) {
  if (error instanceof Refusal) return failed(error.code, error.message, error.fields)
  const { statusCode = 500, code = '' } = error as { statusCode?: number; code?: string }
  if (statusCode < 500) return failed(statusCode, unreadable[code] ?? '请求格式不正确')
  const full = isFull(error)
  console.error(full ? 'The disk is full: nothing can be saved.' : error)
  return failed(500, full ? '服务器磁盘已满，暂时无法保存，请腾出空间后重试' : '服务器开小差了，请稍后重试')
}

/** For answers that aren't an envelope themselves: whoever reads them has only the status to go by. */
export function refuseByStatus(reply: FastifyReply, error: unknown) {
  const refusal = refuse(error)
  return reply.code(refusal.code < 600 ? refusal.code : 403).send(refusal)
}

/** Writes an answer line by line, as they come, until its reader goes away. */
export async function stream(
  reply: FastifyReply,
  gone: AbortSignal,
  answer: () => Promise<AsyncIterable<string>>,
  { pace, cut, loseAnswer }: Partial<Fault> = {},
) {
  const { raw } = reply
  const begin = () => {
    if (reply.sent) return
    reply.hijack()
    // Some proxies would keep it until its end, unless they are told not to.
    reply.type('text/plain; charset=utf-8').header('cache-control', 'no-store').header('x-accel-buffering', 'no')
    raw.writeHead(200, reply.getHeaders() as OutgoingHttpHeaders)
  }
  const write = (line: string) => {
    begin()
    return new Promise(written => raw.write(`${line.replace(/\r\n|\r|\n/g, '\\n')}\n`, written))
  }
  let lines = 0
  try {
    for await (const line of await answer()) {
      if (pace) await sleep(pace, undefined, { ref: false })
      if (gone.aborted) return
      if (!loseAnswer) await write(line)
      if (++lines === cut) break
    }
  } catch (error) {
    if (gone.aborted) return
    if (!reply.sent) return refuseByStatus(reply, error)
    const refusal = refuse(error)
    await write(`[ERROR]${refusal.code}|${refusal.msg}`)
  }
  begin()
  if (loseAnswer || lines === cut) raw.destroy()
  else raw.end()
}
