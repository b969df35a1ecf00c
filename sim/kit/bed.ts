import type { BedApi, BedMode } from '../../src/platform/kit/bedApi'
import type { Bed } from '../devices/monitors/bed'
import { bedsNearby, type PlayedBedApi } from '../devices/monitors/bedNearby'
import { bluetoothApi } from './bluetooth'
import type { KitPage } from './page'

/** These return a promise, which also resolves when the bed refuses. */
const promising = ['getWorkMode', 'telecontrol', 'getSnoreMeddle'] as const
type Handled = (record: object) => void

/** Passes on only the fields that have changed since the last report. */
function inShort(hear: (mode: BedMode) => void) {
  let last: BedMode = {}
  return (mode: BedMode) => {
    const changes = Object.entries(mode).filter(([name, value]) => last[name as keyof BedMode] !== value)
    last = mode
    hear(Object.fromEntries(changes))
  }
}

/** Only the motion bed's object returns promises, and only it has events. */
export function bedApi(page: KitPage): BedApi {
  const api = bluetoothApi<Bed, PlayedBedApi>(page, 'fjr350BleApi', bedsNearby)
  page.world.faults.names.add('fjr350BleApi.registerWorkMode')
  const promised = promising.map((name) => {
    const operation = api[name] as unknown as Handled
    const promise = (record: object) =>
      new Promise((resolve) => {
        const handler = (code: number, data: unknown) => {
          const err = code ? { code, err: name } : undefined
          resolve(page.world.dialect.terse ? { err, data } : { code, err, data })
        }
        operation({ ...record, handler })
      })
    return [name, promise]
  })
  const genKey = (kind: number, name: string) => `${kind}_${name}`
  const deviceType = 58
  const $event: BedApi['$event'] = {
    genKey,
    on: (key, hear) =>
      key === genKey(deviceType, 'workMode') && api.registerWorkMode(page.world.dialect.terse ? inShort(hear) : hear),
  }
  return Object.assign(api, Object.fromEntries(promised), { deviceType, $event })
}
