/*
 * Simulates the phone's Bluetooth adapter for one page: switching it on, reading its state and
 * scanning. `initBle` has to succeed first, since scans and connections depend on the flag that it
 * sets on the page. A scan runs on the world's clock and sends what the radios advertise through
 * the page, so that faults also apply to it.
 */
import type { BluetoothAdapter, FoundDevice } from '../../src/platform/kit/bluetoothApi'
import { every } from '../clock'
import { Refused } from '../faults'
import { BLE_RET, type KitPage } from './page'

const REPORTS_EVERY = 500

/** A Bluetooth scan. It reports every device in range again and again. */
class Search {
  running = false
  private end = () => {}

  constructor(private readonly page: KitPage) {}

  start(milliseconds: number | undefined, found: (device: FoundDevice) => unknown) {
    const { clock, devices } = this.page.world
    // A new scan replaces the one that is running, whose timers would otherwise go on.
    this.stop()
    this.running = true
    const { terse } = this.page.world.dialect
    const given = ({ advertisData, ...device }: FoundDevice) => ({
      ...device,
      advertisData: terse ? new Uint8Array(advertisData).buffer : advertisData,
    })
    const hear = (device: FoundDevice) => {
      // A report can arrive late, when its scan has been stopped or replaced. `end` is different
      // for each scan, so the comparison drops such a report. A handler ends the scan by returning
      // exactly `true`.
      if (this.end === end && found(device) === true) this.stop()
    }
    const stopReports = every(clock, REPORTS_EVERY, () => {
      for (const { radio } of devices.all) {
        const device = radio.advertise()
        if (device) this.page.tell('pillowBleApi.scanBleDevices', given(device), hear)
      }
    })
    // Without a duration, or with 0, the scan goes on until it is stopped.
    const limit = milliseconds && clock.setTimeout(() => this.stop(), milliseconds)
    const end = () => {
      stopReports()
      clock.clearTimeout(limit)
    }
    this.end = end
  }

  stop() {
    this.end()
    // Makes a second `stop` harmless.
    this.end = () => {}
    this.running = false
  }
}

/** A page that hasn't started Bluetooth can't find or connect any device. */
export function needBluetooth(page: KitPage) {
  if (!page.isBluetoothStarted) throw new Refused(BLE_RET.status.fail)
}

/** The phone's own Bluetooth. */
export function adapterApi(page: KitPage): BluetoothAdapter {
  const { phone } = page.world
  const search = new Search(page)
  page.searches.push(search)
  return {
    initBle: (_, _ask, handler) =>
      page.call('pillowBleApi.initBle', { handler }, () => {
        // Set before the check, so that a failed start also takes back an earlier successful one.
        page.isBluetoothStarted = phone.switches.bluetooth
        needBluetooth(page)
      }),
    getBluetoothAdapterState: (answer) => answer(Number(phone.switches.bluetooth)),
    onBluetoothAdapterStateChange: page.bluetooth.add,
    scanBleDevices: (milliseconds, _, found) => page.isBluetoothStarted && search.start(milliseconds, found),
    stopBluetoothDevicesDiscovery: () => search.stop(),
  }
}
