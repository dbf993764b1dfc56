import type { community } from '../../api/community'
import type { Handlers } from '../core/context'
import { commentHandlers, commentTables } from './comments'
import { eventTables } from './events'
import { feedHandlers, feedTables } from './feeds'
import { markHandlers, markTables } from './marks'
import { peopleHandlers, peopleTables } from './people'

export const communityTables = [peopleTables, feedTables, markTables, commentTables, eventTables].join('\n')

export const communityHandlers: Handlers<typeof community> = {
  ...peopleHandlers,
  ...feedHandlers,
  ...markHandlers,
  ...commentHandlers,
}
