/**
 * Turns named amounts into chart shares: those of zero or less drop out, the rest are coloured by
 * rank, not by name.
 */
export interface Share {
  name: string
  /** Fen. */
  amount: number
  colour: string
}

const kinds = ['eat', 'cleaningdisinf', 'treatment', 'playplay', 'health', 'cleaningcare', 'weight']
/**
 * Eleven in all: the twelfth share gets the first again.
 */
const colours = ['#8a5cb0', '#ae73e0', '#b39ddb', '#ce93d8', ...kinds.map(kind => `var(--k-${kind})`)]

/** What a sum is made of, the largest share first. */
export const rankShares = (amounts: readonly Omit<Share, 'colour'>[]): Share[] =>
  amounts
    .filter(({ amount }) => amount > 0)
    .sort((one, other) => other.amount - one.amount)
    .map((share, rank) => ({ ...share, colour: colours[rank % colours.length]! }))
