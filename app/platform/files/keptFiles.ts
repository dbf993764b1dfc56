const NAME = 'kept-files'
const open = () => caches.open(NAME)

/** Files from elsewhere that stay on this device, by their address. */
export const keptFiles = {
  /** Browsers keep none for a page that came without https. */
  possible: 'caches' in globalThis,
  addresses: async () => (await (await open()).keys()).map(({ url }) => url),
  read: async (address: string) => (await (await open()).match(address))?.blob(),
  write: async (address: string, file: Blob) => (await open()).put(address, new Response(file)),
  remove: async (address: string) => (await open()).delete(address),
  clear: () => caches.delete(NAME),
}
