import { account } from './account'
import { diary } from './diary'
import type { Body, Endpoint, Envelope, Reply } from './endpoint'
import { entries } from './entries'
import { ledger } from './ledger'
import { lists } from './lists'
import { mail } from './mail'
import { pets } from './pets'
import { stock } from './stock'
import { uploads } from './uploads'

/** Everything the app and a host say to each other, by address. */
export const contract = {
  ...account,
  ...lists,
  ...uploads,
  ...pets,
  ...mail,
  ...diary,
  ...entries,
  ...stock,
  ...ledger,
}

export type Contract = typeof contract
export type Path = keyof Contract
export type BodyOf<P extends Path> = Body<Contract[P]>
export type ReplyOf<P extends Path> = Reply<Contract[P]> extends string ? string : Reply<Contract[P]> & Envelope
export type { Endpoint, Envelope }
