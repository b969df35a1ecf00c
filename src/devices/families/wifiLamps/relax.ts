/*
 * Starts, stops and adjusts the breathing exercise of a lamp. `set` passes the wish to
 * `state.tell`, and `send` builds the command from `state.shown.relax`; the kind's `speaker`
 * setting decides which command that is and whether there are courses.
 */
import { api } from '../../../platform/server/client'
import type { Breath, Relax } from '../../capabilities/relax'
import { familyConfig } from '../../kinds/registry'
import type { WifiLamp } from './lamp'

const OPERATION = { stop: 0, start: 2, volume: 4 }
const LOUDEST = 7

async function list() {
  const answer = await api.relaxCourses()
  return answer.ok ? answer.data.map(({ type }) => type) : undefined
}

export function relaxOf({ device: { deviceType }, last, state, tellNow }: WifiLamp): Relax {
  const { speaker } = familyConfig('wifiLamps', deviceType)

  // Choosing an exercise starts it, also exercise 0, unless the change says `on: false`. A mere `{
  // volume: 3 }` starts nothing and becomes operation 4.
  const starts = ({ on, exercise }: Partial<Breath>) => on || (on === undefined && exercise !== undefined)

  async function send(change: Partial<Breath>) {
    const { exercise, volume } = state.shown.relax
    const operationCode = change.on === false ? OPERATION.stop : starts(change) ? OPERATION.start : OPERATION.volume
    const params = { deviceType, operationCode, volume, ...(starts(change) && { mode: exercise }) }
    // Only the command for lamps with a speaker carries the volume.
    const outcome = speaker
      ? await tellNow('lightBlink2Operate', { params })
      : await tellNow('lightBlinkOperate', { light: { deviceType, operationCode, colorMode: exercise } })
    if (outcome === 'done') last.remember({ relaxVolume: volume, blinkId: exercise })
    return outcome
  }

  return {
    courses: speaker ? { loudest: LOUDEST, list } : undefined,
    get state() {
      return state.shown.relax
    },
    set: (change) =>
      state.tell({
        subject: 'relax',
        change,
        wish: { relax: starts(change) ? { ...change, on: true } : change },
        ends: starts(change) ? ['light', 'sleepAid'] : [],
        isUrgent: change.on === false,
        send,
      }),
  }
}
