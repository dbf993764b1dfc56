import type { Context } from '../core/context'
import type { PetRow } from '../pets'

type Host = Pick<Context, 'db' | 'time'>

/** What a pet weighed last before a day. */
export function weightBefore({ db, time }: Host, petid: number, day: string) {
  const weighed = db.get<{ content: string }>(
    "SELECT content FROM record WHERE petid = ? AND kind = 'weight' AND at < ? ORDER BY at DESC LIMIT 1",
    petid,
    time.start(day) / 1000,
  )
  return weighed && Number(weighed.content)
}

/** The same; as the profile has it where the pet was never weighed. Before its first time on the scales nobody knows. */
export function weightBy(host: Host, { petid, weight }: PetRow, day: string) {
  const isWeighed = host.db.get("SELECT 1 FROM record WHERE petid = ? AND kind = 'weight' LIMIT 1", petid)
  return isWeighed ? weightBefore(host, petid, day) : weight || undefined
}
