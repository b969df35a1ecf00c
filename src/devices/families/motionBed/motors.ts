import { shallowRef } from 'vue'
import { type BedApi, type BedKey, type BedMode, followBed } from '../../../platform/kit/bedApi'
import type { Bed, BedPart, Position } from '../../capabilities/bed'
import { type Outcome, outcomeOf } from '../../capabilities/outcome'
import type { BluetoothConnection } from '../../links/overBluetooth'
import { Pace, pause } from './pace'

const DIRECTION = { down: 1, up: 2 } as const
const PLACE = { back: 0, legs: 1 } as const
const POSITION: Record<Position, number> = { read: 20, illness: 21, flat: 22, sitUp: 23, sleepAid: 24, stretch: 25 }

const MOVES = ['position', 'back', 'legs']

const TIMEOUT = 2000
/** While it moves it tells twice a second. Whoever hears nothing any more for so many milliseconds asks. */
const SILENCE = 1500
/** Milliseconds between two tries to stop it, and until it has reached its end from wherever it was. */
const AGAIN = 300
const PATIENCE = 30_000

/** Nobody can end to listen to the kit's one object: once is enough for as long as the page lives. */
let listensTo: BedApi | undefined
let hear: (mode: BedMode) => void

/** Moves a bed over Bluetooth. Movements go in the order of the taps; a stop waits for none, and ends all that wait. */
export function motorsOf(link: BluetoothConnection<BedApi>): Bed {
  const told = shallowRef<BedMode>()
  let silence: ReturnType<typeof setTimeout>
  function note(mode: BedMode) {
    told.value = { ...told.value, ...mode }
    clearTimeout(silence)
    if (told.value.adjusting) silence = setTimeout(look, SILENCE)
  }

  async function look() {
    const answer = await link.ask('getWorkMode', { timeout: TIMEOUT })
    note(answer.ok ? answer.data : {})
  }

  link.whileConnected((api) => {
    hear = note
    if (api !== listensTo) followBed(api, (mode) => hear(mode))
    listensTo = api
    look()
    return () => note({ adjusting: false })
  })

  const positions = new Pace(400)
  const steps = { back: new Pace(1000), legs: new Pace(1000) }
  const paces = [positions, ...Object.values(steps)]

  /** This phone has told it to move, and it hasn't heard a stop since. */
  let mayMove = false

  /** `isHeld`: a movement that lasts as long as a finger lies on its key is asked just before it begins. */
  function move(matter: 'position' | BedPart, data: BedKey, isHeld = () => true): Promise<Outcome> {
    const reached = link.connect()
    return link.queue.tell<object, Outcome>({
      matter,
      change: {},
      async send(_, isWanted) {
        if (!(await reached)) return isWanted() ? 'failed' : 'dropped'
        if (!isWanted() || !isHeld()) return 'dropped'
        mayMove = true
        return outcomeOf(await link.askNow('telecontrol', { data, timeout: TIMEOUT }))
      },
    })
  }

  /**
   * `moves`: its user lies there, so that it must hear this, also after they have left the page. It is then told again
   * and again, without waiting for what may have got lost.
   */
  async function tryToStop(data: BedKey, moves: boolean, isWanted: () => boolean): Promise<Outcome> {
    const end = Date.now() + PATIENCE
    let isHeard = false
    const say = async () => {
      const { ok } = await link.askNow('telecontrol', { data, timeout: TIMEOUT })
      isHeard ||= ok
      if (!ok && moves) await pause(AGAIN)
    }
    while (moves || isWanted()) {
      if (link.state === 'connected') await Promise.race(moves ? [say(), pause(AGAIN)] : [say()])
      else if (await link.connect()) continue
      else if (moves) await pause(AGAIN)
      if (isHeard) return 'done'
      if (!moves || Date.now() > end) return 'failed'
    }
    return 'dropped'
  }

  /** Nothing moves before it has heard this. */
  async function halt(data: BedKey, moves: boolean, ends: readonly string[] = []) {
    const outcome = await link.queue.tell<object, Outcome>({
      matter: 'stop',
      change: {},
      ends,
      isUrgent: true,
      send: (_, isWanted) => tryToStop(data, moves, isWanted),
    })
    if (outcome === 'done') look()
    return outcome
  }

  /** What still waits is never sent, but for a stop to a bed that moves. */
  function leave() {
    for (const pace of paces) pace.drop()
    link.queue.drop(['stop', ...MOVES])
  }

  return {
    get now() {
      const { angleBack: back, angleLeg: legs = 0, adjusting: moving = false } = told.value ?? {}
      return back === undefined ? undefined : { back, legs, moving }
    },
    get isLocked() {
      return told.value?.lock === true
    },
    go(position) {
      for (const pace of Object.values(steps)) pace.drop()
      return positions.turn(() => move('position', { keycode: POSITION[position] }))
    },
    step: (part, way) =>
      steps[part].turn(() => move(part, { keycode: DIRECTION[way], ctrlVal: 0, place: PLACE[part] })),
    hold(part, way) {
      let isHeld = true
      let isSent = false
      steps[part].drop()
      const key = { keycode: DIRECTION[way], ctrlVal: 1, place: PLACE[part] } as const
      const begun = move(part, key, () => {
        isSent = isHeld
        return isHeld
      })
      return async () => {
        isHeld = false
        if (!isSent) link.queue.drop([part])
        const ended = isSent && (await halt({ ...key, keycode: 0 }, true))
        return ended && ended !== 'done' ? ended : begun
      }
    },
    async stop() {
      leave()
      positions.begin()
      // Another phone may have moved it.
      const outcome = await halt({ keycode: 0 }, mayMove || told.value?.adjusting === true, MOVES)
      if (outcome === 'done') mayMove = false
      return outcome
    },
    leave,
    askSnoring: async () => outcomeOf(await link.ask('getSnoreMeddle', { timeout: TIMEOUT })),
  }
}
