import type { Fault, Message } from '../../sim/faults'
import { type Lack, lacking } from '../../sim/lacking'

/** A message that a road needs. */
export interface Asked extends Message {
  name: string
}

/** One message, and what goes wrong with it. */
export interface Case {
  message: string
  kind: string
  fault?: Fault
  /** So many of its questions still go well. */
  after?: number
}

/** In the numbers of whoever refuses: the server, the device kit, the phone. */
function refusal(name: string) {
  if (name.startsWith('/')) return 1005
  return name.includes('.') ? -1 : -3
}

/** Nothing goes wrong where there is nothing to leave out. */
const without = (lacks: Lack) => (asked: Asked) => {
  const changes = asked.answer && JSON.stringify(lacking(asked.answer, lacks)) !== JSON.stringify(asked.answer)
  return changes ? { lacks } : undefined
}

/** The device kit waits for 5 seconds, the phone for a minute. */
const late = ({ name }: Asked) => ({ late: name.includes('.') ? 4000 : 20_000 })

/** What the adversary does to a message. */
const kinds: Record<string, (asked: Asked) => Fault | undefined> = {
  refused: ({ name }) => ({ refuse: refusal(name) }),
  late,
  'too late': late,
  // The phone itself ends a web request that takes too long, as each path of the server shows.
  lost: ({ name }) => (name === 'network/data' ? undefined : { lost: true }),
  twice: () => ({ twice: true }),
  'without data': without('data'),
  'without fields': without('fields'),
  'without lists': without('lists'),
}

/** The last question may fail alone. Web requests do so under the names of their paths. */
const turns = ({ name, times }: Asked) => (times > 1 && name !== 'network/data' ? [0, times - 1] : [0])

/** The road as it is, and each of its messages with all that can go wrong. */
export function* listCases(messages: Asked[]): Generator<Case> {
  yield { message: 'nothing', kind: 'wrong' }
  for (const asked of messages) {
    for (const [name, faultFor] of Object.entries(kinds)) {
      const fault = faultFor(asked)
      if (!fault) continue
      for (const after of turns(asked)) {
        yield { message: asked.name, kind: after ? `${name} the last time` : name, fault, after }
      }
    }
  }
}
