import type { Fault } from '../../sim/faults'
import { type Lack, lacking } from '../../sim/lacking'

/** A message that a road needs, with the last answer that it got. */
export interface Asked {
  name: string
  answer?: unknown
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
export const kinds: Record<string, (asked: Asked) => Fault | undefined> = {
  refused: ({ name }) => ({ refuse: refusal(name) }),
  late,
  'too late': late,
  lost: () => ({ lost: true }),
  twice: () => ({ twice: true }),
  'without data': without('data'),
  'without fields': without('fields'),
  'without lists': without('lists'),
}
