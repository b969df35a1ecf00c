import type { KitFailure } from '../../platform/kit/operation'
import type { Result } from '../../platform/result'
import type { FirmwareUpgradeInfo } from '../../platform/server/deviceRecords'
import type { Attempt } from '../attempt'
import type { FirmwareLink } from './byPhone'
import type { Transfer } from './delivery'

const SECOND = 1000
const TRIES = 5
const PAUSE = 100

export interface Piece {
  offset: number
  bytes: number[]
  /** Milliseconds. After the last one the device checks the whole file. */
  timeout: number
}

/** How a family takes a file in pieces. */
export interface TakesPieces {
  /** Milliseconds that the device may need for its last piece. */
  patience: number
  /** Says what comes. Answers the first byte that the device lacks. */
  announce(firmware: FirmwareUpgradeInfo, length: number): Promise<Result<number, KitFailure>>
  take(piece: Piece): Promise<Result<unknown, KitFailure>>
}

async function hand(attempt: Attempt, family: TakesPieces, piece: Piece) {
  attempt.limit(60 * SECOND)
  for (let tries = 1; ; tries++) {
    if ((await attempt.until(family.take(piece))).ok) return true
    if (tries === TRIES) return false
    await attempt.wait(PAUSE)
  }
}

/** The app cuts the file and sends one piece after the other. */
export const inPieces =
  (link: Pick<FirmwareLink, 'mtu' | 'whileConnected'>, family: TakesPieces): Transfer =>
  async (attempt, { firmware, bytes }, tell) => {
    let isWhole = false
    attempt.onEnd(link.whileConnected(() => () => isWhole || attempt.fail('the device was lost')))
    const announced = await attempt.until(family.announce(firmware, bytes.length))
    if (!announced.ok || announced.data >= bytes.length) return false
    const size = link.mtu > 100 ? 2048 : 512
    for (let offset = announced.data; offset < bytes.length; offset += size) {
      const end = Math.min(offset + size, bytes.length)
      const timeout = end === bytes.length ? family.patience : 3 * SECOND
      if (!(await hand(attempt, family, { offset, bytes: bytes.slice(offset, end), timeout }))) return false
      tell((100 * end) / bytes.length)
    }
    isWhole = true
    return true
  }
