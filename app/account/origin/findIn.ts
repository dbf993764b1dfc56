import { parseUrl } from '../../platform/pages'
import { parse } from '../../platform/requests'

/** Where services put what a link said. */
const inside = ['query', 'paramData', 'paramsData', 'param', 'appData', 'pr', 'data']

/**
 * Finds a value by one of its names in what another app or service hands over: a link or its query, an object, or an
 * object as text, one within the other. Empty when it isn't there.
 */
export function findIn(data: unknown, ...names: string[]): string {
  const value = typeof data === 'string' ? parse(data.trim()) : data
  if (typeof value === 'string') return find(parseUrl(value.includes('?') ? value : `?${value}`).query, names)
  if (typeof value !== 'object' || !value) return ''
  const fields = value as Record<string, unknown>
  return find(fields, names) || inside.reduce((found, name) => found || findIn(fields[name], ...names), '')
}

function find(fields: Record<string, unknown>, names: string[]) {
  for (const name of names) {
    const value = fields[name]
    const text = typeof value === 'string' || typeof value === 'number' ? String(value).trim() : ''
    if (text) return text
  }
  return ''
}
