import type { FastifyRequest } from 'fastify'
import type { EndpointOptions } from '../api/endpoint'
import { Refusal, type UploadedFile } from './context'

export const MAX_FILE_BYTES = 10 * 1024 * 1024
const MOST_FILES = 9

/**
 * The fields of a request and its files, from a query, a JSON body or a form.
 * `admit` learns whom the fields name as their sender, before any file is read.
 */
export async function read(request: FastifyRequest, endpoint: EndpointOptions, admit: (userid: unknown) => void) {
  const files: UploadedFile[] = []
  const missing = () => new Refusal('请选择要上传的文件')
  if (!request.isMultipart()) {
    const fields = (request.method === 'GET' ? request.query : request.body) ?? {}
    admit((fields as { userid?: unknown }).userid)
    if (endpoint.file) throw missing()
    return { fields, files }
  }
  const name = endpoint.file ?? endpoint.files
  let fields: Record<string, unknown> = {}
  try {
    for await (const part of request.parts({ limits: { files: endpoint.file ? 1 : MOST_FILES } })) {
      if (part.type === 'field')
        fields = {
          ...fields,
          ...(part.fieldname === 'data' ? parse(String(part.value)) : { [part.fieldname]: part.value }),
        }
      // Several may come under "images[0]", "images[1]" and so on.
      else {
        if (!files.length) admit(fields.userid)
        if (part.fieldname.replace(/\[\d\]$/, '') !== name) throw missing()
        files.push({ name: part.filename, type: part.mimetype, bytes: await part.toBuffer() })
      }
    }
  } catch (error) {
    if (error instanceof Refusal || (error as { statusCode?: number }).statusCode) throw error
    throw new Refusal('上传的内容不完整')
  }
  admit(fields.userid)
  if (endpoint.file && !files.length) throw missing()
  return { fields, files }
}

function parse(text: string): object {
  try {
    const value: unknown = JSON.parse(text)
    if (value && typeof value === 'object') return value
  } catch {
    // Said below.
  }
  throw new Refusal('data：不是有效的 JSON')
}
