/** Many calls in a row become one, `wait` after the last and with its arguments. */
export function debounce<Args extends unknown[]>(job: (...args: Args) => unknown, wait: number) {
  let timer: ReturnType<typeof setTimeout> | undefined
  return (...args: Args) => {
    clearTimeout(timer)
    timer = setTimeout(() => void job(...args), wait)
  }
}

/** At most one run in each interval. A call inside it runs at its end, unless `trailing` is false. */
export function throttle<Args extends unknown[]>(
  job: (...args: Args) => unknown,
  wait = 1000,
  { leading = true, trailing = true } = {},
) {
  let last: number | undefined
  let timer: ReturnType<typeof setTimeout> | undefined
  return (...args: Args) => {
    const now = performance.now()
    if (last === undefined && !leading) last = now
    const remaining = last === undefined ? 0 : wait - (now - last)
    if (remaining <= 0) {
      clearTimeout(timer)
      timer = undefined
      last = now
      job(...args)
    } else if (trailing) {
      timer ??= setTimeout(() => {
        timer = undefined
        last = leading ? performance.now() : undefined
        job(...args)
      }, remaining)
    }
  }
}

let waiting: ReturnType<typeof setTimeout> | undefined

/** Calls a method a little later. Only one such call waits at a time, whosever it is. */
export function debounceMethod<Name extends string>(owner: Record<Name, () => unknown>, name: Name, wait: number) {
  clearTimeout(waiting)
  waiting = setTimeout(() => void owner[name](), wait)
}
