/*
 * Merges the endpoint tables of the separate areas into one object keyed by address, and derives
 * the types for calling them from that object alone. Addresses are first sorted by how they
 * answer: streams, files, and the rest, which splits into writes and reads. When two tables share
 * an address, the one spread later wins, silently.
 */
import { account } from './account'
import { addresses } from './addresses'
import { activities } from './activities'
import { assistant } from './assistant'
import { community } from './community'
import { diary } from './diary'
import { draw } from './draw'
import type { Body, Endpoint, Envelope, Line, Reply } from './endpoint'
import { entries } from './entries'
import { expo } from './expo'
import { family } from './family'
import { gifts } from './gifts'
import { healthReports } from './healthReports'
import { help } from './help'
import { ledger } from './ledger'
import { lists } from './lists'
import { mail } from './mail'
import { messages } from './messages'
import { offers } from './offers'
import { pets } from './pets'
import { plans } from './plans'
import { reminders } from './reminders'
import { reports } from './reports'
import { sentences } from './sentences'
import { settings } from './settings'
import { stock } from './stock'
import { support } from './support'
import { tasks } from './tasks'
import { uploads } from './uploads'

/** Everything the app and a host say to each other, by address. */
export const contract = {
  ...account,
  ...lists,
  ...uploads,
  ...pets,
  ...family,
  ...mail,
  ...addresses,
  ...gifts,
  ...diary,
  ...entries,
  ...healthReports,
  ...stock,
  ...draw,
  ...ledger,
  ...reminders,
  ...reports,
  ...plans,
  ...settings,
  ...tasks,
  ...offers,
  ...assistant,
  ...sentences,
  ...help,
  ...community,
  ...expo,
  ...messages,
  ...activities,
  ...support,
}

/**
 * Taken from the value, so an address added to a table shows up in the types below by itself.
 * Annotating `contract` with a wider type such as a string record would lose the literal addresses
 * that they select by.
 */
export type Contract = typeof contract
type Address = keyof Contract
/** What answers line by line. */
export type StreamPath = { [P in Address]: Contract[P] extends { streams: true } ? P : never }[Address]
/** What answers a file. */
export type FilePath = { [P in Address]: Contract[P] extends { sends: string } ? P : never }[Address]
export type Path = Exclude<Address, StreamPath | FilePath>
/** What changes something. */
export type WritePath = { [P in Path]: Contract[P] extends { writes: true } ? P : never }[Path]
/** What only answers. */
export type ReadPath = Exclude<Path, WritePath>
export type BodyOf<P extends Address> = Body<Contract[P]>
export type LineOf<P extends StreamPath> = Line<Contract[P]>
/**
 * A bare string stays as it is, since it has no fields to join with an envelope. An object gets
 * both: `get_list_msg_config_ver` gives `{ version: string } & Envelope`.
 */
export type ReplyOf<P extends Path> = Reply<Contract[P]> extends string ? string : Reply<Contract[P]> & Envelope
export type { Endpoint, Envelope }
