import type { InjectionKey } from 'vue'

/** The page's player. */
export const playVideos: InjectionKey<(urls: readonly string[], index: number) => void> = Symbol('playVideos')
