import type { FastifyInstance } from 'fastify'
import type { Contract } from '../api'
import type { Handlers, HostTime } from './context'
import { groundHandlers } from './ground'
import { petHandlers, petTables } from './pets'
import { sessionTables } from './sessions'

/** Each feature's tables, handlers and plain pages. */
export const tables: string[] = [sessionTables, petTables]

export const handlers: Handlers<Contract> = { ...groundHandlers, ...petHandlers }

export type Register = (server: FastifyInstance, host: { uploads: string; time: HostTime; clock: () => number }) => void
export const routes: Register[] = []
