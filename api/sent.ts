import { z } from 'zod'

/** How a caller names what it may have to send again, because an answer got lost. */
export const sent = {
  /** Made by the caller, one for each entry: under the same one it is brought up to date and never doubled. */
  entry_id: z.string().min(1).max(100).optional(),
  /** Rises with every sending of an entry, so that one held up on its way doesn't undo what was sent after it. */
  revision: z.int().nonnegative().optional(),
}
