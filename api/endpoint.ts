import { z } from 'zod'

/** What an endpoint wants from its caller beyond the fields of its body. */
export interface EndpointOptions {
  /** GET requests carry their fields in the query. POST by default. */
  method?: 'GET' | 'POST'
  /** Anyone may call it: sign-in, versions, option lists. */
  open?: boolean
  /** Takes one file under this name, in a form whose field `data` holds the other fields as JSON. */
  file?: string
  /** The same with any number of files, or none; without any it takes plain JSON too. */
  files?: string
  /** A family sub-account may call it too. Refused by default, unless anyone may call it. */
  family?: boolean
  /**
   * It only answers, but notes something in passing: "once", however often one question is sent, as what is counted; or
   * "again" each time, as that somebody was here.
   */
  notes?: 'once' | 'again'
}

export interface Endpoint<Body extends z.ZodType, Reply> extends EndpointOptions {
  body: Body
  /** Only a type: what the answer holds beside the envelope. */
  reply?: Reply
  writes?: boolean
  streams?: false
  sends?: undefined
}

/** An endpoint that changes something. Under the key that it is sent with, that happens once. */
export interface Writing<Body extends z.ZodType, Reply> extends Endpoint<Body, Reply> {
  writes: true
}

/** An endpoint that answers line by line, while there is more to say. */
export interface Streamed<Body extends z.ZodType, Line extends string> extends EndpointOptions {
  body: Body
  streams: true
  sends?: undefined
  writes?: undefined
  /** Only a type: what a line may be. */
  line?: Line
}

/** An endpoint that answers a file. It fails with an envelope and an HTTP status of 400 or more. */
export interface Sent<Body extends z.ZodType> extends EndpointOptions {
  body: Body
  streams?: false
  writes?: undefined
  /** The file's type. */
  sends: string
}

/** How a streamed answer fails on its way. Before its first line it fails with an envelope and an HTTP status of 400 or more. */
export type FailedLine = `[ERROR]${number}|${string}`

/**
 * Describes one address of the API: the fields of its body, then the fields of its answer, or its lines.
 * Every body may name its sender as `userid`; the host checks it against the session.
 */
export function endpoint<Fields extends z.ZodRawShape>(fields: Fields, options: EndpointOptions = {}) {
  const body = z.object({ userid: z.string().optional(), ...fields })
  return {
    replies: <Reply>(): Endpoint<typeof body, Reply> => ({ body, ...options }),
    /** The same for one that changes something: the app calls it by `write`, the host answers it once. */
    writes: <Reply>(): Writing<typeof body, Reply> => ({ body, writes: true, ...options }),
    /** A line break inside a line travels as a backslash and an n. */
    streams: <Line extends string>(): Streamed<typeof body, Line> => ({ body, streams: true, ...options }),
    sends: (type: string): Sent<typeof body> => ({ body, sends: type, ...options }),
  }
}

export type AnyEndpoint = Endpoint<z.ZodType, unknown> | Streamed<z.ZodType, string> | Sent<z.ZodType>
export type Endpoints = Record<string, AnyEndpoint>

/** What a caller sends. */
export type Body<E extends AnyEndpoint> = z.input<E['body']>
/** What the host works with, checked. */
export type Checked<E extends AnyEndpoint> = z.output<E['body']>
/** What the answer holds beside the envelope. */
export type Reply<E extends AnyEndpoint> = E extends Endpoint<z.ZodType, infer Reply> ? NonNullable<Reply> : never
/** The lines of a streamed answer. */
export type Line<E extends AnyEndpoint> = E extends Streamed<z.ZodType, infer Line> ? Line | FailedLine : never

export interface Envelope {
  code: number
  status: 'SUCCESS' | 'FAILED'
  error_code?: number
  error_msg?: string
  msg?: string
}
