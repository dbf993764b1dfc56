/**
 * What was typed as a number, with ordinary digits and a point. Chinese keyboards write "４。５", and on the number keys of
 * many countries there is a comma and no point.
 */
export function plainNumber(typed: string) {
  const text = typed.normalize('NFKC').replaceAll('。', '.')
  // Copied from elsewhere, "1,250.00" has commas between its thousands.
  return text.replaceAll(',', /,\d{3}[.,]/.test(text) ? '' : '.')
}
