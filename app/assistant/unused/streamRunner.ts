import type { BodyOf, StreamPath } from '../../../api'
import { globalData } from '../../core/requests/globalData'
import { failureText } from '../../core/failure'
import { ApiError } from '../../core/requests/client'
import { apiLines } from '../../core/requests/lines'
import { dropFile, keepFile } from '../../platform/files'
import { parseLine, type StreamEvent } from '../streamEvents'

/** With "1" there, a page of the assistant's own opens it when it shows, the second one in a consultation. */
export const MP_PENDING_OPEN_DOCTOR_CAT_KEY = 'pendingOpenDoctorCat'
export const MP_PENDING_OPEN_CONSULTATION_KEY = 'pendingOpenDoctorCatConsultation'

/** A question as one page hands it to another that sends it. */
export interface StreamRequest {
  id: number
  url: string
  /** The body as JSON. */
  dataJson: string
  imageBase64?: string
  imageFileName?: string
}
interface Callbacks {
  onEvent(event: StreamEvent): void
  onError?(failure: { code: number; message: string }): void
}

export function processStreamLine(line: string, emit: Callbacks['onEvent']) {
  const event = parseLine(line)
  if (event) emit(event)
}

/** One at a time: another one ends it without a word. */
let running: { id: number; request: AbortController } | undefined

/** Hands over an answer event by event. Fulfilled at its end. */
export async function startMpDoctorCatStream(asked: StreamRequest, { onEvent, onError }: Callbacks) {
  running?.request.abort()
  const mine = (running = { id: asked.id, request: new AbortController() })
  const { url, dataJson, imageBase64, imageFileName } = asked
  const bytes = imageBase64 && Uint8Array.from(atob(imageBase64), sign => sign.charCodeAt(0))
  const filePath = bytes ? keepFile(new Blob([bytes], { type: 'image/png' })) : undefined
  try {
    const path = url.replace(globalData.host_http, '') as StreamPath
    const files = filePath ? [{ name: 'images', filePath, fileName: imageFileName }] : []
    const { signal } = mine.request
    for await (const line of apiLines(path, JSON.parse(dataJson) as BodyOf<StreamPath>, { signal, files }))
      processStreamLine(line, onEvent)
  } catch (error) {
    const { code = 0 } = error instanceof ApiError ? error : {}
    if (running === mine) onError?.({ code: Number(code), message: failureText(error) })
  } finally {
    if (filePath) dropFile(filePath)
    if (running === mine) running = undefined
  }
}

export function abortMpDoctorCatStream(id: number) {
  if (running?.id !== id) return
  running.request.abort()
  running = undefined
}
