import { shallowRef } from 'vue'
import { ApiError } from '../requests/answers'

/**
 * Changes to a thing that others may change, too, while it is open here. Each save says for what it took the thing, so
 * that the host leaves alone what nobody touched here. Where somebody else changed the same to something else, it refuses
 * and says how the thing is now.
 */

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)
const names = <Fields extends object>(fields: Fields) => Object.keys(fields) as (keyof Fields)[]

/** How a thing is now that the host refused to change, because somebody else was faster. */
export const heldNow = <Thing>(error: unknown) =>
  error instanceof ApiError ? (error.answer?.held as Thing | undefined) : undefined

const isGone = (error: unknown) => error instanceof ApiError && error.answer?.code === 404

/** It may have arrived all the same. */
export const isUnanswered = (error: unknown) =>
  error instanceof ApiError && (error.kind === 'network' || error.kind === 'timeout')

/** `send` gets the fields as the user wants them, and what they were taken for. `heldIn` reads a thing from a refusal. */
export function editsOf<Thing extends object, Reply>(
  thing: Thing,
  send: (fields: Partial<Thing>, before: Thing) => Promise<Reply>,
  heldIn: (error: unknown) => Thing | undefined = heldNow,
) {
  /** What the host may hold by now: where an answer got lost, also what was sent then. */
  let known = [thing]

  return async function save(wanted: Partial<Thing>): Promise<Reply> {
    const [first] = known as [Thing]
    // Put back as it was, after it was sent otherwise.
    const tried = known.flatMap(names).filter(name => known.some(each => !isSame(each[name], first[name])))
    const fields = { ...Object.fromEntries(tried.map(name => [name, first[name]])), ...wanted } as Partial<Thing>
    const before = { ...first }
    for (const name of names(fields))
      for (const each of known) if (!isSame(each[name], fields[name])) before[name] = each[name]
    try {
      const reply = await send(fields, before)
      known = [{ ...first, ...fields }]
      return reply
    } catch (error) {
      const held = heldIn(error)
      if (!held) {
        // What was sent last, without an answer, never arrived: the host knows the thing as it was before.
        if (isGone(error) && known.length > 1) {
          known.pop()
          return save(fields)
        }
        if (isUnanswered(error)) known.push({ ...first, ...fields })
        throw error
      }
      const changed = names(fields).filter(name => known.some(each => !isSame(each[name], fields[name])))
      const isOurs = changed.every(name => [fields, ...known].some(each => isSame(each[name], held[name])))
      known = [held]
      if (isOurs)
        return save(
          Object.fromEntries(
            names(fields).map(name => [name, (changed.includes(name) ? fields : held)[name]]),
          ) as Partial<Thing>,
        )
      throw error
    }
  }
}

/**
 * Shows in a form how the thing is now, beside what the user changed since it was `shown`. Where `both` changed a text or
 * a list, theirs and the user's stay.
 */
export function showBeside<Form extends object>(form: Form, shown: Form, now: Form, both: (keyof Form)[] = []) {
  for (const name of names(now)) {
    const [mine, theirs] = [form[name], now[name]]
    if (isSame(mine, shown[name])) form[name] = theirs
    else if (!both.includes(name) || isSame(theirs, shown[name])) continue
    else if (Array.isArray(mine) && Array.isArray(theirs))
      form[name] = [...new Set([...(theirs as unknown[]), ...(mine as unknown[])])] as Form[typeof name]
    else if (!String(mine).includes(String(theirs)))
      form[name] = `${String(theirs)}；${String(mine)}` as Form[typeof name]
  }
}

/** What somebody changed in a form, if anything. The rest shows as it is by then when the form opens again. */
export function changedIn<Form extends object>(form: Form, shown: Form) {
  const changed = names(form).filter(name => !isSame(form[name], shown[name]))
  return changed.length ? (Object.fromEntries(changed.map(name => [name, form[name]])) as Partial<Form>) : undefined
}

const copy = <Value>(value: Value) => JSON.parse(JSON.stringify(value)) as Value

/**
 * The same for a form that has the fields of its thing. It starts as the thing is shown there; `send` gets the fields as
 * they are wanted, and for what they were taken.
 */
export function editsIn<Form extends object>(form: Form, send: (fields: Form, before: Form) => Promise<unknown>) {
  const changesOf = (thing: Form) =>
    editsOf<Form, unknown>(thing, (fields, before) => send({ ...before, ...fields }, before))
  const shown = shallowRef(copy(form))
  let change = changesOf(shown.value)

  /** Shows how the thing is now, beside what was changed here. */
  function take(now: Partial<Form>) {
    const next: Form = copy(shown.value)
    for (const name of names(next)) if (now[name] !== undefined) next[name] = copy(now[name]!)
    showBeside(form, shown.value, next)
    shown.value = next
    change = changesOf(next)
  }
  async function save() {
    const wanted = copy(form)
    try {
      await change(wanted)
      shown.value = wanted
    } catch (error) {
      // Somebody else was faster.
      const theirs = heldNow<Partial<Form>>(error)
      if (theirs) take(theirs)
      throw error
    }
  }
  return { changed: () => changedIn(form, shown.value), take, save }
}
