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
    const mine = (context = new AudioContext())
    const answer = await fetch(path)
    const loaded = await mine.decodeAudioData(await answer.arrayBuffer())
    if (mine !== context) return
    sample = loaded
    play()
  }
  function failed(error: unknown) {
    // Released while it loaded: nothing went wrong.
    if (context) console.warn('[sound]', path, error)
    release()
  }
  function release() {
    void context?.close().catch(() => {})
    context = sample = playing = undefined
  }
  function play() {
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
  }
  return { play, release }
}
