/** A length for a style. Numbers and "rpx" are design units; one that says nothing is the usual one. */
export function cssLength(length: number | string, usual: number) {
  const [, number, unit] = /^([\d.]+)(.*)$/.exec(String(length).trim()) ?? []
  if (!Number(number)) return `calc(${usual} * var(--u))`
  return unit && unit !== 'rpx' ? number + unit : `calc(${number} * var(--u))`
}
