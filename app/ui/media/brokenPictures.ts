const BROKEN = 'data-broken'

/** A picture that can't be loaded leaves its place empty instead of showing a torn sheet, and comes with the network. */
export function hideBrokenPictures() {
  const mark = ({ type, target }: Event) =>
    target instanceof HTMLImageElement && target.toggleAttribute(BROKEN, type === 'error')
  // A picture's load gets no further than the document: the window never hears of it.
  document.addEventListener('error', mark, true)
  document.addEventListener('load', mark, true)
  addEventListener('online', () => {
    for (const picture of document.querySelectorAll<HTMLImageElement>(`img[${BROKEN}]`)) picture.src += ''
  })
}
