import type { ExpressTrace, ExpressTraceNode } from '../../../api/gifts'
import { formatDate } from '../../core/values/dates'

const keys = ['accept', 'transport', 'delivering', 'sign']

export interface Step extends ExpressTraceNode {
  timeText: string
  picture: string
}

/** Some couriers send their list as a text. */
function nodesOf({ trace_details }: ExpressTrace) {
  let nodes: unknown = trace_details
  try {
    if (typeof nodes === 'string') nodes = JSON.parse(nodes)
  } catch {
    // Then nothing is known.
  }
  return Array.isArray(nodes) ? (nodes as ExpressTraceNode[]) : []
}

/** Milliseconds, from what may be seconds. */
function momentOf(time: ExpressTraceNode['time']) {
  const number = Number(time) || 0
  return number < 1e12 ? number * 1000 : number
}

/** A parcel's way, the newest step first. */
export const timelineOf = (trace: ExpressTrace): Step[] =>
  nodesOf(trace)
    .map(node => ({ node, at: momentOf(node.time) }))
    .sort((one, other) => other.at - one.at)
    .map(({ node, at }) => {
      const status = String(node.logisticsStatus ?? node.status ?? trace.status).toLowerCase()
      return {
        ...node,
        timeText: formatDate(at, 'YYYY-MM-DD HH:mm'),
        picture: `/static/images/delivery/${keys.includes(status) ? status : 'accept'}.png`,
      }
    })
