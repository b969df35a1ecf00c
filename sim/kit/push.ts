import type { PushApi } from '../../src/platform/kit/firmware'
import { every } from '../clock'
import { Refused } from '../faults'
import type { KitObject } from './offers'
import { BLE_RET, type KitPage } from './page'

const INTERRUPTED = 1
const STEP = 10

/** The phone sends files to lamps over classic Bluetooth, also when the page has no connection to them. */
export function pushApi(page: KitPage, name: KitObject): PushApi {
  const { clock, devices, phone } = page.world
  /** The firmware version that was named when phone and lamp were paired, by the lamp's address. */
  const bonds = new Map<string, string>()
  const find = (address: string) => {
    const device = devices.all.find(({ state }) => state.deviceMac === address)
    return phone.switches.bluetooth && device?.state.powered && device.state.inRange ? device : undefined
  }

  return {
    createBond(_, address, version, handler) {
      page.call(`${name}.createBond`, { handler }, () => {
        if (!find(address)) throw new Refused(BLE_RET.status.fail)
        bonds.set(address, version)
      })
    },
    sendDataByTraditionalBT(_name, address, _service, file, hear) {
      const version = bonds.get(address)
      let progress = 0
      const tell = (report: object) => page.tell(`${name}.sendDataByTraditionalBT`, report, hear)
      const stop = every(clock, 200, () => {
        const device = find(address)
        progress += STEP
        if (page.closed || !device || !version) {
          stop()
          return tell({ status: INTERRUPTED, progress: 0 })
        }
        if (progress === 100) {
          stop()
          device.bluetoothUpdate.takeWhole(version, file)
        }
        tell({ status: 0, progress })
      })
    },
  }
}
