import type { Fault, Message } from '../../sim/faults'
import { type Lack, lacking } from '../../sim/lacking'

/** A message that a scenario needs. */
export interface Asked extends Message {
  name: string
}

/** One message, and the fault that it gets. */
export interface Case {
  message: string
  kind: string
  fault?: Fault
  /** So many requests still succeed before the fault. */
  after?: number
}

/** An error code of the server, the device kit or the phone. */
function refusal(name: string) {
  if (name.startsWith('/')) return 1005
  return name.includes('.') ? -1 : -3
}

/** No case where the answer has no such part. */
const without = (lacks: Lack) => (asked: Asked) => {
  const changes = asked.answer && JSON.stringify(lacking(asked.answer, lacks)) !== JSON.stringify(asked.answer)
  return changes ? { lacks } : undefined
}

/** Shorter than the timeouts: 5 seconds for the device kit, a minute for the phone. */
const late = ({ name }: Asked) => ({ late: name.includes('.') ? 4000 : 20_000 })

/** All kinds of faults that a message gets. */
const kinds: Record<string, (asked: Asked) => Fault | undefined> = {
  refused: ({ name }) => ({ refuse: refusal(name) }),
  late,
  'too late': late,
  // The phone has its own timeout for web requests. The paths of the server have cases for that.
  lost: ({ name }) => (name === 'network/data' ? undefined : { lost: true }),
  twice: () => ({ twice: true }),
  'without data': without('data'),
  'without fields': without('fields'),
  'without lists': without('lists'),
}

/** A repeated request also gets a case in which only the last one fails. Web requests have that for each path. */
const turns = ({ name, times }: Asked) => (times > 1 && name !== 'network/data' ? [0, times - 1] : [0])

/** The scenario without a fault, and then each of its messages with each fault. */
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
