/** So many numbers, each time in another order, and the same orders whenever it begins anew: what learns needs both. */
export function shuffles(count: number) {
  const order = Array.from({ length: count }, (_, index) => index)
  let random = 1
  return () => {
    for (let last = order.length - 1; last > 0; last--) {
      random = (random * 16807) % 2147483647
      const other = random % (last + 1)
      ;[order[last], order[other]] = [order[other]!, order[last]!]
    }
    return order
  }
}
