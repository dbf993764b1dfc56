import { once } from 'node:events'
import { createServer } from 'node:http'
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

  return {
    /** Answers whether it is free. */
    async listen(after: number, host: string) {
      port = after + 1
      beside.listen(port, host)
      return once(beside, 'listening').then(
        () => true,
        () => false,
      )
    },
    appBeside: ({ socket, protocol, hostname }: FastifyRequest) =>
      socket.localPort === port ? `${protocol}://${hostname}:${port - 1}` : undefined,
    close() {
      beside.close()
      beside.closeAllConnections()
    },
  }
}
