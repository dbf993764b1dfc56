import type { FastifyInstance, FastifyRequest } from 'fastify'
import type { EndpointOptions } from '../../api/endpoint'
import { Refusal, type Session } from './context'

/** Who may call what. Every call comes by here, and every endpoint says in the contract whom it lets in. */
export function admit(
  endpoint: EndpointOptions,
  request: FastifyRequest,
  session: Session | undefined,
  userid: unknown,
) {
  if (!endpoint.open && !session) throw new Refusal('登录已过期，请重新登录', 600)
  // Anyone may try to sign in, but not any page that is open in the same browser.
  if (!session && request.method !== 'GET' && !isOurs(request)) throw new Refusal('请在 Tabiro 中登录', 403)
  if (session && userid && userid !== session.token) throw new Refusal('用户信息不一致', 403)
  if (session?.familyId && !(endpoint.family ?? endpoint.open)) throw new Refusal('家庭子账号暂不支持该功能', 45001)
}

/** Browsers say where a page comes from: this machine, as a phone's shell does too, or wherever the host is. */
function isOurs({ hostname, headers: { origin } }: FastifyRequest) {
  if (!origin) return true
  const from = URL.canParse(origin) ? new URL(origin).hostname : ''
  return [hostname, 'localhost', '127.0.0.1'].includes(from)
}

/** The app may come from elsewhere: a phone's shell, or another port while developing. No cookies are involved. */
export function openDoors(server: FastifyInstance) {
  server.addHook('onRequest', async (request, reply) => {
    reply.header('access-control-allow-origin', '*').header('access-control-expose-headers', 'etag')
    // A browser takes a file for what the host calls it, whatever is in it.
    reply.header('x-content-type-options', 'nosniff')
    // Nor does another page show one of these as a part of its own, and have it tapped unseen.
    const around = [request.hostname, 'localhost'].flatMap(name => [`http://${name}:*`, `https://${name}:*`])
    reply.header('content-security-policy', `frame-ancestors 'self' ${around.join(' ')} capacitor:`)
    if (request.method !== 'OPTIONS') return
    reply
      .header('access-control-allow-methods', 'GET, POST, PUT')
      .header('access-control-allow-headers', 'content-type, x-user-id, idempotency-key, x-time-zone, audio-format')
      .header('access-control-max-age', '86400')
    return reply.code(204).send()
  })
}
