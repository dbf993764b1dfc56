/** Something that goes wrong on purpose, so that a test can see what the app makes of it. */
export interface Fault {
  path: string
  /** Calls let through first. */
  skip?: number
  /** Calls hit before it is over; for good when missing. */
  times?: number
  /** Wait before anything else happens, in milliseconds. */
  delay?: number
  /** Wait for this, too, where a test needs an order and not a time. */
  until?: Promise<unknown>
  /** Answer this in place of the real thing. An object is sent as JSON, a text as HTML. */
  answer?: { status?: number; body: object | string }
  /** Do the real thing, then close the connection without an answer. */
  loseAnswer?: boolean
  /** Wait before each line of a streamed answer, in milliseconds. */
  pace?: number
  /** Break a streamed answer off after so many lines. */
  cut?: number
}

export class Faults {
  #faults: Fault[] = []

  add(...faults: Fault[]) {
    this.#faults.push(...faults.map(fault => ({ ...fault })))
  }

  /** Holds the next answer back. Answers how to let it go. */
  hold(path: string) {
    let letGo!: () => void
    this.add({ path, times: 1, until: new Promise<void>(resolve => (letGo = resolve)) })
    return letGo
  }

  clear() {
    this.#faults = []
  }

  /** The fault that this call meets, if any. Each fault counts its calls for itself. */
  meet(path: string): Fault | undefined {
    let met: Fault | undefined
    for (const fault of this.#faults) {
      if (fault.path !== path || fault.times === 0) continue
      if (fault.skip) fault.skip--
      else if (!met) {
        if (fault.times) fault.times--
        met = fault
      }
    }
    return met
  }
}
