import { createData, parseData } from '../../platform/bridge/packets/codec'
import { phone } from '../../platform/bridge/phone'
import { done, type Result } from '../../platform/result'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { secondsEastOfUtc, timestamp } from '../../platform/time/clock'
import { DEVICE_TYPE_TULME2, type DeviceKindCode } from '../kinds/codes'
import { getDeviceConfig } from '../kinds/registry'

// Messages that the phone itself sends to a clip-on monitor, without the device kit.

/** Includes a former kind. */
const isClipOn = (kind: DeviceKindCode) => kind === DEVICE_TYPE_TULME2 || Boolean(getDeviceConfig(kind).clipOn)

type Monitor = Pick<BoundDevice, 'deviceName' | 'deviceType'>

const send = ({ deviceName, deviceType }: Monitor, message: ReturnType<typeof createData>) =>
  phone.ask('ble/sendMsg', {
    deviceName,
    deviceType,
    protocolType: isClipOn(deviceType) ? 1 : -1,
    timeout: 5,
    ...message,
  })

/** 1.29 */
const versionOf = ([major = 0, minor = 0]: number[]) => major + minor / 100

interface Info {
  hardwareVersion: number
  softwareVersion: number
  deviceId: string
}

export async function readDeviceInfoByNative(monitor: Monitor): Promise<Result<Info, { status?: number }>> {
  const answer = await send(monitor, createData('1B'))
  if (!answer.ok) return answer
  const info = parseData('1B', answer.data.payload)
  if (!info.ok) return info
  const { deviceVersion, softwareVersion, deviceId } = info.data
  return done({ hardwareVersion: versionOf(deviceVersion), softwareVersion: versionOf(softwareVersion), deviceId })
}

/** The usual bytes between the time and the number. Nobody knows their meaning. */
const GROUP = [2, 2, 4, 3, 4]

/**
 * Returns whether the phone could send the time, even if the monitor refuses it. The monitor also gets the text, the
 * group of bytes and the number, unchanged.
 */
export async function sendTimeByNative(
  monitor: Monitor,
  { text, number, group = GROUP }: { text: string; number: number; group?: number[] },
): Promise<boolean> {
  const time = { text, timestamp: timestamp(), group, number, timezone: secondsEastOfUtc() }
  return (await send(monitor, createData('00', time))).ok
}
