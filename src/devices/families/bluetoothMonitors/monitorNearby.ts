import { ref, watch } from 'vue'
import type { Battery } from '../../../platform/kit/bluetoothMonitors'
import type { Monitor, NightEnd } from '../../capabilities/monitor'
import { getLastReportSummery } from '../../history/reportMark'
import { emptyShelf } from '../../history/shelf'
import { uploadNights } from '../../history/uploadNights'
import type { BoundDevice } from '../../kinds/boundDevice'
import { useRoot } from '../../store/root'
import type { MonitorProtocol } from './protocol'

/** Milliseconds until a monitor that didn't tell its battery is asked again. */
const PAUSE = 1000

/** The way to a monitor that keeps its nights until a phone comes. */
export function monitorNearby(protocol: MonitorProtocol, device: BoundDevice) {
  const { link, shelf, stopRecording, readBattery } = protocol
  const battery = ref<Battery>()
  const percent = ref(0)
  let running: Promise<NightEnd> | undefined

  function followBattery() {
    let again: ReturnType<typeof setTimeout>
    let isOver = false
    async function look() {
      const read = await readBattery()
      if (isOver) return
      if (read) battery.value = read
      else again = setTimeout(look, PAUSE)
    }
    const stop = protocol.followBattery?.((told) => {
      battery.value = { ...(battery.value ?? { status: 0, battery: 0 }), ...told }
    })
    look()
    return () => {
      isOver = true
      clearTimeout(again)
      stop?.()
    }
  }

  async function bring(endsNight: boolean): Promise<NightEnd> {
    const store = useRoot()
    const { logins } = store
    /** The nights belong to whoever has begun this. */
    const isHere = () => store.logins === logins
    percent.value = 0
    if (!(await link.connect())) return 'monitorAway'
    if (endsNight && !(await stopRecording())) return 'monitorAway'
    const end = await emptyShelf(
      shelf,
      async (nights) => isHere() && uploadNights(nights, device),
      (share) => {
        percent.value = 100 * share
      },
    )
    if (end === 'away') return 'monitorAway'
    if (end === 'refused' || !isHere()) return 'serverAway'
    if (end === 'tooShort') return 'tooShort'
    if (end === 'emptied') {
      await getLastReportSummery()
      return 'brought'
    }
    // Pillows that know what the server has record everything; the others drop what is too short.
    return shelf.waiting ? 'noReport' : 'tooShort'
  }

  const road: Monitor = {
    link,
    battery,
    followBattery: () => link.whileConnected(followBattery),
    followLive: (_, hear) => protocol.followLive(hear),
    recordingSince: protocol.recordingSince,
    setHours: protocol.setHours,
    waitingNights:
      shelf.waiting &&
      (async () => {
        const answer = await shelf.waiting?.()
        return answer?.ok ? answer.data : undefined
      }),
    /**
     * A monitor hands over its nights once at a time. Whoever asks meanwhile waits for that, also after a look at
     * another page.
     */
    bringNights(attempt, _, endsNight = true) {
      running ??= bring(endsNight).finally(() => {
        running = undefined
      })
      attempt.onEnd(
        watch(
          percent,
          (now) => {
            attempt.shown.percent = now
          },
          { immediate: true },
        ),
      )
      return attempt.until(running)
    },
  }
  /** Nights that are on their way to the phone have arrived. */
  const nightsAreHere = async () => running
  return { ...road, nightsAreHere }
}
