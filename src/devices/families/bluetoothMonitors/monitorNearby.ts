import { ref, watch } from 'vue'
import type { Battery } from '../../../platform/kit/bluetoothMonitors'
import { getLastReportSummery, reportMark } from '../../history/reportMark'
import { emptyShelf } from '../../history/shelf'
import { uploadNights } from '../../history/uploadNights'
import type { BoundDevice } from '../../kinds/boundDevice'
import type { MonitorRoad, NightEnd } from '../monitorRoad'
import type { MonitorSpeech } from './speech'

/** The way to a monitor that keeps its nights until a phone comes. */
export function monitorNearby(speech: MonitorSpeech, device: BoundDevice) {
  const { link, shelf, stopRecording, readBattery } = speech
  const battery = ref<Battery>()
  const percent = ref(0)
  let running: Promise<NightEnd> | undefined

  link.whileConnected(() => {
    readBattery().then((read) => {
      if (read) battery.value = read
    })
    return () => {}
  })

  async function bring(endsNight: boolean): Promise<NightEnd> {
    percent.value = 0
    if (!(await link.connect())) return 'monitorAway'
    if (endsNight && !(await stopRecording())) return 'monitorAway'
    const before = reportMark()
    const end = await emptyShelf(
      shelf,
      (nights) => uploadNights(nights, device),
      (share) => {
        percent.value = 100 * share
      },
    )
    if (end === 'away') return 'monitorAway'
    if (end === 'refused') return 'serverAway'
    if (end === 'tooShort') return 'tooShort'
    if ((await getLastReportSummery()) === undefined) return end === 'emptied' ? 'brought' : 'serverAway'
    return end === 'emptied' || reportMark() > before ? 'brought' : 'noReport'
  }

  const road: MonitorRoad = {
    link,
    battery,
    followLive: (_, hear) => speech.followLive(hear),
    recordingSince: speech.recordingSince,
    waitingNights:
      shelf.waiting &&
      (async () => {
        const answer = await shelf.waiting?.()
        return answer?.ok ? answer.data : undefined
      }),
    /** A monitor hands over its nights once at a time. Whoever asks meanwhile waits for that, also after a look at another page. */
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
