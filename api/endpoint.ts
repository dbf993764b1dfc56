import { z } from 'zod'

/** What an endpoint wants from its caller beyond the fields of its body. */
export interface EndpointOptions {
  /** GET requests carry their fields in the query. POST by default. */
  method?: 'GET' | 'POST'
  /** Anyone may call it: sign-in, versions, option lists. */
  open?: boolean
  /** Takes one file under this name, beside the fields. */
  file?: string
  /** A family sub-account may call it too. Refused by default. */
  family?: boolean
}

export interface Endpoint<Body extends z.ZodType, Reply> extends EndpointOptions {
  body: Body
  /** Only a type: what the answer holds beside the envelope. */
  reply?: Reply
}

/**
 * Describes one address of the API: the fields of its body, then the fields of its answer.
 * Every body may name its sender as `userid`; the host checks it against the session.
 */
export function endpoint<Fields extends z.ZodRawShape>(fields: Fields, options: EndpointOptions = {}) {
  const body = z.object({ userid: z.string().optional(), ...fields })
  return { replies: <Reply>(): Endpoint<typeof body, Reply> => ({ body, ...options }) }
}

type AnyEndpoint = Endpoint<z.ZodType, unknown>
export type Endpoints = Record<string, AnyEndpoint>

/** What a caller sends. */
export type Body<E extends AnyEndpoint> = z.input<E['body']>
/** What the host works with, checked. */
export type Checked<E extends AnyEndpoint> = z.output<E['body']>
/** What the answer holds beside the envelope. */
export type Reply<E extends AnyEndpoint> = NonNullable<E['reply']>

export interface Envelope {
  code: number
  status: 'SUCCESS' | 'FAILED'
  error_code?: number
  error_msg?: string
  msg?: string
}
