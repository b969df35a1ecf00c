/*
 * Builds the controls of a bed monitor that is reached through the device server. The sleep
 * listener, the live data, the nights and the firmware update all share one link. Each callback is
 * registered inside `whileConnected`, and the function given to it returns the matching
 * unregistration. `byInternet` also receives a function that stops live data, because a monitor
 * that is still sending them would refuse the upgrade.
 */
import { type LiveData, type MonitorTcpApi, monitorTcp, recordingSince } from '../../../platform/kit/monitorTcpApi'
import { pushListener } from '../../../platform/kit/tcpApi'
import type { BoundDevice } from '../../../platform/server/deviceRecords'
import type { MakeControls } from '../../capabilities/controls'
import type { Monitor } from '../../capabilities/monitor'
import { byInternet } from '../../firmware/byInternet'
import { getDeviceConfig } from '../../kinds/registry'
import { sideOf } from '../../links/address'
import { overDeviceServer, type ServerConnection } from '../../links/overDeviceServer'
import { reportSleep } from '../../music/asleep'
import { nights, ownSideOf } from './nights'

declare module '../../kinds/deviceConfig' {
  interface Families {
    wifiMonitors: OverDeviceServer<'R600TcpApi' | 'R645WTcpApi' | 'K650TVSTcpApi'>
  }
}

/** The value of `sleepAidFlag` when the user has fallen asleep. */
const ASLEEP = 0

/** What a monitor on Wi-Fi can do. */
export function wifiMonitor(device: BoundDevice, link: ServerConnection<MonitorTcpApi>) {
  const { twoSided } = getDeviceConfig(device.deviceType)

  link.whileConnected((client) => {
    const id = client.registerDeviceStatusFlagCallback(
      pushListener(monitorTcp.registerDeviceStatusFlagCallback, device, ({ sleepAidFlag }) => {
        if (sleepAidFlag === ASLEEP) reportSleep(device.deviceType)
      }),
    )
    return () => client.unRegisterDeviceStatusFlagCallback(id)
  })

  const followLive: Monitor['followLive'] = (side, listener, fail) =>
    link.whileConnected((client) => {
      // Reads just the first entry of `realDataList`; an empty list is dropped. If side 1 of a
      // two-sided monitor is followed, a message with `serialNumber` 0 is dropped as well. A
      // one-sided monitor's number isn't compared.
      const pass = ({ serialNumber, realDataList: [reading] }: LiveData) => {
        // For a moment there may still be readings of the other side.
        if (!reading || (twoSided && serialNumber !== side)) return
        const { eTemp, eWet, ...rest } = reading
        listener({ ...rest, temperature: eTemp, humidity: eWet })
      }
      const id = client.registerRealDataCallback(pushListener(monitorTcp.registerRealDataCallback, device, pass))
      // Asked after the callback is registered, so that the first reading already finds a
      // listener. A refused start calls `fail`, but leaves the callback registered.
      link.ask('startRealData', sideOf(device, side)).then(({ ok }) => ok || fail?.())
      return () => {
        client.unregisterRealDataCallback(id)
        // Live data end with their connection.
        if (link.state === 'connected') link.ask('stopRealData', sideOf(device, side))
      }
    })

  const monitor: Monitor = {
    link,
    followLive,
    async recordingSince(side) {
      const answer = await link.ask('getDeviceCollectStatus', sideOf(device, side))
      return answer.ok ? recordingSince(answer.data) : undefined
    },
    ...nights(link, device),
  }
  // `byInternet` calls this right before its order, without waiting for an answer. The side is
  // looked up at that moment, not when the controls are made.
  const stopLive = () => void link.ask('stopRealData', sideOf(device, ownSideOf(device)))
  return { link, monitor, firmware: byInternet(link, device, stopLive) }
}

const controls: MakeControls = (device) => wifiMonitor(device, overDeviceServer(device, monitorTcp))

export default controls
