import { ask, kit } from '../../platform/kit/kit'
import type { MonitorTcpApi } from '../../platform/kit/monitorTcpApi'
import { timestamp } from '../../platform/time/clock'
import type { BoundDevice } from '../kinds/boundDevice'
import { getDeviceConfig } from '../kinds/registry'
import { addressOf, sideOf } from '../links/address'
import { clientManager } from '../links/clientManager'
import { useRoot } from '../store/root'

const COLLECTING = 1
/** Seconds; nobody can tell anything from less. */
const SHORTEST = 600
/** Milliseconds after which the night should be with the server, whatever the monitor says. */
const PATIENCE = { bed: 30_000, pad: 45_000 }

/** Milliseconds that the server takes to make a report of a night that has just arrived. */
export const SERVER_WORK = 3000

/**
 * `late`: the monitor has ended the night, but doesn't say that the server has it. `idle`: nothing was being recorded.
 * `unreachable`: the monitor didn't answer, or refused.
 */
type NightEnd = 'uploaded' | 'late' | 'tooShort' | 'idle' | 'unreachable'

/** `over` tells whether the monitor has uploaded the night of a side. It doesn't when that takes too long, or after `giveUp`. */
function followUpload(
  client: MonitorTcpApi,
  { deviceId, deviceType }: BoundDevice,
  side: number,
  patience: number | undefined,
) {
  const { twoSided } = getDeviceConfig(deviceType)
  let giveUp = () => {}
  const over = new Promise<boolean>((resolve) => {
    const id = client.registerHistoryUploadOverCallback((night) => {
      // The other side's night may end at the same time.
      if (String(night.deviceId) === String(deviceId) && (!twoSided || night.serialNumber === side)) end(true)
    })
    const timer = setTimeout(() => giveUp(), patience ?? (twoSided ? PATIENCE.bed : PATIENCE.pad))
    giveUp = () => end(false)
    function end(uploaded: boolean) {
      clearTimeout(timer)
      client.unregisterHistoryUploadOverCallback(id)
      resolve(uploaded)
    }
  })
  return { over, giveUp }
}

/**
 * Makes a monitor on Wi-Fi end the night on the user's side and bring it to the server. Live data must not run meanwhile:
 * those of `shownSide` end. `left` gives up waiting when its screen goes.
 */
export async function endNight(
  monitor: BoundDevice,
  shownSide: number,
  left: AbortSignal,
  patience?: number,
): Promise<NightEnd> {
  const { leftRight: side = 0 } = monitor
  const link = await clientManager.connectAndLogin<MonitorTcpApi>(monitor)
  if (!link.ok) return 'unreachable'
  const client = link.data
  // A link that no page follows doesn't hear the monitor.
  ask(client, 'attendDeviceNetwork', addressOf(monitor))
  const ownSide = sideOf(monitor, side)

  const recording = await ask(client, 'getDeviceCollectStatus', ownSide)
  if (!recording.ok) return 'unreachable'
  if (recording.data.collectStatus !== COLLECTING) return 'idle'
  if (timestamp() - recording.data.timestamp <= SHORTEST) return 'tooShort'

  await ask(client, 'stopRealData', sideOf(monitor, shownSide))
  const upload = followUpload(client, monitor, side, patience)
  left.addEventListener('abort', upload.giveUp)
  const userId = Number(useRoot().user.userId)
  const stopped = await ask(client, 'stopCollect', { ...ownSide, userId, timestamp: timestamp() })
  // Whose answer got lost on the way may bring the night all the same.
  const isRefused = !stopped.ok && stopped.code !== kit().BLE_RET.status.timeout
  if (isRefused) upload.giveUp()
  if (await upload.over) return 'uploaded'
  return stopped.ok ? 'late' : 'unreachable'
}
