export const quoted = (texts: readonly string[]) => texts.map(text => `“${text}”`).join('、')

/** Asks to look over what may have been meant otherwise. */
export const askAbout = (doubtful: readonly string[]) =>
  doubtful.length ? `这里我拿不准，看看对不对：${quoted(doubtful)}。` : ''
