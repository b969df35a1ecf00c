import { phone } from '../../platform/bridge/phone'
import { timestamp } from '../../platform/time/clock'
import { controlsOf } from '../capabilities/controlsOf'
import { isPhone } from '../kinds/predicates'
import { getDeviceConfig } from '../kinds/registry'
import { getSleepAidAndMonitorDevice } from '../scene/roles'
import { useRoot } from '../store/root'

/** Milliseconds between two looks at the clock, and until a pause that failed is asked for once more. */
const TICK = 10_000

let timer: ReturnType<typeof setTimeout> | undefined

function inAWhile(work: () => void) {
  clearTimeout(timer)
  timer = setTimeout(work, TICK)
}

/** Only over a link does a clip-on monitor tell that its user sleeps; music from a device doesn't wait for that. */
function stayWithClipOn() {
  const [aid, monitor] = getSleepAidAndMonitorDevice()
  if (isPhone(aid.deviceType) && getDeviceConfig(monitor.deviceType).clipOn) controlsOf(monitor)?.link.connect()
}

/** Not every phone sends a notice of what its player does: the answer counts too. */
async function pause() {
  const before = timer
  const answer = await phone.ask('audioPlay/pause', {})
  // New music may have begun before the answer came.
  if (answer.ok && timer === before) useRoot().musicInfo.playing = false
  return answer
}

/** The one timer that ends the sleep music of the phone, whoever started it. */
export const assistTimerManager = {
  /** The phone keeps the time as well, for a page in the background may sleep too. */
  restartTimer(seconds: number, smart: boolean) {
    const end = timestamp() + seconds
    const look = () => {
      if (timestamp() > end) return assistTimerManager.stop()
      if (smart) stayWithClipOn()
      inAWhile(look)
    }
    inAWhile(look)
    phone.ask('assist/startTiming', { time: seconds, smart: smart ? 1 : 0 })
  },

  /** Pauses the music, also where no timer runs. */
  async stop() {
    clearTimeout(timer)
    timer = undefined
    const answer = await pause()
    if (timer) return answer
    if (answer.ok) phone.ask('assist/stopTiming', {})
    else inAWhile(pause)
    return answer
  },
}
