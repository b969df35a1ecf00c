import { shallowRef } from 'vue'
import { onForegroundChange } from '../../../platform/bridge/phone'
import { type BedApi, type BedKey, type BedMode, followBed } from '../../../platform/kit/bedApi'
import type { Bed, BedPart, Position } from '../../capabilities/bed'
import { type Outcome, outcomeOf } from '../../capabilities/outcome'
import type { BluetoothConnection } from '../../links/overBluetooth'
import { pause, TapFilter } from './tapFilter'

const DIRECTION = { down: 1, up: 2 } as const
const PLACE = { back: 0, legs: 1 } as const
const POSITION: Record<Position, number> = { read: 20, illness: 21, flat: 22, sitUp: 23, sleepAid: 24, stretch: 25 }

const MOVES = ['position', 'back', 'legs']

const TIMEOUT = 2000
/** A moving bed reports twice a second. After so many milliseconds without a report, the app asks. */
const SILENCE = 1500
/** Milliseconds between two attempts to stop the bed, and the longest time that a movement can last. */
const RETRY = 300
const LONGEST_MOVE = 30_000
/** So many refused attempts are repeated without a pause: in a locked phone the pause could last for hours. */
const AT_ONCE = 5

/** The kit's listener can't be removed, so it is only registered once. */
let listensTo: BedApi | undefined
let listener: (mode: BedMode) => void

/**
 * Moves a bed over Bluetooth. Movements go out in the order of the taps. A stop goes out at once, and drops all others.
 */
export function motorsOf(link: BluetoothConnection<BedApi>): Bed {
  const reported = shallowRef<BedMode>()
  let silence: ReturnType<typeof setTimeout>
  function update(mode: BedMode) {
    reported.value = { ...reported.value, ...mode }
    clearTimeout(silence)
    if (reported.value.adjusting) silence = setTimeout(look, SILENCE)
  }

  async function look() {
    const answer = await link.ask('getWorkMode', { timeout: TIMEOUT })
    update(answer.ok ? answer.data : {})
  }

  link.whileConnected((api) => {
    listener = update
    if (api !== listensTo) followBed(api, (mode) => listener(mode))
    listensTo = api
    look()
    // While the user was away, its reports may have been lost.
    const stopListening = onForegroundChange((isHere) => isHere && look())
    return () => {
      stopListening()
      update({ adjusting: false })
    }
  })

  const positions = new TapFilter(400)
  const steps = { back: new TapFilter(1000), legs: new TapFilter(1000) }
  const filters = [positions, ...Object.values(steps)]

  /** This phone has sent a movement, and the bed hasn't confirmed `stop()` since. */
  let mayMove = false

  /** `isHeld`: whether the key is still held, checked just before the movement is sent. */
  function move(subject: 'position' | BedPart, data: BedKey, isHeld = () => true): Promise<Outcome> {
    const reached = link.connect()
    return link.queue.tell<object, Outcome>({
      subject,
      change: {},
      async send(_, isWanted) {
        if (!(await reached)) return isWanted() ? 'failed' : 'dropped'
        if (!isWanted() || !isHeld()) return 'dropped'
        mayMove = true
        return outcomeOf(await link.askNow('telecontrol', { data, timeout: TIMEOUT }))
      },
    })
  }

  async function stopOnce(data: BedKey, isWanted: () => boolean): Promise<Outcome> {
    const isHere = await link.connect()
    if (!isWanted()) return 'dropped'
    return isHere && (await link.askNow('telecontrol', { data, timeout: TIMEOUT })).ok ? 'done' : 'failed'
  }

  /**
   * The bed may be moving with the user in it. So the stop is repeated until the bed confirms it, even after the user
   * has left the page, and without waiting for answers that may be lost.
   */
  async function stopForSure(data: BedKey): Promise<Outcome> {
    /**
     * Milliseconds. In a locked phone one attempt can last for hours. It counts only as a third of the limit, so that
     * the next one follows as soon as the page runs again.
     */
    let spent = 0
    let refusals = 0
    let isHeard = false
    const tellNow = async () => {
      const { ok } = await link.askNow('telecontrol', { data, timeout: TIMEOUT })
      isHeard ||= ok
      if (!ok && ++refusals > AT_ONCE) await pause(RETRY)
    }
    while (spent <= LONGEST_MOVE) {
      const begun = Date.now()
      if (link.state === 'connected') await Promise.race([tellNow(), pause(RETRY)])
      else {
        // Connected again. Before that the bed couldn't hear the stop, so that time doesn't count.
        if (await link.connect()) continue
        await pause(RETRY)
      }
      if (isHeard) return 'done'
      spent += Math.min(Date.now() - begun, LONGEST_MOVE / 3)
    }
    return 'failed'
  }

  /** Movements wait until this is done. `moves`: the bed may be moving. */
  async function halt(data: BedKey, moves: boolean, ends: readonly string[] = []) {
    const outcome = await link.queue.tell<object, Outcome>({
      subject: 'stop',
      change: {},
      ends,
      isUrgent: true,
      send: (_, isWanted) => (moves ? stopForSure(data) : stopOnce(data, isWanted)),
    })
    if (outcome === 'done') look()
    return outcome
  }

  /**
   * Drops all waiting commands. The stop of a moving bed goes on all the same, since `stopForSure` never asks whether
   * it is still wanted.
   */
  function leave() {
    for (const filter of filters) filter.drop()
    link.queue.drop(['stop', ...MOVES])
  }

  return {
    get state() {
      const { angleBack: back, angleLeg: legs = 0, adjusting: moving = false } = reported.value ?? {}
      return back === undefined ? undefined : { back, legs, moving }
    },
    get isLocked() {
      return reported.value?.lock === true
    },
    go(position) {
      for (const filter of Object.values(steps)) filter.drop()
      return positions.run(() => move('position', { keycode: POSITION[position] }))
    },
    step: (part, direction) =>
      steps[part].run(() => move(part, { keycode: DIRECTION[direction], ctrlVal: 0, place: PLACE[part] })),
    hold(part, direction) {
      let isHeld = true
      let isSent = false
      steps[part].drop()
      const key = { keycode: DIRECTION[direction], ctrlVal: 1, place: PLACE[part] } as const
      const begun = move(part, key, () => {
        isSent = isHeld
        return isHeld
      })
      return async () => {
        isHeld = false
        if (!isSent) {
          link.queue.drop([part])
          return begun
        }
        const ended = await halt({ ...key, keycode: 0 }, true)
        return ended === 'done' ? begun : ended
      }
    },
    async stop() {
      leave()
      positions.noteTap()
      // Another phone may have moved it.
      const outcome = await halt({ keycode: 0 }, mayMove || reported.value?.adjusting === true, MOVES)
      if (outcome === 'done') mayMove = false
      return outcome
    },
    leave,
    askSnoring: async () => outcomeOf(await link.ask('getSnoreMeddle', { timeout: TIMEOUT })),
  }
}
