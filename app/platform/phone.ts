/**
 * What only the phone's shell can do. It fills this in when it starts; in a browser all of it is missing and stays so:
 * whoever finds nothing here does without and never asks again.
 */
export interface Phone {
  push?: {
    clientId(): Promise<string>
    /** True when the user lets the app notify. */
    askPermission(): Promise<boolean>
    listen(hear: (kind: 'receive' | 'click', message: unknown) => void): void
    notify(notice: { title: string; content: string }): void
    setBadge(count: number): void
  }
  /** The page of the system's settings where the app's notifications are switched on. */
  openSettings?(): Promise<void>
  share?(page: { to: 'chat' | 'moments'; title: string; summary: string; url: string; image: string }): Promise<void>
  carrierSignIn?(): Promise<{ access_token: string; openid: string }>
}

export const phone: Phone = {}

export const clearBadge = () => phone.push?.setBadge(0)
