import { expect, test } from 'vitest'
import { AnimationQueue, createFadeInAnimation, createShakeAnimation } from './animationHelpers'

test('a shake goes both ways, and what fades in late is seen in the end', () => {
  const steps = createShakeAnimation().map(({ look, duration }) => [look.rotate, duration])
  expect(steps).toEqual([5, -5, 5, 0].map(angle => [angle, 125]))
  expect(createFadeInAnimation(500, 50).map(({ look, duration }) => [look.opacity, duration])).toEqual([
    [0, 0],
    [0, 50],
    [1, 500],
  ])
})

test('a queue plays in turn; one that fails stops nobody, and after a clearing it starts anew', async () => {
  const played: number[] = []
  const queue = new AnimationQueue()
  const pause = () => new Promise(resolve => setTimeout(resolve, 5))
  queue.add(async () => (await pause(), played.push(1)))
  queue.add(() => Promise.reject(new Error('gone')), 5)
  queue.add(() => played.push(2))
  await expect.poll(() => played).toEqual([1, 2])
  queue.add(async () => (await pause(), played.push(3)))
  queue.add(() => played.push(4))
  queue.clear()
  await expect.poll(() => played).toEqual([1, 2, 3])
  queue.add(() => played.push(5))
  await expect.poll(() => played).toEqual([1, 2, 3, 5])
})
