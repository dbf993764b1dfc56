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
  /** Nothing when the person changed their mind. */
  appleSignIn?(): Promise<{ identityToken: string } | undefined>

  // No ready plugin fits these; they are here when the shell holds one of that name.
  carrier?: CarrierSignIn
  installTrace?: InstallTrace
  wechat?: WeChat
}

/** The carrier confirms the phone's own number, in a view of its own that stays until it is closed. */
export interface CarrierSignIn {
  /** Fails where the carrier can't name the number. */
  preLogin(): Promise<void>
  /**
   * `authResult` holds `access_token` and `openid`. It fails with a `code`: 30002 for the second button, 30003 when the
   * person closes the view.
   */
  signIn(options: { style: CarrierView }): Promise<{ authResult: unknown }>
  close(): Promise<void>
}

/** How the carrier's view looks. Lengths are points, pictures lie in the app's own folder. */
export interface CarrierView {
  fullScreen: boolean
  background: string
  icon: { image: string; width: number; height: number }
  number: { color: string; size: number }
  slogan: { color: string; size: number }
  button: CarrierButton & { disabled: string }
  otherButton: CarrierButton
  agreement: {
    ticked: boolean
    boxSize: number
    boxImages: { unticked: string; ticked: string }
    color: string
    size: number
    /** The line begins with this, then come the links and the end. */
    before: string
    links: { text: string; url: string }[]
    after: string
  }
}

interface CarrierButton {
  text: string
  textColor: string
  color: string
  pressed: string
  radius: number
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
  /** Only a mini-program has these two: codes by which the host learns who somebody is, and their phone number. */
  signIn?(): Promise<{ code?: string }>
  phoneNumber?(): Promise<{ code?: string; errMsg?: string }>
}

export const phone: Phone = {}

/** A shell puts its side of the bridge there before the app is loaded. */
export const inShell = typeof window !== 'undefined' && 'Capacitor' in window

/** Before anything asks for the phone. Nothing to wait for in a browser. */
export function startPhone() {
  if (inShell) return import('./shell').then(shell => shell.startShell())
}
