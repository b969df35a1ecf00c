/*
 * Lets a page find a lamp by name in the phone's Wi-Fi network, talk to it over a socket and
 * update its firmware. `search` gives the address, and `over` looks the lamp up again by the
 * socket's address for each operation, so a lamp that is off or restarting refuses. `fetch`
 * changes the lamp's state with timers, which the page follows through `getUpgradeProgress`.
 */
import type { AromaLanApi, HomeSearch, TallorCommonLan } from '../../src/platform/kit/homeNetwork'
import type { SocketClient } from '../../src/platform/kit/sockets'
import type { Device } from '../devices/device'
import { Refused } from '../faults'
import { BLE_RET, type KitPage, noAnswer } from './page'
import { callOver } from './sockets'

const WIFI = 2
const STEP_TIME = 3000
/** How long the lamp still reports the end of the update. The app asks every three seconds. */
const REPORTS_END = 3500
const RESTART_TIME = 15_000
/** Milliseconds of an update, by its `updateType`. Type 0 reports its progress instead. */
const UPDATE_TIME = [0, 30_000, 48_000]

/** Lamps that a phone in the same Wi-Fi network reaches directly, without the device server. */
export function homeNetwork(page: KitPage) {
  const { clock, devices, phone } = page.world
  const find = (ip: string) =>
    devices.all.find(({ model, state }) => model.home?.ip === ip && state.powered && !state.bluetoothUpdate.away)

  const search: HomeSearch = {
    sendMulticast(_group, _port, name, _kind, found) {
      const handler = (status: number, data: unknown) => found({ status, data })
      page.call('tallorTcpNative.sendMulticast', { handler }, () => {
        const device = devices.all.find(({ state }) => state.deviceName === name)
        const ip = device?.model.home?.ip ?? ''
        // A phone off the Wi-Fi, or a lamp that is unknown, off or restarting, leads to a timeout
        // and not to a refusal.
        return phone.switches.network === WIFI && find(ip) ? { ip } : noAnswer()
      })
    },
  }
  const over = (socket: SocketClient, name: string, record: Parameters<typeof page.call>[1], work: Work) =>
    callOver(page, socket, name, record, (sent) => {
      const lamp = find(socket.ip)
      if (!lamp) throw new Refused(BLE_RET.status.fail)
      return work(lamp, sent)
    })
  const login = (socket: SocketClient): TallorCommonLan => ({
    loginByUser: (record) => over(socket, 'tallorCommonLan.loginByUser', record as never, () => undefined),
  })

  /** The lamp downloads the file, reports its progress, and restarts. */
  function fetch(lamp: Device, newVersion: number, updateType: number) {
    const { firmware, bluetoothUpdate } = lamp.state
    // 215 becomes the version "2.15". While `next` is filled, `getUpgradeProgress` reports status
    // 1.
    Object.assign(firmware, { next: (newVersion / 100).toFixed(2), progress: 0 })
    const restart = () => {
      // A broken update still restarts the lamp but leaves the old version in place.
      if (!firmware.breaks) lamp.state.version = firmware.next
      Object.assign(firmware, { next: '', progress: 0, breaks: false })
      bluetoothUpdate.away = true
      clock.setTimeout(() => Object.assign(bluetoothUpdate, { away: false }), RESTART_TIME)
    }
    // Adds two percent every three seconds: type 0 starts at once, reaches 100 after 147 seconds
    // and restarts 3.5 seconds later.
    const goOn = () => {
      firmware.progress += 2
      if (firmware.progress < 100) clock.setTimeout(goOn, STEP_TIME)
      else clock.setTimeout(restart, REPORTS_END)
    }
    // Types 1 and 2 wait 30 or 48 seconds with the progress at 0, then restart. The 0 of type 0 is
    // falsy and so picks `goOn`, but `??` keeps it as the delay. A type outside the table also
    // picks `goOn`, after three seconds.
    clock.setTimeout(UPDATE_TIME[updateType] ? restart : goOn, UPDATE_TIME[updateType] ?? STEP_TIME)
  }
  const lamp = (socketClient: SocketClient): AromaLanApi => {
    const operation = (name: string, work: Work) => (record: object) =>
      over(socketClient, `aromaLanApi.${name}`, record as never, work)
    // The version is rounded because 100 * 1.15 comes out just below 115.
    return {
      getSystemInfo: operation('getSystemInfo', ({ state }) => ({ currentVersion: Math.round(100 * +state.version) })),
      getUpgradeProgress: operation('getUpgradeProgress', ({ state: { firmware } }) => ({
        upgradeStatus: Number(firmware.next !== ''),
        seek: firmware.progress,
      })),
      uploadFirewareSummery: operation('uploadFirewareSummery', (lamp, sent) => {
        const { newVersion, updateType } = sent as { newVersion: number; updateType: number }
        fetch(lamp, newVersion, updateType)
      }),
    }
  }
  return { search, login, lamp }
}
type Work = (lamp: Device, sent: object) => unknown
