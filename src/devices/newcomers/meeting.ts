import {
  type BluetoothApi,
  type BluetoothDeviceInfo,
  type FoundDevice,
  type InfoCall,
  type WifiJoiningApi,
  wifiSetup,
} from '../../platform/kit/bluetoothApi'
import { BluetoothLink } from '../links/overBluetooth'
import { isSame, type Newcomer, readNewcomer } from './newcomer'

interface Meeting {
  who: Newcomer
  link: BluetoothLink<WifiJoiningApi>
  /** What it has told of itself. */
  info?: BluetoothDeviceInfo
}

/** A device may pass several screens on its way home, and keeps its link meanwhile. There is one at a time. */
let meeting: Meeting | undefined

/** The link is closed, and the device can be found again. */
export function part() {
  meeting?.link.end()
  meeting = undefined
}

/** Whoever goes on with the same device finds the link as it was left. */
export function meet(who: Newcomer, api: () => BluetoothApi, asksWho: InfoCall = 'getDeviceInfo'): Meeting {
  if (meeting && isSame(meeting.who, who)) return meeting
  part()
  const speech = {
    api: api as () => WifiJoiningApi,
    readers: wifiSetup,
    asksWho: asksWho as 'getDeviceInfo',
    isIt: (found: FoundDevice) => isSame(readNewcomer(found), who),
    logIn: async (_: WifiJoiningApi, info: BluetoothDeviceInfo) => {
      begun.info = info
      return true
    },
  }
  const begun: Meeting = { who, link: new BluetoothLink({ ...who, deviceId: '' }, speech, who.address) }
  meeting = begun
  return begun
}
