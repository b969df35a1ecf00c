import type { BluetoothApi } from '../../platform/kit/bluetoothApi'
import { deviceServer } from '../../platform/server/hosts'
import type { Attempt } from '../attempt'
import type { BoundDevice } from '../kinds/boundDevice'
import { DEVICE_TYPE_QL461E, DEVICE_TYPE_R600, DEVICE_TYPE_R645W } from '../kinds/codes'
import { meet, part } from './meeting'
import { untilOnline } from './online'
import type { HomeNetwork, Mishap, SetUpRoad } from './setUpRoad'

const SECOND = 1000
const JOINED = 2
const FAILED = 3
/** A device needs so long to try a network; before that it may still tell of the earlier one. */
const TRY = 15 * SECOND
const LOOKS = 10
/** The others are silent about it: the device server tells when they are there. */
const TELL_IT = [DEVICE_TYPE_R600, DEVICE_TYPE_R645W, DEVICE_TYPE_QL461E]

const giveUp = (attempt: Attempt, mishap: Mishap) => attempt.giveUp(mishap)

/** For devices that hear over Bluetooth which network is their home. */
export function byBluetooth(device: BoundDevice, api: () => BluetoothApi): SetUpRoad {
  const { deviceType } = device
  const link = () => meet(device, api).link

  async function tell(attempt: Attempt, home: HomeNetwork) {
    attempt.onEnd(part)
    if (!(await attempt.until(link().connect()))) return giveUp(attempt, 'away')
    const { ip, port } = deviceServer()
    const server = await attempt.until(link().ask('serverConfig', { deviceType, ip, port, _retryTimes: 2 }))
    if (!server.ok) return giveUp(attempt, 'away')
    const network = { deviceType, ...home, _retryTimes: 2 }
    const told = await attempt.until(link().ask('wifiConfig', network))
    return told.ok ? { ...device, wifiName: home.ssid } : giveUp(attempt, 'away')
  }

  /** One that goes off the air now may have joined: the device server will say so. */
  async function join(attempt: Attempt) {
    await attempt.wait(TRY)
    if (!TELL_IT.includes(deviceType)) return
    for (let look = 0; look < LOOKS; look++) {
      const answer = await attempt.until(link().ask('getWifiStatus', { deviceType }))
      if (!answer.ok || answer.data.status === JOINED) return
      if (answer.data.status === FAILED) break
      await attempt.wait(2 * SECOND)
    }
    await giveUp(attempt, 'notJoined')
  }

  return {
    tell,
    async arrive(attempt, told) {
      await join(attempt)
      part()
      await untilOnline(attempt, told)
    },
  }
}
