import type { Persona } from '../../api/settings'
import type { Urgency } from './sentence/words/signs'

/** An answer in its parts. How urgent it is decides their order, and what of them can be left out. */
export interface Told {
  urgency: Urgency
  /** The answer itself, in Markdown. */
  says: string
  /** What must not be done. */
  never?: string
  /** What the pets' own diaries add. */
  notes?: string[]
  /** What to do at home, step by step. */
  home?: string[]
  /** Signs with which it is time for a vet. */
  vet?: string[]
}

/** Tells a model how somebody wants zor to talk. */
export const mannerFor = ({ name, tone, emotion, length, proactivity }: Persona) =>
  `称呼主人为“${name}”。语言风格：${tone}；情感倾向：${emotion}；回复长度：${length}；互动方式：${proactivity}。`

const under = (title: string, lines: string[]) => (lines.length ? `**${title}**\n\n${lines.join('\n')}` : '')

/** Words for somebody who worries; where there is something to watch for, nobody is told to take their time. */
const comfort = (watched: boolean) => (watched ? '你已经很用心了。' : '别着急，慢慢来，你已经很用心了。')

/** Says what the rules found in the manner that somebody chose. */
export function inManner({ urgency, says, never = '', notes = [], home = [], vet = [] }: Told, persona?: Persona) {
  const urgent = urgency !== 'calm'
  const steps = home.map((step, index) => `${index + 1}. ${step}`)
  const signs = under(
    urgent ? '这些情况一刻也别等' : '出现这些就去医院',
    vet.map(sign => `- ${sign}`),
  )
  const advises = !urgent && home.length + vet.length > 0
  const parts = urgent
    ? [says, never, under('先这样做', steps), signs, ...notes]
    : [
        says,
        never,
        ...notes,
        persona?.length !== '简短' && under('可以这样做', steps),
        signs,
        advises && persona?.emotion === '温柔体贴' && comfort(vet.length > 0),
        advises && persona?.proactivity === '会主动关心' && '它今天精神怎么样？有什么变化随时告诉我。',
      ]
  const text = (persona?.name ? `${persona.name}，` : '') + parts.filter(Boolean).join('\n\n')
  return /严谨|直接/.test(persona?.tone ?? '') ? text.replace(/喵[～~]?/g, '') : text
}
