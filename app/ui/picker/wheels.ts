/** One wheel of the modes that are nothing but wheels. */
export interface Column {
  name: string
  rows: readonly string[]
}

/**
 * Both ends count: `upTo(12)` gives 1 to 12, `upTo(2025, 2022)` gives 2022 to 2025. A last number
 * below the first gives an empty list, not an error.
 */
export const upTo = (last: number, first = 1) => Array.from({ length: last - first + 1 }, (_, index) => first + index)
export const twoDigits = (number: number) => String(number).padStart(2, '0')
export const within = (number: number, min: number, max: number) => Math.min(Math.max(number, min), max)

export const yearColumn = (years: number[]): Column => ({ name: '年份', rows: years.map(year => `${year}年`) })
export const monthColumn: Column = { name: '月份', rows: upTo(12).map(month => `${month}月`) }
