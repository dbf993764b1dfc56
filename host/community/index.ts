/*
 * Joins the tables and handlers of the community's parts into one schema and one map from path to
 * handler.
 */
import type { activities } from '../../api/activities'
import type { community } from '../../api/community'
import type { messages } from '../../api/messages'
import type { Handlers } from '../core/context'
import { activityHandlers, activityTables } from './activities'
import { commentHandlers, commentTables } from './comments'
import { eventTables } from './events'
import { feedHandlers, feedTables } from './feeds'
import { markHandlers, markTables } from './marks'
import { messageHandlers } from './messages'
import { peopleHandlers, peopleTables } from './people'

/**
 * Tables come before those that refer to them, such as feed before its marks and comments.
 */
export const communityTables = [peopleTables, feedTables, markTables, commentTables, eventTables, activityTables].join(
  '\n',
)

/**
 * If two parts had the same path, the later spread would win.
 */
export const communityHandlers: Handlers<typeof community & typeof messages & typeof activities> = {
  ...peopleHandlers,
  ...feedHandlers,
  ...markHandlers,
  ...commentHandlers,
  ...messageHandlers,
  ...activityHandlers,
}
