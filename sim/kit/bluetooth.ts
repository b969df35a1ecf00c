import type { BluetoothApi } from '../../src/platform/kit/bluetoothApi'
import type { HealthPillowApi } from '../../src/platform/kit/bluetoothMonitors'
import type { Family, PhoneEnd } from '../devices/commands'
import type { Device } from '../devices/device'
import { Refused } from '../faults'
import type { BluetoothObject } from '../models'
import { needBluetooth } from './adapter'
import { callbacksOf } from './callbacks'
import { Link } from './link'
import type { KitObject } from './offers'
import { BLE_RET, type KitPage, linkStates, noAnswer } from './page'
import { each } from './strict'
import { type NightSource, transfer } from './transfer'

const CONNECT_TIME = 500
const CONNECT_TIMEOUT = 10_000

/** The operations that a kit object offers for the connected device. `name` is the name of that object. */
export const operations = <Played extends Device>(
  page: KitPage,
  name: KitObject,
  link: Link,
  commands: Record<string, (device: Played, sent: never, by: PhoneEnd) => unknown>,
) =>
  each(commands, (operation: string) => (record: Parameters<typeof page.call>[1]) => {
    const { device } = link
    const carryOut = (sent: object) => {
      if (!device) throw new Refused(BLE_RET.status.fail)
      device.receive(operation, sent)
      return commands[operation](device as Played, sent as never, link.phone)
    }
    page.call(`${name}.${operation}`, record, carryOut, { arrives: () => link.device === device, device })
  })

/** A Bluetooth object of the kit: one connection, and the operations of a device family. */
export function bluetoothApi<Played extends Device, Api extends BluetoothApi>(
  page: KitPage,
  name: BluetoothObject,
  { commands, registrations }: Family<Played, Api>,
  /** Calls that transfer stored nights. */
  transfers: Record<string, NightSource<Played>> = {},
) {
  const { phone, devices, dialect, errors, faults } = page.world
  const { connected, disconnected } = linkStates(dialect)
  const stateOf = (isUp: boolean) => (isUp ? connected : disconnected)
  const { members, hear } = callbacksOf(page, name, registrations)
  const link = new Link(page.listeners(), hear)
  page.links.set(name, link)
  /** The number of the latest attempt to connect. Only that one may open the link. */
  let attempts = 0
  let hasLargeMtu = true

  const nearby = (address: string) => devices.all.find(({ radio }) => radio.advertise()?.deviceId === address)
  /** Refuses when the device can't be connected. When it isn't in range the call is never answered and times out. */
  function reach(address: string) {
    needBluetooth(page)
    const device = nearby(address)
    if (device && device.model.bluetooth !== name) {
      errors.push(`${name} does not speak to ${device.name}`)
      throw new Refused(BLE_RET.status.fail)
    }
    if (!device) return noAnswer()
  }

  const api: BluetoothApi & Pick<HealthPillowApi, 'initConfig'> = {
    connectDevice(address, timeout = CONNECT_TIMEOUT, answer) {
      link.close()
      const attempt = ++attempts
      const handler = (code: number) => {
        const wanted = code === BLE_RET.status.suc && attempt === attempts
        // Meanwhile Bluetooth may be off, and the device out of range or connected to another phone.
        const device = wanted && phone.switches.bluetooth && nearby(address)
        if (device) link.open(device)
        const isUp = link.device?.state.deviceMac === address
        answer(dialect.terse ? (isUp ? BLE_RET.status.suc : BLE_RET.status.fail) : isUp)
      }
      const options = { takes: CONNECT_TIME, device: nearby(address) }
      page.call(`${name}.connectDevice`, { timeout, handler }, () => reach(address), options)
    },
    closeConnection: link.close,
    initConfig({ mtu }) {
      hasLargeMtu = mtu
    },
    getConnectionState: () => stateOf(!!link.device),
    onBLEConnectionStateChange: (address, hear) =>
      link.changes.add((changed, isUp) => changed === address && !faults.losesAll && hear(stateOf(isUp))),
    removeConnectionStateListener: link.changes.remove,
  }
  const transferOf = (call: string) => transfer(page, `${name}.${call}`, () => link.device, transfers[call])
  const object = { ...api, ...operations(page, name, link, commands), ...members, ...each(transfers, transferOf) }
  Object.defineProperties(object, {
    mtu: { configurable: true, get: () => (link.device && hasLargeMtu ? 185 : 23) },
    DEVICE_CONNECTION_STATE: { configurable: true, get: () => !!link.device },
  })
  return object as unknown as Api
}
