/** What a line of an answer says. */
export type StreamEvent =
  | { type: 'THINK' | 'RESP' | 'CLEAR' | 'RECORD_ID'; data: string }
  | { type: 'PICURL_LIST'; data: string[] }
  | { type: 'COMPLETE'; data: { askcount?: number } }
  | { type: 'CONV_DATA'; data: { conv_id?: string | number | null; conv_name?: string } }
  | { type: 'DONE'; data?: undefined }

/** Nothing for a line without a known mark, or with a list that can't be read. */
export function parseLine(line: string) {
  const [, type, data] = /^(?:data:\s*)?\[([A-Z_]+)\](.*?)\r?$/s.exec(line) ?? []
  switch (type) {
    case 'THINK':
    case 'RESP':
    case 'CLEAR':
    case 'RECORD_ID':
      return { type, data } as StreamEvent
    case 'PICURL_LIST':
    case 'COMPLETE':
    case 'CONV_DATA': {
      const value = parse(data!)
      if (value || type !== 'PICURL_LIST') return { type, data: value ?? {} } as StreamEvent
      return
    }
    case 'DONE':
      return { type } as StreamEvent
  }
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}

/** Puts the pieces of an answer's text together. A line break travels as an escape, which may be cut in two. */
export function textPieces() {
  let rest = ''
  return (piece: string) => {
    const text = rest + piece
    // A backslash at the end may be the first half of an escape, and \r\n may still become one line break.
    rest = /\\(?:r\\?)?$/.exec(text)?.[0] ?? ''
    return text.slice(0, text.length - rest.length).replace(/\\r\\n|\\n|\\r/g, '\n')
  }
}
