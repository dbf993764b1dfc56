/*
 * Holds a year and month for two wheels: `preset` reads them from a loose value, `rowsAt` finds
 * their rows, and `turn` writes chosen rows back into the same state.
 */
import { monthColumn, upTo, within, yearColumn } from './wheels'

export interface State {
  years: number[]
  year: number
  month: number
}

/** The years go from three before the given one up to the present. */
export function preset(value: unknown): State {
  const given = (value ?? {}) as Record<string, unknown>
  const now = new Date()
  const year = parseInt(String(given.year), 10) || now.getFullYear()
  // Zero or something unreadable becomes the present month; 13 is later held to 12.
  const month = parseInt(String(given.month), 10) || now.getMonth() + 1
  // The list reaches the given year even when that lies ahead, so `rowsAt` finds it.
  return { years: upTo(Math.max(year, now.getFullYear()), year - 3), year, month: within(month, 1, 12) }
}

export const columns = ({ years }: State) => [yearColumn(years), monthColumn]

export const rowsAt = ({ years, year, month }: State) => [years.indexOf(year), month - 1]

export function turn(state: State, [year, month]: number[]) {
  state.year = state.years[year!]!
  state.month = month! + 1
}

export const result = ({ year, month }: State) => ({ year, month })
