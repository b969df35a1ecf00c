import { phone } from '../../platform/bridge/phone'
import { timestamp } from '../../platform/time/clock'
import { beginMoment } from '../../platform/time/moment'
import { useRoot } from '../../store/root'
import { controlsOf } from '../capabilities/controlsOf'
import { getDeviceConfig, isPhone } from '../kinds/registry'
import { getSleepAidAndMonitorDevice } from '../scene/roles'

/** Milliseconds between two checks of the time, and before a failed pause is tried once more. */
const TICK = 10_000

/** Seconds. The page's timers aren't later than that, unless they stood still. */
const LATE = 60

let timer: ReturnType<typeof setTimeout> | undefined
/** The phone has refused to end the music itself. */
let hasPhoneRefused = false

function afterTick(work: () => void) {
  clearTimeout(timer)
  timer = setTimeout(work, TICK)
}

/** A clip-on monitor must stay connected to report that the user sleeps. Only needed for music from the phone. */
function stayWithClipOn() {
  const { sleepAid: aid, monitor } = getSleepAidAndMonitorDevice()
  if (isPhone(aid.deviceType) && getDeviceConfig(monitor.deviceType).clipOn) controlsOf(monitor)?.link.connect()
}

/** Some phones send no notice when the player stops, so the answer counts, too. */
async function pause() {
  const before = timer
  const answer = await phone.ask('audioPlay/pause', {})
  // New music may have started before the answer came.
  if (answer.ok && timer === before) useRoot().musicInfo.playing = false
  return answer
}

/** The only timer that ends the phone's sleep music. */
export const assistTimerManager = {
  /** The phone runs a timer as well, since the page may be suspended in the background. */
  restartTimer(seconds: number, smart: boolean) {
    const end = timestamp() + seconds
    const look = () => {
      const late = timestamp() - end
      // The phone has ended it long ago. What plays now, the user has begun since.
      if (late > LATE && !hasPhoneRefused) return
      if (late > 0) return assistTimerManager.stop()
      if (smart) stayWithClipOn()
      afterTick(look)
    }
    afterTick(look)
    phone.ask('assist/startTiming', { time: seconds, smart: smart ? 1 : 0 }).then(({ ok }) => {
      hasPhoneRefused = !ok
    })
  },

  /** Pauses the music, even if no timer is running. */
  async stop() {
    clearTimeout(timer)
    timer = undefined
    const isInTime = beginMoment()
    const answer = await pause()
    // New music has started meanwhile.
    if (timer) return answer
    if (answer.ok) phone.ask('assist/stopTiming', {})
    else afterTick(() => isInTime() && pause())
    return answer
  },
}
