import type { Part } from '../parts'

/** What things are counted by. */
export const PIECE = '[包袋罐盒瓶个支根条箱件桶只次天晚针块片斤趟顿]'
export const ONE = new RegExp(`(?:[每一]${PIECE}|单价|各)\\s*$`)
export const ONE_AFTER = new RegExp(`^\\s*(?:元|块钱?)?\\s*[一每/](${PIECE})(?!\\s*\\d)`)

/** By what a price is told: "每包25.5" and "12一罐" are those of one. */
export const pieceOf = (text: string, { at, end }: Pick<Part, 'at' | 'end'>) =>
  ONE.exec(text.slice(0, at))?.[0].trim().at(-1) ?? ONE_AFTER.exec(text.slice(end))?.[1]
