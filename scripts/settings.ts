/** What the environment says of the local host. README.md names each of them. */
const { PORT = '5180', REACH, DATA = 'data', TIME_ZONE, PASSWORD } = process.env

export const port = Number(PORT)
export const reach = REACH
export const hostOptions = { folder: DATA, timeZone: TIME_ZONE, password: PASSWORD, say: console.log }
