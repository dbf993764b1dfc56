export const quoted = (texts: readonly string[]) => texts.map(text => `“${text}”`).join('、')

/** Asks to look over what may have been meant otherwise. */
export function askAbout(doubtful: readonly string[]) {
  // Once is enough, also where one piece holds another.
  const pieces = doubtful.filter(
    (piece, at) =>
      !doubtful.some((other, index) => index !== at && other.includes(piece) && (other !== piece || index < at)),
  )
  return pieces.length ? `这里我拿不准，看看对不对：${quoted(pieces)}。` : ''
}
