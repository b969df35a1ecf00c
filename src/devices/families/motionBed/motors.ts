import { shallowRef } from 'vue'
import { type BedApi, type BedKey, type BedMode, followBed } from '../../../platform/kit/bedApi'
import { ask, kit } from '../../../platform/kit/kit'
import type { BluetoothWay } from '../../links/overBluetooth'
import type { Bed, Position } from '../bed'
import { type Outcome, outcomeOf } from '../outcome'
import { Pace, pause } from './pace'

const DIRECTION = { down: 1, up: 2 } as const
const PLACE = { back: 0, legs: 1 } as const
const POSITION: Record<Position, number> = { read: 20, illness: 21, flat: 22, sitUp: 23, sleepAid: 24, stretch: 25 }

const TIMEOUT = 2000
/** While it moves it tells twice a second. Whoever hears nothing any more for so many milliseconds asks. */
const SILENCE = 1500
/** Milliseconds between two tries to stop it, and until it has reached its end from wherever it was. */
const AGAIN = 300
const PATIENCE = 30_000

/** Nobody can end to listen to the kit's one object: once is enough for as long as the page lives. */
let listensTo: BedApi | undefined
let hear: (mode: BedMode) => void

interface Order {
  key: BedKey
  /** Asked just before it is sent, however long it has waited. */
  isWanted: () => boolean
  isSent?: true
}

/** Moves a bed over Bluetooth. Movements go in the order of the taps; a stop waits for none, and ends all that wait. */
export function motorsOf(link: BluetoothWay<BedApi>): Bed {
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

  /** What was wanted before the last stop, or by somebody who has left, is wanted no more. */
  let wishes = 0
  const wish = () => {
    const own = wishes
    return () => own === wishes
  }
  const positions = new Pace(400)
  const steps = { back: new Pace(1000), legs: new Pace(1000) }

  /** This phone has told it to move, and it hasn't heard a stop since. */
  let mayMove = false
  /** Nothing moves before it has heard the last stop. */
  let stopped: Promise<unknown> = Promise.resolve()

  async function move(order: Order): Promise<Outcome> {
    const answer = await link.inTurn(async (api) => {
      await stopped
      if (!order.isWanted()) return { ok: false, code: kit().BLE_RET.status.fail }
      mayMove = order.isSent = true
      return ask(api, 'telecontrol', { data: order.key, timeout: TIMEOUT })
    })
    return order.isWanted() ? outcomeOf(answer) : 'dropped'
  }

  /**
   * `moves`: somebody lies there, so that it must hear this, whoever has left meanwhile. It is then told again and again,
   * without waiting for what may have got lost.
   */
  async function tryToStop(key: BedKey, moves: boolean): Promise<Outcome> {
    const isWanted = wish()
    const end = Date.now() + PATIENCE
    let isHeard = false
    const say = async () => {
      const { ok } = await link.askNow('telecontrol', { data: key, timeout: TIMEOUT })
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

  async function halt(key: BedKey, moves: boolean) {
    const halting = tryToStop(key, moves)
    stopped = Promise.all([stopped, halting])
    const outcome = await halting
    if (outcome === 'done') look()
    return outcome
  }

  return {
    get now() {
      const { angleBack: back, angleLeg: legs = 0, adjusting: moving = false } = told.value ?? {}
      return back === undefined ? undefined : { back, legs, moving }
    },
    get isLocked() {
      return told.value?.lock === true
    },
    async go(position) {
      const isWanted = wish()
      for (const pace of Object.values(steps)) pace.drop()
      return (await positions.turn()) ? move({ key: { keycode: POSITION[position] }, isWanted }) : 'dropped'
    },
    async step(part, way) {
      const isWanted = wish()
      const key = { keycode: DIRECTION[way], ctrlVal: 0, place: PLACE[part] } as const
      return (await steps[part].turn()) ? move({ key, isWanted }) : 'dropped'
    },
    hold(part, way) {
      const isWanted = wish()
      let isHeld = true
      steps[part].drop()
      const key = { keycode: DIRECTION[way], ctrlVal: 1, place: PLACE[part] } as const
      const order: Order = { key, isWanted: () => isHeld && isWanted() }
      const begun = move(order)
      return async () => {
        isHeld = false
        const ended = order.isSent && (await halt({ ...key, keycode: 0 }, true))
        return ended && ended !== 'done' ? ended : begun
      }
    },
    async stop() {
      wishes++
      positions.begin()
      // Somebody else may have moved it.
      const outcome = await halt({ keycode: 0 }, mayMove || told.value?.adjusting === true)
      if (outcome === 'done') mayMove = false
      return outcome
    },
    leave() {
      wishes++
    },
    askSnoring: async () => outcomeOf(await link.ask('getSnoreMeddle', { timeout: TIMEOUT })),
  }
}
