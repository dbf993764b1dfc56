import { Refusal } from '../core/context'

/** What a message holds beside text: pictures, as an address or as data. */
type Part = { type: 'text'; text: string } | { type: 'image_url'; image_url: { url: string } }

export interface Message {
  role: 'system' | 'user' | 'assistant'
  content: string | Part[]
}

/** Answers a conversation, bit by bit as it comes. */
export type Model = (messages: Message[], signal?: AbortSignal) => AsyncIterable<string>

export interface ModelSettings {
  /** The address that takes conversations, in the "chat completions" form that most servers speak. */
  url: string
  name?: string
  key?: string
}

const PATIENCE = 120_000

export const languageModel = ({ url, name, key }: ModelSettings): Model =>
  async function* (messages, signal = AbortSignal.timeout(PATIENCE)) {
    const response = await fetch(url, {
      method: 'POST',
      headers: { 'content-type': 'application/json', ...(key && { authorization: `Bearer ${key}` }) },
      body: JSON.stringify({ model: name, messages, stream: true }),
      signal,
    }).catch(() => undefined)
    if (!response?.ok || !response.body) {
      console.error(`[model] ${response ? `${response.status} ${await response.text()}` : 'no answer'}`)
      throw new Refusal('智能服务暂时无法使用，请稍后重试', 503)
    }
    for await (const line of linesOf(response.body)) {
      const data = /^data: ?(\{.*)/.exec(line)?.[1]
      const text: unknown = data && JSON.parse(data).choices?.[0]?.delta?.content
      if (typeof text === 'string') yield text
    }
  }

async function* linesOf(body: ReadableStream<Uint8Array>) {
  const decoder = new TextDecoder()
  let rest = ''
  for await (const bytes of body) {
    const lines = (rest + decoder.decode(bytes, { stream: true })).split(/\r?\n/)
    rest = lines.pop()!
    yield* lines
  }
  yield rest
}
