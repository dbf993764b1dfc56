import type { Persona } from '../../api/settings'

/** Tells a model how somebody wants zor to talk. */
export const mannerFor = ({ name, tone, emotion, length, proactivity }: Persona) =>
  `称呼主人为“${name}”。语言风格：${tone}；情感倾向：${emotion}；回复长度：${length}；互动方式：${proactivity}。`

/** When to see a vet is never left out. */
const URGENT = /去医院|医生/

/** Says what the rules found in the manner that somebody chose. */
export function inManner(said: string, { name, tone, emotion, length, proactivity }: Persona) {
  const [first = '', ...rest] = said.split('\n\n')
  const kept = length === '简短' ? rest.filter(part => URGENT.test(part)) : rest
  const warm = emotion === '温柔体贴' && kept.length ? ['别着急，慢慢来，你已经很用心了。'] : []
  const caring = proactivity === '会主动关心' ? ['它今天精神怎么样？有什么变化随时告诉我。'] : []
  const text = [`${name}，${first}`, ...kept, ...warm, ...caring].join('\n\n')
  return /严谨|直接/.test(tone) ? text.replace(/喵[～~]?/g, '') : text
}
