/** Rows in a page. Ask for one more: it tells whether there is another page. */
const PAGE = 20
export const LIMIT = PAGE + 1

/** The id before which a page begins. A first page is asked for without a token, or with -1. */
export const before = (token?: string) => (Number(token) > 0 ? Number(token) : Number.MAX_SAFE_INTEGER)

/** Newest first. The token is the id at which the page ended. */
export function pageOf<Row>(rows: Row[], idOf: (row: Row) => number) {
  const shown = rows.slice(0, PAGE)
  const more = rows.length > PAGE
  return { shown, has_next: more ? (1 as const) : (0 as const), last_token: more ? String(idOf(shown.at(-1)!)) : '' }
}
