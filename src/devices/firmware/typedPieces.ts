/*
 * Announces a firmware file to a device and then passes on its pieces, each with one question to
 * the kit. Nothing is kept between the calls: the caller holds the file and the place in it.
 */
import { ask } from '../../platform/kit/ask'
import type { FirmwareApi } from '../../platform/kit/firmware'
import { done } from '../../platform/result'
import { versionInHundredths } from '../../platform/versionNumber'
import type { PieceReceiver } from './inPieces'

/** The types of the two messages. */
const messages = {
  clipOn: { summary: 82, piece: 83 },
  lamp: { summary: 81, piece: 82 },
}

/** Clip-on monitors and lamps share these operations, but only clip-on monitors get the checksums. */
export const typedPieces = (api: () => FirmwareApi, kind: keyof typeof messages): PieceReceiver => ({
  lastTimeout: 8000,
  async announce({ devVer, ...sums }, length, isInTime) {
    const { crcDes, crcBin } = kind === 'clipOn' ? sums : { crcDes: 0, crcBin: 0 }
    const version = versionInHundredths(devVer)
    const summary = { msgType: messages[kind].summary, version, length, crcDes, crcBin, isInTime }
    const answer = await ask(api(), 'sendUpgradeSummary', summary)
    // On success the kit's own answer is replaced by 0; a failure reaches the caller unchanged.
    return answer.ok ? done(0) : answer
  },
  // Type 82 is a piece for a lamp but a summary for a clip-on monitor, so `kind` must fit the
  // device.
  take: ({ offset, bytes, timeout }) =>
    ask(api(), 'sendUpgradeDetail', {
      msgType: messages[kind].piece,
      offset,
      length: bytes.length,
      content: bytes,
      timeout,
    }),
})
