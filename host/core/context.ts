import type { AnyEndpoint, Checked, Endpoints, Line, Reply } from '../../api/endpoint'
import type { Witnesses } from '../account/links'
import type { Secrets } from '../account/secrets'
import type { Database } from './database'
import type { Model } from '../mind/model'
import type { Speech } from '../mind/speech'
import type { Uploads } from '../uploads/store'

/** Thrown by a handler to say no. The text is shown to the user as it stands. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly code = 400,
    /** More fields for the answer, such as the ids that were refused. */
    readonly fields: Record<string, unknown> = {},
  ) {
    super(message)
  }
}

export interface Session {
  /** Whose data the call sees: the account, or in a family session the account that shares its pets. */
  userId: number
  /** Who signed in. In a family session that is the member, not the owner. */
  accountId: number
  /** Set in a family session. */
  familyId?: number
  token: string
}

export interface UploadedFile {
  /** As the caller calls it. */
  name: string
  type: string
  /** Where it lies until the call has been answered. */
  path: string
}

/** All that a handler knows beside the body. */
export interface Context {
  db: Database
  /** Milliseconds since 1970, from the host's clock. */
  now: number
  /** Today and any other day where the phone is, or where the host is when nobody says. */
  time: HostTime
  /** The same for what doesn't depend on where somebody says that they are: what can be earned, or asked in a day. */
  ownTime: HostTime
  /** Who asks. Endpoints that are open to anyone have to look at `session` instead. */
  user: Session
  session?: Session
  /** The network address of whoever asks. */
  from: string
  /** What the host is called by whoever asks, without a slash at the end. */
  origin: string
  /** Loadable address of a picture kept by the host, and back again for what a caller sends: any other is refused. */
  address(path: string): string
  path(address: string): string
  /** Gives away places for files that come by themselves. */
  uploads: Uploads
  /** Keeps a copy of a picture in a folder such as "photos"; answers its path there. */
  keep(folder: string, file: string | URL): Promise<string>
  /** What is in such a picture. */
  read(address: string): Promise<Buffer>
  /** What came with the fields. An endpoint that takes one file always has one. */
  files: UploadedFile[]
  /** Aborted when nobody waits for the answer any more. */
  gone: AbortSignal
  /** Prints a line in the terminal, where the person who runs the host reads it. */
  say(line: string): void
  settings: HostSettings
  /** Missing where no language model is set. */
  model?: Model
  /** Missing where nothing can hear. */
  speech?: Speech
  secrets: Secrets
  witnesses: Witnesses
}

/** Days are cut in one time zone, whatever the machine is set to. */
export interface HostTime {
  /** "YYYYMMDD" of a time in milliseconds. */
  day(ms: number): string
  /** Milliseconds at which a day "YYYYMMDD" begins. */
  start(day: string): number
  /** When clocks show so many hours after a day's midnight, also on the days on which they are changed. */
  at(day: string, hours: number): number
  /** What clocks show then: "07:50". */
  clock(ms: number): string
}

/** What a test, or the person who runs the host, can turn. */
export interface HostSettings {
  /** The version the app must have, and whether it must. */
  appVersion: number
  mustUpdate: boolean
  /** Milliseconds between two words of an answer that no model writes. */
  writingPace: number
  /** Replaces the credential at every session refresh. */
  rotateCredential: boolean
}

/** Answers a body that fits its endpoint. A streamed answer is written line by line, as they come. */
export type Handler<E extends AnyEndpoint> = (
  body: Checked<E>,
  context: Context,
) => E extends { streams: true }
  ? AsyncIterable<Line<E>>
  : E extends { sends: string }
    ? Promise<Buffer>
    : Reply<E> | Promise<Reply<E>>

export type Handlers<Contract extends Endpoints> = { [Path in keyof Contract]: Handler<Contract[Path]> }
