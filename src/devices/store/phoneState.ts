import { onForegroundChange, phone } from '../../platform/bridge/phone'
import type { PlayerState } from '../../platform/bridge/topics'
import { kit } from '../../platform/kit/kit'
import { useRoot } from './root'

/** The kit reports the phone's network to a socket without an address, for the life of the page. */
export function followNetwork() {
  const store = useRoot()
  ;new (kit().SocketClient)().onNetworkState((reachable) => {
    store.networkState = reachable
  })
}

/** What the phone's music player does. 0 and 3 mean that it plays. */
export function notePlayer({ id, state }: PlayerState) {
  const { musicInfo } = useRoot()
  musicInfo.playing = state === 0 || state === 3
  if (musicInfo.playing && id) musicInfo.musicId = id
}

async function readTimeMode() {
  const answer = await phone.ask('other/timeMode')
  if (answer.ok) useRoot().timeMode = answer.data.mode
}

/** Asks the adapter itself: that Bluetooth went off may never have been told. */
export function readBluetooth() {
  const { pillowBleApi: adapter, BLE_RET } = kit()
  adapter.getBluetoothAdapterState((state) => {
    useRoot().bleEnable = state === BLE_RET.bleStatus.available
  })
}

/** Bluetooth, clock format, volume, music and foreground, as the phone has them. */
export function followPhone() {
  const store = useRoot()
  readBluetooth()
  kit().pillowBleApi.onBluetoothAdapterStateChange((on) => {
    store.bleEnable = on
  })
  onForegroundChange((foreground) => {
    store.foreground = foreground
    // The phone's settings may have changed meanwhile.
    if (foreground) readTimeMode()
  })
  readTimeMode()
  phone.ask('system/getVolume').then((answer) => {
    if (answer.ok) store.systemVolume = answer.data.volume
  })
  phone.on('system/volumeChanged', ({ volume }) => {
    store.systemVolume = volume
  })
  phone.on('audioPlay/changed', notePlayer)
}
