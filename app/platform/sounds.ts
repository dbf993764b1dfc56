export interface Sound {
  /** From its start, also while it still sounds. Without sound nothing else fails. */
  play(): void
  release(): void
}

/** A short sound, made ready when it is first wanted. */
export function shortSound(path: string): Sound {
  let context: AudioContext | undefined
  let sample: AudioBuffer | undefined
  let playing: AudioBufferSourceNode | undefined

  async function load() {
    context = new AudioContext()
    const answer = await fetch(path)
    sample = await context.decodeAudioData(await answer.arrayBuffer())
  }
  function failed(error: unknown) {
    console.warn('[sound]', path, error)
    release()
  }
  function release() {
    void context?.close().catch(() => {})
    context = sample = playing = undefined
  }
  return {
    play() {
      try {
        if (!context) return void load().catch(failed)
        if (!sample) return
        // Made before the first touch, it waits for one.
        if (context.state === 'suspended') void context.resume()
        playing?.stop()
        playing = new AudioBufferSourceNode(context, { buffer: sample })
        playing.connect(context.destination)
        playing.start()
      } catch (error) {
        failed(error)
      }
    },
    release,
  }
}
