import { startHost } from '../host/server'
const host = await startHost({ port: 5180 })
console.log(host.url)
