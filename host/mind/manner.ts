import type { Persona } from '../../api/settings'
import type { Told } from './answers'

/** Tells a model how somebody wants zor to talk. */
export const mannerFor = ({ name, tone, emotion, length, proactivity }: Persona) =>
  `称呼主人为“${name}”。语言风格：${tone}；情感倾向：${emotion}；回复长度：${length}；互动方式：${proactivity}。`

/** What can be done at home. What can't wait, and when to see a vet, is never left out. */
const STEPS = /^\*\*(?:可以这样做|在家先这样照顾)/

/** Says what the rules found in the manner that somebody chose. */
export function inManner({ text: said, urgency }: Told, { name, tone, emotion, length, proactivity }: Persona) {
  // A list or a table belongs to the words before it.
  const [first = '', ...rest] = said.split(/\n\n(?!- |\| |\d+\. )/)
  const kept = length === '简短' ? rest.filter(part => !STEPS.test(part)) : rest
  // Nobody is told to take their time where every minute counts.
  const calm = urgency === 'calm' && rest.some(part => part.startsWith('**')) && !/医院|医生/.test(first)
  const warm = calm && emotion === '温柔体贴' ? ['别着急，慢慢来，你已经很用心了。'] : []
  const caring = calm && proactivity === '会主动关心' ? ['它今天精神怎么样？有什么变化随时告诉我。'] : []
  const text = [`${name}，${first}`, ...kept, ...warm, ...caring].join('\n\n')
  return /严谨|直接/.test(tone) ? text.replace(/喵[～~]?/g, '') : text
}
