/** Movements that any element can play: `playAnimation(element, createPulseAnimation())`. */
interface Look {
  opacity?: number
  scale?: number
  /** Degrees. */
  rotate?: number
  /** Pixels. */
  translateX?: number
  translateY?: number
}
export interface AnimationStep {
  look: Look
  /** Milliseconds, as everywhere here. */
  duration: number
  timing: string
}

const NORMAL = 500
const SLOW = 1000
const WINDOW = 300

export function createAnimation(duration = NORMAL, timing = 'ease-in-out') {
  const steps: AnimationStep[] = []
  const builder = {
    step(look: Look, lasts = duration) {
      steps.push({ look, duration: lasts, timing })
      return builder
    },
    export: () => steps,
  }
  return builder
}

/** One step after the other. The element stays as the last one leaves it. */
export async function playAnimation(element: Element, steps: readonly AnimationStep[]) {
  let all: Look = {}
  for (const { look, duration, timing } of steps) {
    all = { ...all, ...look }
    const { opacity = 1, scale = 1, rotate = 0, translateX = 0, translateY = 0 } = all
    const style = { opacity, scale, rotate: `${rotate}deg`, translate: `${translateX}px ${translateY}px` }
    await element.animate(style, { duration, easing: timing, fill: 'forwards' }).finished
  }
}

const one = (look: Look, duration: number, timing?: string) => createAnimation(duration, timing).step(look).export()
/** In equal parts of the time. */
const inParts = (looks: readonly Look[], duration: number, timing?: string) =>
  looks.reduce((steps, look) => steps.step(look), createAnimation(duration / looks.length, timing)).export()

export const createChatWindowSlideInAnimation = (offset: number, duration = WINDOW) =>
  createAnimation(duration).step({ translateY: offset }, 0).step({ translateY: 0 }).export()
export const createChatWindowSlideOutAnimation = (offset: number, duration = WINDOW) =>
  one({ translateY: offset }, duration)
export const createButtonMoveToTargetAnimation = (translateX: number, translateY: number, duration = SLOW) =>
  one({ translateX, translateY }, duration)
export const createButtonMoveToOriginalAnimation = (duration = SLOW) => one({ translateX: 0, translateY: 0 }, duration)

export const createBounceAnimation = (duration = NORMAL, timing = 'ease-out') =>
  inParts([{ scale: 1.1 }, { scale: 1 }], duration, timing)
export const createPulseAnimation = (duration = NORMAL, scale = 1.05) => inParts([{ scale }, { scale: 1 }], duration)
export const createShakeAnimation = (duration = NORMAL, angle = 5) =>
  inParts([{ rotate: angle }, { rotate: -angle }, { rotate: angle }, { rotate: 0 }], duration)
export const createLoadingAnimation = (duration = SLOW, timing = 'linear') => one({ rotate: 360 }, duration, timing)
export const createRotateAnimation = (rotate = 360, duration = NORMAL) => one({ rotate }, duration)
export const createScaleAnimation = (scale = 1, duration = NORMAL) => one({ scale }, duration)

export const createFadeOutAnimation = (duration = NORMAL) => one({ opacity: 0 }, duration)
export const createFadeInAnimation = (duration = NORMAL, delay = 0) =>
  delay
    ? createAnimation(duration).step({ opacity: 0 }, 0).step({ opacity: 0 }, delay).step({ opacity: 1 }).export()
    : one({ opacity: 1 }, duration)
export const createMessageAppearAnimation = (duration = NORMAL, delay = 50) => createFadeInAnimation(duration, delay)

type Direction = 'up' | 'down' | 'left' | 'right'
const along = (direction: Direction, distance: number): Look => {
  const way = direction === 'up' || direction === 'left' ? -distance : distance
  return direction === 'left' || direction === 'right' ? { translateX: way } : { translateY: way }
}
export const createSlideInAnimation = (direction: Direction = 'up', duration = NORMAL) =>
  one(along(direction, 0), duration)
export const createSlideOutAnimation = (direction: Direction = 'down', distance = 100, duration = NORMAL) =>
  one(along(direction, distance), duration)

export const createCombinedAnimation = (
  steps: readonly { type: keyof Look; params: { value: number }; duration?: number }[],
) =>
  steps
    .reduce((all, { type, params, duration }) => all.step({ [type]: params.value }, duration), createAnimation())
    .export()
export const createElasticAnimationSequence = (
  frames: readonly Omit<Look, 'rotate'>[],
  totalDuration = SLOW,
  timing = 'ease-out',
) => inParts(frames, totalDuration, timing)

/** Plays one after the other, each after its own delay. */
export class AnimationQueue {
  #waiting: { play: () => unknown; delay: number }[] = []
  #running = false

  add(play: () => unknown, delay = 0) {
    this.#waiting.push({ play, delay })
    if (!this.#running) void this.run()
  }

  async run() {
    this.#running = true
    for (let next; (next = this.#waiting.shift());) {
      const { play, delay } = next
      if (delay) await new Promise(resolve => setTimeout(resolve, delay))
      try {
        await play()
      } catch (error) {
        console.warn('[animation]', error)
      }
    }
    this.#running = false
  }

  /** What plays now ends by itself, and nothing follows. */
  clear() {
    this.#waiting = []
  }
}
