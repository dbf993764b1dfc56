/** What the user marks in a text by "#", each once, at most twenty. */
export const parseHashtagTags = (text: string) =>
  [...new Set(Array.from(text.matchAll(/#([^#\s]+)/gu), ([, tag]) => tag!))].slice(0, 20)
