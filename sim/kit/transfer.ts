import type { StoredNight, Transfer } from '../../src/platform/kit/storedNights'
import type { Device } from '../devices/device'
import { Refused } from '../faults'
import { BLE_RET, type KitPage } from './page'

const NIGHT_TIME = 300

type Record = Parameters<Transfer>[0]

/** How a call transfers nights. */
export interface NightSource<Played> {
  take(monitor: Played, record: Record): StoredNight[]
  /** At the end all nights come once more, as one list. */
  atEnd?: true
}

/**
 * A monitor transfers its nights one by one, until the phone stops it or the connection is lost. With `atEnd` a terse
 * kit gives only the list at the end.
 */
export function transfer<Played extends Device>(
  page: KitPage,
  name: string,
  linked: () => Device | undefined,
  { take, atEnd }: NightSource<Played>,
): Transfer {
  return (record) => {
    const { clock } = page.world
    const monitor = linked()
    const { summaryHandle, everyReportHandle, completion } = record

    function next(list: StoredNight[], place: number) {
      if (page.closed) return
      if (linked() !== monitor) return completion(BLE_RET.status.fail)
      if (place === list.length) return completion(BLE_RET.status.suc, atEnd ? list : undefined)
      const isSilent = atEnd && page.world.dialect.terse
      const goesOn = isSilent || everyReportHandle(place, list.length, list[place]) !== false
      monitor?.pieceTransferred()
      if (goesOn) clock.setTimeout(() => next(list, place + 1), NIGHT_TIME)
      else completion(BLE_RET.status.suc)
    }

    page.world.faults.answer<StoredNight[]>(
      name,
      () => {
        if (!monitor) throw new Refused(BLE_RET.status.fail)
        return take(monitor as Played, record)
      },
      (given) => {
        if (given instanceof Refused) return completion(given.status)
        // A fault may have removed the list.
        const list = Array.isArray(given) ? given : []
        summaryHandle(list.length)
        next(list, 0)
      },
    )
  }
}
