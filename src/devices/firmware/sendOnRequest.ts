/*
 * Brings a lamp into its upgrade state, then lets it lead: the lamp asks for parts by offset and
 * length, and the phone answers from the file. The message handler resolves the outcome, for which
 * `attempt.until` waits. Each readable request renews the time limit, so a slow transfer may go on
 * while a silent lamp ends it.
 */
import { type FetchingApi, fileRequest } from '../../platform/kit/firmware'
import { launch } from '../../platform/launch'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { MS_PER_SECOND } from '../../platform/time/units'
import type { SendFirmware } from './firmwareFile'

const RESTART = 3 * MS_PER_SECOND
const SILENCE = 30 * MS_PER_SECOND

/** `requestType` */
const ABORTED = 0
const PART_SIZE = 1
const NEXT_PART = 4
const COMPLETE = 5

/**
 * The most bytes in one part: 8096, not 8192. Older iPhones can only send smaller ones; other phones don't come here.
 */
const partSize = () => (parseFloat(launch.systemVersion ?? '') >= 11 ? 8096 : 2048)

/** The lamp restarts, and then requests one part after the other. */
export const sendOnRequest =
  (api: () => FetchingApi, { deviceId }: BoundDevice): SendFirmware =>
  async (attempt, { bytes }, tell) => {
    const lamp = api()
    attempt.limit(SILENCE)
    if (!attempt.isInTime()) return false
    lamp.toUpgradeStyle({ deviceId })
    await attempt.wait(RESTART)
    const outcome = new Promise<boolean>((resolve) => {
      let isOver = false
      let asked = 0
      attempt.onEnd(() => {
        isOver = true
      })
      lamp.registerUpgradeCmd((message) => {
        const request = fileRequest(lamp.parsePostData(message))
        if (isOver || !request) return
        if (!attempt.isInTime()) return resolve(false)
        attempt.limit(SILENCE)
        const { requestType, len, offset } = request
        // `slice` would count a negative offset from the end of the file and give the wrong bytes.
        if (offset < 0) return resolve(false)
        if (requestType === PART_SIZE)
          lamp.upgradeMsg({ requestType, len: partSize(), offset: 0, seekType: 0, reserved: 0 })
        if (requestType === NEXT_PART) {
          // The furthest end asked for, not a sum, so a repeated part doesn't count twice. Of
          // 16,000 bytes, 8096 from offset 8096 bring it to 16,192, enough for success.
          asked = Math.max(asked, offset + len)
          tell((100 * Math.min(offset, bytes.length)) / bytes.length)
          lamp.sendUpgradeData({ data: bytes.slice(offset, offset + len) })
        }
        if (requestType !== ABORTED && requestType !== COMPLETE) return
        isOver = true
        lamp.upgradeMsg(request)
        lamp.exitUpgradeStyle({ deviceId })
        resolve(requestType === COMPLETE && asked >= bytes.length)
      })
    })
    // Comes after the handler is registered, so that requests over the new connection find it.
    if (!lamp.DEVICE_CONNECTION_STATE) lamp.createRv22607BLEConnection(deviceId)
    return attempt.until(outcome)
  }
