import type { KitFailure } from '../../platform/kit/operation'
import type { Result } from '../../platform/result'
import type { FirmwareUpgradeInfo } from '../../platform/server/deviceRecords'
import type { Moment } from '../../platform/time/moment'
import { MS_PER_SECOND } from '../../platform/time/units'
import type { FirmwareLink } from './byPhone'
import type { SendFirmware } from './firmwareFile'

const TRIES = 5
const PAUSE = 100

export interface Piece {
  offset: number
  bytes: number[]
  /** Milliseconds. After the last one the device checks the whole file. */
  timeout: number
}

/** How a family receives a file in pieces. */
export interface PieceReceiver {
  /** Milliseconds that the device may take to answer the last piece. */
  lastTimeout: number
  /** Announces the file. Returns the first byte that the device still needs. */
  announce(firmware: FirmwareUpgradeInfo, length: number, isInTime: Moment): Promise<Result<number, KitFailure>>
  take(piece: Piece): Promise<Result<unknown, KitFailure>>
}

/** The app cuts the file into pieces, and sends them one after the other. */
export const inPieces =
  (link: Pick<FirmwareLink, 'mtu' | 'whileConnected'>, family: PieceReceiver): SendFirmware =>
  async (attempt, { firmware, bytes }, tell) => {
    let isLost = false
    const noteLoss = () => {
      isLost = true
    }
    attempt.onEnd(link.whileConnected(() => noteLoss))

    async function send(piece: Piece) {
      attempt.limit(60 * MS_PER_SECOND)
      for (let tries = 0; tries < TRIES && !isLost && attempt.isInTime(); tries++) {
        if ((await attempt.until(family.take(piece))).ok) return true
        await attempt.wait(PAUSE)
      }
      return false
    }

    const announced = await attempt.until(family.announce(firmware, bytes.length, attempt.isInTime))
    if (!announced.ok || announced.data < 0 || announced.data >= bytes.length) return false
    const size = link.mtu > 100 ? 2048 : 512
    for (let offset = announced.data; offset < bytes.length; offset += size) {
      const end = Math.min(offset + size, bytes.length)
      const isLast = end === bytes.length
      const timeout = isLast ? family.lastTimeout : 3 * MS_PER_SECOND
      const isTaken = await send({ offset, bytes: bytes.slice(offset, end), timeout })
      // A device that has the last piece restarts, perhaps before its answer arrives.
      if (!isTaken) return isLast && isLost ? undefined : false
      tell((100 * end) / bytes.length)
    }
    return true
  }
