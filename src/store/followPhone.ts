import { onForegroundChange, phone } from '../platform/bridge/phone'
import type { PlayerState } from '../platform/bridge/topics'
import { bus } from '../platform/events/bus'
import { kit } from '../platform/kit/kit'
import { hasNetwork } from '../platform/kit/phoneWifi'
import { useRoot } from './root'

/** The kit reports changes of the phone's network to a socket without an address, as long as the page lives. */
export function followNetwork() {
  const store = useRoot()
  const note = (reachable: boolean) => {
    store.networkState = reachable
    bus.emit('network', reachable)
  }
  store.networkState = hasNetwork()
  ;new (kit().SocketClient)().onNetworkState(note)
  // A locked phone may have missed a change.
  onForegroundChange((foreground) => foreground && hasNetwork() !== store.networkState && note(hasNetwork()))
}

/** Stores what the phone's music player does. 0 and 3: playing. */
export function notePlayer({ id, state }: PlayerState) {
  const { musicInfo } = useRoot()
  musicInfo.playing = state === 0 || state === 3
  if (musicInfo.playing && id) musicInfo.musicId = id
}

/** Returns false if the player doesn't answer. */
export async function readPlayer(): Promise<boolean> {
  const player = await phone.ask('audioPlay/info')
  if (player.ok) notePlayer(player.data)
  return player.ok
}

async function readTimeMode() {
  const answer = await phone.ask('other/timeMode')
  if (answer.ok) useRoot().timeMode = answer.data.mode
}

/** Asks the adapter itself, because it may not have reported that Bluetooth was switched off. */
export function readBluetooth() {
  const { pillowBleApi: adapter, BLE_RET } = kit()
  adapter.getBluetoothAdapterState((state) => {
    useRoot().bleEnable = state === BLE_RET.bleStatus.available
  })
}

/** Keeps Bluetooth, clock format, volume, music and foreground in the store up to date. */
export function followPhone() {
  const store = useRoot()
  readBluetooth()
  kit().pillowBleApi.onBluetoothAdapterStateChange((on) => {
    store.bleEnable = on
  })
  onForegroundChange((foreground) => {
    store.foreground = foreground
    if (!foreground) return
    // Settings and music may have changed meanwhile, and a locked phone may have missed that.
    readTimeMode()
    readBluetooth()
    readPlayer()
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
