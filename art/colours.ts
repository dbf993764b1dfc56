/*
 * The palette from which the drawings take their tones, each a pair of a base colour and its
 * shade.
 */
import type { Tone } from './pen'

/**
 * Returns the table unchanged; the generic keeps its exact keys, so a misspelt `C.name` fails to
 * compile, and `satisfies` checks the pairs without widening them.
 */
const tones = <T extends Record<string, readonly [string, string]>>(t: T) => t satisfies Record<string, Tone>

// [base, shade]
export const C = tones({
  fur: ['#fffaf2', '#e9ddee'],
  lilac: ['#c3a6df', '#a688c8'],
  deep: ['#9a72c2', '#7f58a8'],
  claw: ['#e4d3f5', '#c9b2e4'],
  skin: ['#ffdac4', '#f3b89e'],
  white: ['#ffffff', '#e3dcef'],
  steel: ['#dbdfee', '#b5bad2'],
  glass: ['#eaf6ff', '#cfe6fa'],
  sand: ['#f4e2be', '#dcc293'],
  brown: ['#bd8160', '#9c6446'],
  coral: ['#ff8f86', '#e66f6c'],
  orange: ['#ffb762', '#ef9640'],
  yellow: ['#ffdc70', '#f1bd45'],
  green: ['#a5d86e', '#80b84a'],
  mint: ['#94dfcb', '#67c2ac'],
  blue: ['#92cbff', '#66abec'],
  pink: ['#ffb6c8', '#f092ab'],
})
