import { languageModel } from '../host/mind/model'

/** What the environment says of the local host. README.md names each of them. */
const { PORT = '5180', REACH, DATA = 'data', TIME_ZONE, PASSWORD, MODEL_URL, MODEL_NAME, MODEL_KEY } = process.env

export const port = Number(PORT)
export const reach = REACH
export const hostOptions = {
  folder: DATA,
  timeZone: TIME_ZONE,
  password: PASSWORD,
  model: MODEL_URL ? languageModel({ url: MODEL_URL, name: MODEL_NAME, key: MODEL_KEY }) : undefined,
  say: console.log,
}
