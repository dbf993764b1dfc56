/*
 * Reads the environment once, on import, and turns it into the port, reach and options for a host.
 */
import { languageModel } from '../host/mind/model'
import { speechServer } from '../host/mind/speech'

/** What the environment says of the local host. README.md names each of them. */
const { PORT = '5180', REACH, DATA = 'data', TIME_ZONE, PASSWORD } = process.env
const { MODEL_URL, MODEL_NAME, MODEL_KEY, SPEECH_URL, SPEECH_NAME, SPEECH_KEY } = process.env

export const port = Number(PORT)
export const reach = REACH
/**
 * Without its URL, unset or empty, a model or speech server stays `undefined`, whatever its name
 * and key say.
 */
export const hostOptions = {
  folder: DATA,
  timeZone: TIME_ZONE,
  password: PASSWORD,
  model: MODEL_URL ? languageModel({ url: MODEL_URL, name: MODEL_NAME, key: MODEL_KEY }) : undefined,
  speech: SPEECH_URL ? speechServer({ url: SPEECH_URL, name: SPEECH_NAME, key: SPEECH_KEY }) : undefined,
  say: console.log,
}
