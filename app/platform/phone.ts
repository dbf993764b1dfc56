/**
 * What only the phone's shell can do. `shell.ts` fills this in before the app begins; in a browser all of it is
 * missing and stays so: whoever finds nothing here does without and never asks again.
 */
export interface Phone {
  system?: 'ios' | 'android'
  push?: {
    /** The name under which the push service knows this installation. */
    clientId(): Promise<string>
    /** Nothing arrives any more until a client id is asked for again. */
    unregister(): Promise<void>
    /** Whether the system lets the app notify, as it was when the app last came to the front. A watcher hears of it. */
    allowed(): boolean
    /** Nobody was asked yet. */
    undecided(): boolean
    /** True when the user lets the app notify. */
    askPermission(): Promise<boolean>
    /** Messages from the service, and taps on notices. What was tapped to open the app arrives first. */
    listen(hear: (kind: 'receive' | 'click', message: unknown) => void): void
    /** A notice of the phone itself. A tap on it is heard as "click", with `message`. */
    notify(notice: { title: string; content: string; message?: unknown }): void
    setBadge(count: number): void
    clearNotices(): void
  }
  links?: {
    /** The address that opened the app, if one did. */
    launch(): Promise<string | undefined>
    /** Those that come while it runs. */
    listen(hear: (url: string) => void): void
  }
  /** The page of the system's settings where the app's notifications are switched on. */
  openSettings?(): Promise<void>
  /** The system's own question for a review in the store. */
  askForReview?(): Promise<void>
  closeLaunchScreen?(): void
  /** Hands a document to whatever shows, prints or keeps it. */
  openDocument?(document: Blob, name: string): Promise<void>
  /** Leaves the app. */
  exit?(): void
  appleSignIn?(): Promise<{ identityToken: string }>

  // No ready plugin fits these; they are here when the shell holds one of that name.
  carrier?: CarrierSignIn
  installTrace?: InstallTrace
  wechat?: WeChat
}

/** The carrier confirms the phone's own number, in a view of its own. It fails with a `code`. */
export interface CarrierSignIn {
  preLogin(): Promise<void>
  signIn(options: { style: object }): Promise<{ authResult: unknown }>
  close(): Promise<void>
}

/** What led to the install, and what opened the app: channel codes and shared feeds. */
export interface InstallTrace {
  startInit(): Promise<void>
  getInstallTrace(): Promise<unknown>
  registerWakeupTrace(options: object, hear: (data: unknown) => void): Promise<string>
}

export interface WeChat {
  /** The card's picture is a JPEG of at most 20 KB, in base64. */
  share(page: { to: 'chat' | 'moments'; title: string; summary: string; url: string; image: string }): Promise<void>
  /** "opened": a page in WeChat has opened the app, and says for what. */
  addListener?(event: 'opened', hear: (data: unknown) => void): unknown
  /** Only in a mini-program. */
  signIn?(): Promise<{ code: string }>
}

export const phone: Phone = {}

/** A shell puts its side of the bridge there before the app is loaded. */
export const inShell = typeof window !== 'undefined' && 'Capacitor' in window

/** Before anything asks for the phone. Nothing to wait for in a browser. */
export function startPhone() {
  if (inShell) return import('./shell').then(shell => shell.startShell())
}
