import { once } from 'node:events'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import type { FastifyInstance, FastifyRequest } from 'fastify'

/**
 * The community's pages have an origin of their own, as they would have on a server of their own: the next port. All that
 * the host answers it answers there, too.
 */
export function openNextPort(server: FastifyInstance) {
  let port = 0
  const beside = createServer((request, response) => {
    if (request.url === '/' || request.url?.startsWith('/?')) request.url = '/frame.html'
    server.routing(request, response)
  })

  async function take(wanted: number, host: string) {
    beside.listen(wanted, host)
    const isFree = await once(beside, 'listening').then(
      () => true,
      () => false,
    )
    port = isFree ? (beside.address() as AddressInfo).port : wanted
    return isFree
  }

  return {
    /** Answers whether the next port is free. */
    listen: (after: number, host: string) => take(after + 1, host),
    /** Where any port will do, it takes one whose next one is free. */
    async listenAnywhere(host: string) {
      for (;;) {
        await take(0, host)
        const isTaken = await server.listen({ port: port - 1, host }).then(
          () => false,
          (error: NodeJS.ErrnoException) => {
            if (error.code !== 'EADDRINUSE') throw error
            return true
          },
        )
        if (!isTaken) return
        await new Promise(done => beside.close(done))
      }
    },
    /** By the address that was asked for: where a proxy stands before the host, the two have other ports. */
    appBeside({ socket, protocol, hostname, port: asked }: FastifyRequest) {
      if (socket.localPort !== port) return undefined
      return `${protocol}://${hostname}:${(asked ?? (protocol === 'https' ? 443 : 80)) - 1}`
    },
    close() {
      beside.close()
      beside.closeAllConnections()
    },
  }
}
