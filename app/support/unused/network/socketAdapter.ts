export interface SocketOptions {
  broker: string
  port: number
  useSSL?: boolean
  clientId?: string
  username: string
  password: string
}

type MessageHandler = (topic: string, payload: unknown) => void
type Frame = { type: string; [field: string]: unknown }

const MOST_ATTEMPTS = 5
const LONGEST_PAUSE = 30_000
/** Seconds. */
const KEEP_ALIVE = 60

/** Whether a filter such as "chat/#" or "orders/+/status" means this topic. */
function meets(filter: string, topic: string) {
  if (filter.endsWith('/#')) return `${topic}/`.startsWith(filter.slice(0, -1))
  const [wanted, levels] = [filter.split('/'), topic.split('/')]
  return (
    filter.includes('+') &&
    wanted.length === levels.length &&
    wanted.every((level, place) => level === '+' || level === levels[place])
  )
}

/**
 * Publishes and hears messages by topic over one socket. A connection that gets lost comes back by itself, with all that
 * was subscribed to.
 */
export class SocketAdapter {
  #client?: WebSocket
  #isConnected = false
  #options?: SocketOptions
  #attempts = 0
  #timer?: ReturnType<typeof setTimeout>
  #connectionHandlers: (() => void)[] = []
  #errorHandlers: ((error: unknown) => void)[] = []
  #messageHandlers = new Map<string, MessageHandler[]>()

  /** Ends once the socket is open. */
  connect(options: SocketOptions) {
    this.#leave()
    this.#options = options
    const { broker, port, useSSL } = options
    return new Promise<void>((resolve, reject) => {
      const client = new WebSocket(`${useSSL ? 'wss' : 'ws'}://${broker}:${port}/mqtt`, 'mqtt')
      this.#client = client
      // Whatever a socket says after another took its place is nobody's concern.
      const hear = <Name extends keyof WebSocketEventMap>(name: Name, hook: (event: WebSocketEventMap[Name]) => void) =>
        client.addEventListener(name, event => this.#client === client && hook(event))
      hear('open', () => {
        this.#opened(options)
        resolve()
      })
      hear('message', ({ data }) => this.#hear(String(data)))
      hear('error', error => this.#errorHandlers.forEach(handler => handler(error)))
      hear('close', () => {
        this.#isConnected = false
        this.#reconnect()
      })
      client.addEventListener('close', () => reject(new Error('消息服务连接失败')))
    })
  }

  #opened({ clientId, username, password }: SocketOptions) {
    const someone = `uniwx_${Math.floor(Math.random() * 2 ** 32).toString(16)}`
    this.#send({ type: 'CONNECT', clientId: clientId || someone, username, password, keepAlive: KEEP_ALIVE })
    this.#isConnected = true
    this.#attempts = 0
    for (const topic of this.#messageHandlers.keys()) this.#subscribe(topic)
    this.#connectionHandlers.forEach(handler => handler())
  }

  #reconnect() {
    if (this.#timer !== undefined || this.#attempts === MOST_ATTEMPTS) return
    const pause = Math.min(LONGEST_PAUSE, 1000 * 2 ** ++this.#attempts)
    this.#timer = setTimeout(() => {
      this.#timer = undefined
      // When it fails, the socket closes, and that leads to the next attempt.
      this.connect(this.#options!).catch(error => console.warn('[socket]', (error as Error).message))
    }, pause)
  }

  #send(frame: Frame) {
    try {
      this.#client?.send(JSON.stringify(frame))
    } catch (error) {
      console.warn('[socket]', error)
    }
  }
  #subscribe(topic: string) {
    this.#send({ type: 'SUBSCRIBE', topic, qos: 1 })
  }

  #hear(text: string) {
    let frame: Partial<Frame>
    try {
      frame = Object(JSON.parse(text)) as Partial<Frame>
    } catch (error) {
      return console.warn('[socket]', error)
    }
    const { type, topic, payload } = frame
    if (type !== 'PUBLISH' || typeof topic !== 'string') return
    const filter = this.#messageHandlers.has(topic)
      ? topic
      : [...this.#messageHandlers.keys()].find(each => meets(each, topic))
    if (filter === undefined) return console.warn('[socket] 没有处理函数:', topic)
    for (const handler of this.#messageHandlers.get(filter)!)
      try {
        handler(topic, payload)
      } catch (error) {
        console.error('[socket]', error)
      }
  }

  /** False: there is no connection, and nobody will hear. */
  subscribe(topic: string, handler: MessageHandler) {
    if (!this.#hasConnection()) return false
    const handlers = this.#messageHandlers.get(topic) ?? []
    // Who subscribes whenever a connection opens still hears each message once.
    if (!handlers.includes(handler)) this.#messageHandlers.set(topic, [...handlers, handler])
    if (!handlers.length) this.#subscribe(topic)
    return true
  }

  /** False: there is no connection, and nothing was sent. */
  publish(topic: string, payload: unknown) {
    if (!this.#hasConnection()) return false
    this.#send({ type: 'PUBLISH', topic, payload, qos: 1 })
    return true
  }

  #hasConnection() {
    if (!this.#isConnected) console.warn('[socket] 未连接')
    return this.#isConnected
  }

  onConnect(handler: () => void) {
    this.#connectionHandlers.push(handler)
  }
  onError(handler: (error: unknown) => void) {
    this.#errorHandlers.push(handler)
  }
  getConnectionStatus() {
    return this.#isConnected
  }

  #leave() {
    clearTimeout(this.#timer)
    this.#timer = undefined
    this.#isConnected = false
    const client = this.#client
    this.#client = undefined
    client?.close()
  }

  /** For good: nothing is heard any more, and it doesn't come back by itself. */
  disconnect() {
    this.#leave()
    this.#messageHandlers.clear()
    this.#attempts = 0
  }
}

export const socketAdapter = new SocketAdapter()
