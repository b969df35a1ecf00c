import { ref, watch } from 'vue'
import { keepTrying } from '../../../platform/keepTrying'
import type { Battery } from '../../../platform/kit/bluetoothMonitors'
import type { BoundDevice } from '../../../platform/server/deviceRecords'
import type { Moment } from '../../../platform/time/moment'
import { MS_PER_SECOND } from '../../../platform/time/units'
import type { Reading } from '../../../store/reading'
import { useRoot } from '../../../store/root'
import { findObstacle } from '../../bound/deviceList'
import { noteReconnection } from '../../bound/loadDevices'
import type { Monitor, NightEnd } from '../../capabilities/monitor'
import { type NightStore, uploadStoredNights } from '../../history/nightStore'
import { getLastReportSummery } from '../../history/reportMark'
import { uploadNights } from '../../history/uploadNights'
import type { DeviceLink } from '../../links/deviceLink'

/** What `monitorNearby` needs of a family's protocol. */
export interface NearbyMonitor {
  link: DeviceLink & { whileConnected(start: () => () => void): () => void }
  /**
   * Calls `listener` with live readings, about one per second if the monitor has them, or `fail` if it refuses. Returns
   * the undo.
   */
  followLive(listener: (reading: Reading) => void, fail?: () => void): () => void
  /** The start of the current recording in epoch seconds; 0 without one, `undefined` if unknown. */
  recordingSince(): Promise<number | undefined>
  /** Returns whether the recording has ended. */
  stopRecording(isInTime: Moment): Promise<boolean>
  /** `undefined` if the request fails. */
  readBattery(): Promise<Battery | undefined>
  /** Calls `listener` when the monitor pushes its battery level. Returns the undo. */
  followBattery?(listener: (battery: Partial<Battery>) => void): () => void
  setHours?: Monitor['setHours']
  nightStore: NightStore
}

/** A monitor that stores its nights until a phone fetches them. */
export function monitorNearby(protocol: NearbyMonitor, device: BoundDevice) {
  const { link, nightStore, stopRecording, readBattery } = protocol
  const battery = ref<Battery | null>()
  const percent = ref(0)
  /** Only one transfer can run at a time. `endsNight`: it first ends the current night. */
  let running: { endsNight: boolean; end: Promise<NightEnd> } | undefined
  let hasBeenLost = false

  link.whileConnected(() => {
    if (hasBeenLost) noteReconnection()
    return () => {
      hasBeenLost = true
    }
  })

  function followBattery() {
    let isOver = false
    async function look() {
      const read = await readBattery()
      // It may have told its battery by itself meanwhile.
      if (!isOver && (read || !battery.value)) battery.value = read ?? null
      return Boolean(read)
    }
    const stop = protocol.followBattery?.((reported) => {
      battery.value = { ...(battery.value ?? { status: 0, battery: 0 }), ...reported }
    })
    // An earlier question may have got no answer.
    if (battery.value === null) battery.value = undefined
    const { start, stop: stopLooking } = keepTrying(look, { pause: MS_PER_SECOND, can: () => true })
    start()
    return () => {
      isOver = true
      stopLooking()
      stop?.()
    }
  }

  async function bring(endsNight: boolean, isInTime: Moment): Promise<NightEnd> {
    const store = useRoot()
    const { logins } = store
    /** The nights belong to the user who was signed in at the start. */
    const isHere = () => store.logins === logins
    percent.value = 0
    if (!(await link.connect())) return 'monitorAway'
    const obstacle = await findObstacle(device)
    if (obstacle) return obstacle
    if (endsNight && !(await stopRecording(isInTime))) return isInTime() ? 'monitorAway' : 'tooLate'
    const end = await uploadStoredNights(
      nightStore,
      async (nights) => isHere() && uploadNights(nights, device, nightStore.uploadTime?.(nights.length)),
      (share) => {
        percent.value = 100 * share
      },
    )
    if (end === 'brought' && isHere()) await getLastReportSummery()
    return end
  }

  /** A call during a transfer shares its outcome, unless only the new one ends the current night: then it follows. */
  function bringInTurn(endsNight: boolean, isInTime: Moment) {
    if (running && (running.endsNight || !endsNight)) return running.end
    const before = running?.end ?? Promise.resolve()
    const end = before
      .then(() => bring(endsNight, isInTime))
      .finally(() => {
        if (running?.end === end) running = undefined
      })
    running = { endsNight, end }
    return end
  }

  const monitor: Monitor = {
    link,
    battery,
    followBattery: () => link.whileConnected(followBattery),
    followLive: (_, listener, fail) => protocol.followLive(listener, fail),
    recordingSince: protocol.recordingSince,
    setHours: protocol.setHours,
    waitingNights:
      nightStore.waiting &&
      (async () => {
        const answer = await nightStore.waiting?.()
        return answer?.ok ? answer.data : undefined
      }),
    bringNights(attempt, _, { endsNight = true } = {}) {
      const end = bringInTurn(endsNight, attempt.isInTime)
      attempt.onEnd(
        watch(
          percent,
          (now) => {
            attempt.shown.percent = now
          },
          { immediate: true },
        ),
      )
      return attempt.until(end)
    },
  }
  /** Waits for a running transfer. */
  const waitForNights = async () => running?.end
  return { ...monitor, waitForNights }
}
