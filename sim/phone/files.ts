/*
 * Answers the page's requests to list, download and move files, which exist only as paths in two
 * lists in the phone's memory. Transfers take time on the world's clock, in proportion to their
 * length, and failures are thrown as `Refused`.
 */
import type { Clock } from '../clock'
import { FAILED, Refused, SWITCHED_OFF } from '../faults'
import { download, fileLength } from '../server/files'
import type { SomeAnswers } from './topics'

const PARTS = 5
/** Bytes per millisecond. */
const DOWNLOAD_SPEED = 1000

const pass = (clock: Clock, milliseconds: number) =>
  new Promise<void>((resolve) => void clock.setTimeout(resolve, milliseconds))

/** `memory.files[1]` is the app's own storage, `memory.files[2]` the installed package. */
export const files = {
  'file/exist': ({ data }, phone) => ({
    data: data.map(({ filePath }) => ({ exist: Number(phone.memory.files[1].includes(filePath)) })),
  }),
  /** The file is stored only when it is complete. */
  async 'file/download'({ id, sourceURL, destinationPath }, phone) {
    const length = fileLength(sourceURL)
    if (!length) throw new Refused(FAILED)
    for (let part = 0; part <= PARTS; part++) {
      // Checked before each of the six reports, so a network lost during a wait refuses the
      // download and stores nothing.
      if (!phone.reachesInternet) throw new Refused(SWITCHED_OFF)
      phone.notify('file/download/progress', { id, progress: (100 * part) / PARTS })
      // A file of 500,000 bytes waits 100 ms five times, with reports at 0, 20, 40, 60, 80 and 100
      // percent.
      if (part < PARTS) await pass(phone.world.clock, length / DOWNLOAD_SPEED / PARTS)
    }
    const stored = phone.memory.files[1]
    if (!stored.includes(destinationPath)) stored.push(destinationPath)
  },
  async 'device/downloadUpgradePacket'({ url }, phone) {
    const bytes = download(url)
    if (!bytes) throw new Refused(FAILED)
    await pass(phone.world.clock, bytes.length / DOWNLOAD_SPEED)
    if (!phone.reachesInternet) throw new Refused(SWITCHED_OFF)
    // `send` in the phone turns answers into JSON, which writes a plain array as a list but a
    // typed array as an object with index keys.
    return { data: Array.from(bytes) }
  },
  'device/upgradeTd640W': () => {},
  'file/move': ({ sourceFilePath, destinationFilePath }, phone) => {
    const source = phone.memory.files[2]
    if (!source.includes(sourceFilePath)) throw new Refused(FAILED)
    source.splice(source.indexOf(sourceFilePath), 1)
    phone.memory.files[1].push(destinationFilePath)
  },
} satisfies SomeAnswers
