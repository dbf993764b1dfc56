import { readFileSync, readdirSync } from 'node:fs'

/**
 * All that owners worry or wonder about. Each topic of the text files beside this one has a name and, where it can't wait, how
 * soon; its answer after ">"; and what else belongs to it, each line with its word before it. How people ask for it stands
 * under the same name in `ways`. Whoever knows cats can add to both without touching code.
 */
export interface Topic {
  name: string
  /** All that it is called. */
  names: string[]
  /** The file that it stands in. */
  kind: string
  urgency: Urgency
  says: string
  never?: string
  home: string[]
  vet: string[]
  /** What of the pet's own diary belongs to it. */
  diary?: string
  /** From when on it is more urgent: so many times, so many days, with a kitten, or together with another sign. */
  limits: { urgency: Urgency; unit: string; from: number }[]
  /** Why it is so then. */
  grave: string
}

/** How long something can wait: not a minute, not until tomorrow, or for a look at home first. */
export type Urgency = 'now' | 'today' | 'calm'
const soon: Record<string, Urgency> = { 现在: 'now', 今天: 'today' }

function topicIn(part: string, kind: string): Topic {
  const [head = '', answer = '', ...lines] = part.trim().split('\n')
  const [, name = '', when = ''] = /^(.*?)(?:（(现在|今天)）)?$/.exec(head)!
  const all = (word: string) => lines.flatMap(line => (line.startsWith(`${word}：`) ? line.slice(word.length + 1) : []))
  return {
    names: name.split(' '),
    name: name.split(' ')[0]!,
    kind,
    urgency: soon[when] ?? 'calm',
    says: answer.replace(/^> ?/, '').replaceAll('\\n', '\n'),
    never: all('别')[0],
    home: all('做'),
    vet: all('去医院'),
    diary: all('日记')[0],
    limits: ['现在', '今天'].flatMap(word =>
      all(word).map(text => ({ urgency: soon[word]!, unit: text.replace(/[\d.]+/, ''), from: parseFloat(text) || 1 })),
    ),
    grave: all('严重')[0] ?? '',
  }
}

/** The parts of all text files of a folder that have a heading, each with the name of its file. */
export const partsIn = (folder: URL) =>
  readdirSync(folder)
    .filter(file => file.endsWith('.txt'))
    .flatMap(file =>
      readFileSync(new URL(file, folder), 'utf8')
        .split(/^# /m)
        .slice(1)
        .map(part => ({ part, kind: file.replace('.txt', '') })),
    )

export const topics = partsIn(new URL('.', import.meta.url)).map(({ part, kind }) => topicIn(part, kind))
const named = new Map(topics.toReversed().flatMap(topic => topic.names.map(name => [name, topic])))
export const topicNamed = (name: string) => named.get(name)!

/** What people ask about because it hurts their pet. */
export const isHealth = ({ kind }: Topic) => kind === 'illness' || kind === 'emergencies'
