/*
 * Prepares monitors to receive a firmware file in pieces. A receiver first announces the file and
 * then takes its pieces by offset. Both kinds of receiver ask or work out something before the
 * announcement, and a failed answer is returned as it is, so that no announcement follows. Pillows
 * get their messages built here, while clip-ons leave them to `typedPieces`.
 */
import type { ClipOnApi, PillowApi } from '../../../platform/kit/bluetoothMonitors'
import { done } from '../../../platform/result'
import type { BoundDevice, FirmwareUpgradeInfo } from '../../../platform/server/deviceRecords'
import type { PieceReceiver } from '../../firmware/inPieces'
import { typedPieces } from '../../firmware/typedPieces'
import { DEVICE_TYPE_K650T2, DEVICE_TYPE_W540A } from '../../kinds/codes'
import type { BluetoothConnection } from '../../links/overBluetooth'
import { clipOns, kitObjectOf } from './kitObject'

const LIVE_OFF = { operationType: 1, value: 0, timeout: 2000 }

/** These identify a file by its checksums, and their hardware by the first letters of the serial number. */
const BY_SERIAL_NUMBER = [DEVICE_TYPE_W540A, DEVICE_TYPE_K650T2]

/** Pillows, and the pad under the sheet. */
export function pillowPieces(
  link: BluetoothConnection<PillowApi>,
  { deviceName, deviceType }: BoundDevice,
): PieceReceiver {
  async function markOf({ crcDes, crcBin, pKey = '', hashCode = '' }: FirmwareUpgradeInfo) {
    if (BY_SERIAL_NUMBER.includes(deviceType)) {
      // The character codes of the first two letters are the hardware version: a name that begins
      // with "AB" gives 65 and 66.
      const [hardMajor, hardMinor] = Array.from(deviceName, (letter) => letter.charCodeAt(0))
      return done({ hardMajor, hardMinor, encryCrc: crcDes, originCrc: crcBin })
    }
    const info = await link.askNow('getDeviceInfo', { deviceType })
    if (!info.ok) return info
    const { hardMajor, hardMinor } = info.data
    return done({ hardMajor, hardMinor, pKey, hashCode })
  }

  return {
    lastTimeout: 10_000,
    async announce(firmware, length, isInTime) {
      // Not awaited, since the update goes ahead whether or not the pillow confirms that its live
      // readings are off.
      link.askNow('postNotify', LIVE_OFF)
      const mark = await markOf(firmware)
      if (!mark.ok) return mark
      // A version "1.12" becomes 1 and 12; a third part would be dropped.
      const [softMajor, softMinor] = firmware.devVer.split('.').map(Number)
      const summary = { ...mark.data, softMajor, softMinor, length, isInTime, _retryTimes: 3, _retryInterval: 300 }
      const answer = await link.askNow('sendUpdateSummery', summary)
      // The offset comes from the pillow's answer, not from a count kept on the phone.
      return answer.ok ? done(answer.data.offset) : answer
    },
    take: ({ offset, bytes, timeout }) =>
      link.askNow('sendUpdateDetail', { offset, length: bytes.length, bufferArr: bytes, timeout }),
  }
}

export function clipOnPieces(link: BluetoothConnection<ClipOnApi>, { deviceType }: BoundDevice): PieceReceiver {
  const pieces = typedPieces(kitObjectOf(deviceType, clipOns), 'clipOn')
  return {
    ...pieces,
    // Replaces the `announce` that the spread brought in, so it has to come after it.
    async announce(...file) {
      // Earlier versions of the app ask this first, too. Only whether the monitor answers counts.
      const hours = await link.askNow('getMonitorTime', { timeout: 3000 })
      return hours.ok ? pieces.announce(...file) : hours
    },
  }
}
