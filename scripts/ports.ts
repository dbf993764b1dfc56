import { once } from 'node:events'
import { createServer } from 'node:net'
import { networkInterfaces } from 'node:os'

/** Takes a port for a moment. Fails as the host would. */
export async function tryPort(port: number, reach = '127.0.0.1') {
  const server = createServer().listen(port, reach)
  await once(server, 'listening')
  await once(server.close(), 'close')
}

/** The first port from this one on that is free, with the one after it for the community. */
export async function freePort(from: number, reach?: string) {
  for (let port = from; ; port++) {
    const tries = await Promise.allSettled([tryPort(port, reach), tryPort(port + 1, reach)])
    if (tries.every(({ status }) => status === 'fulfilled')) return port
  }
}

/** By what addresses other machines find a host with this reach. */
export function addressesFor(reach?: string) {
  if (reach !== '0.0.0.0') return []
  const all = Object.values(networkInterfaces()).flatMap(each => each ?? [])
  return all.filter(({ family, internal }) => family === 'IPv4' && !internal).map(({ address }) => address)
}
