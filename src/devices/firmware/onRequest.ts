/*
 * Lets the lamp fetch the firmware: it sends requests, and the phone answers them with parts of
 * `bytes`. The order matters: the lamp is switched over and given three seconds, then the callback
 * is registered, and only then is a missing connection made. From there the requests drive the
 * transfer, and each valid one renews the time limit.
 */
import { type FetchingApi, fileRequest } from '../../platform/kit/firmware'
import { launch } from '../../platform/launch'
import type { BoundDevice } from '../kinds/boundDevice'
import type { Transfer } from './delivery'

const SECOND = 1000
const RESTART = 3 * SECOND
const SILENCE = 30 * SECOND

/** `requestType` */
const BROKEN_OFF = 0
const HOW_MUCH = 1
const NEXT = 4
const ALL_THERE = 5

/** Older iPhones hand over less at once. */
const most = () => (parseFloat(launch.systemVersion ?? '') >= 11 ? 8096 : 2048)

/** The lamp restarts, and then asks for one part after the other. */
export const onRequest =
  (api: () => FetchingApi, { deviceId }: BoundDevice): Transfer =>
  async (attempt, { bytes }, tell) => {
    const lamp = api()
    attempt.limit(SILENCE)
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
        attempt.limit(SILENCE)
        const { requestType, len, offset } = request
        if (requestType === HOW_MUCH) lamp.upgradeMsg({ requestType, len: most(), offset: 0, seekType: 0, reserved: 0 })
        if (requestType === NEXT) {
          // The furthest byte requested so far: offset 4096 and length 2048 make 6144. A repeated
          // request for an earlier part doesn't lower it.
          asked = Math.max(asked, offset + len)
          tell((100 * Math.min(offset, bytes.length)) / bytes.length)
          lamp.sendUpgradeData({ data: bytes.slice(offset, offset + len) })
        }
        if (requestType !== BROKEN_OFF && requestType !== ALL_THERE) return
        isOver = true
        lamp.upgradeMsg(request)
        lamp.exitUpgradeStyle({ deviceId })
        resolve(requestType === ALL_THERE && asked >= bytes.length)
      })
    })
    // The callback is in place by now, so a request that follows the connection at once finds it.
    if (!lamp.DEVICE_CONNECTION_STATE) lamp.createRv22607BLEConnection(deviceId)
    return attempt.until(outcome)
  }
