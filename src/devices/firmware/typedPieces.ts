import type { FirmwareApi } from '../../platform/kit/firmware'
import { ask } from '../../platform/kit/kit'
import { done } from '../../platform/result'
import type { TakesPieces } from './inPieces'

/** The numbers of the two messages; only clip-on monitors compare checksums. */
const messages = {
  clipOn: { summary: 82, piece: 83 },
  lamp: { summary: 81, piece: 82 },
}

/** Clip-on monitors and lamps take a file in the same way. */
export const typedPieces = (api: () => FirmwareApi, kind: keyof typeof messages): TakesPieces => ({
  patience: 8000,
  async announce({ devVer, ...sums }, length) {
    const { crcDes, crcBin } = kind === 'clipOn' ? sums : { crcDes: 0, crcBin: 0 }
    const version = Math.round(100 * parseFloat(devVer))
    const summary = { msgType: messages[kind].summary, version, length, crcDes, crcBin }
    const answer = await ask(api(), 'sendUpgradeSummary', summary)
    return answer.ok ? done(0) : answer
  },
  take: ({ offset, bytes, timeout }) =>
    ask(api(), 'sendUpgradeDetail', {
      msgType: messages[kind].piece,
      offset,
      length: bytes.length,
      content: bytes,
      timeout,
    }),
})
