/** The ampersand first: the others bring their own. */
const entities = [
  ['&', '&amp;'],
  ['<', '&lt;'],
  ['>', '&gt;'],
  ['"', '&quot;'],
  ["'", '&#x27;'],
  ['/', '&#x2F;'],
] as const

export const escapeAll = (text: string) =>
  entities.reduce((done, [sign, entity]) => done.replaceAll(sign, entity), text)

/** How a text travels. */
export const escapeHtml = (text?: string) => escapeAll(text ?? '').trim()

/** How it is read again: once, and shown as a text. */
export const unescapeHtml = (text?: string) =>
  entities.reduceRight((done, [sign, entity]) => done.replaceAll(entity, sign), text ?? '')
