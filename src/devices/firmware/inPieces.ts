import type { KitFailure } from '../../platform/kit/operation'
import type { Result } from '../../platform/result'
import type { FirmwareUpgradeInfo } from '../../platform/server/deviceRecords'
import type { Moment } from '../../platform/time/moment'
import { MS_PER_SECOND } from '../../platform/time/units'
import type { Attempt } from '../attempt'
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

async function sendPiece(attempt: Attempt, family: PieceReceiver, piece: Piece) {
  attempt.limit(60 * MS_PER_SECOND)
  for (let tries = 1; ; tries++) {
    if ((await attempt.until(family.take(piece))).ok) return true
    if (tries === TRIES) return false
    await attempt.wait(PAUSE)
  }
}

/** The app cuts the file into pieces, and sends them one after the other. */
export const inPieces =
  (link: Pick<FirmwareLink, 'mtu' | 'whileConnected'>, family: PieceReceiver): SendFirmware =>
  async (attempt, { firmware, bytes }, tell) => {
    let isWhole = false
    attempt.onEnd(link.whileConnected(() => () => isWhole || attempt.fail('the connection was lost')))
    const announced = await attempt.until(family.announce(firmware, bytes.length, attempt.isInTime))
    if (!announced.ok || announced.data < 0 || announced.data >= bytes.length) return false
    const size = link.mtu > 100 ? 2048 : 512
    for (let offset = announced.data; offset < bytes.length; offset += size) {
      const end = Math.min(offset + size, bytes.length)
      const timeout = end === bytes.length ? family.lastTimeout : 3 * MS_PER_SECOND
      if (!(await sendPiece(attempt, family, { offset, bytes: bytes.slice(offset, end), timeout }))) return false
      tell((100 * end) / bytes.length)
    }
    isWhole = true
    return true
  }
