import type { Control, Thing } from '../things'
import type { Device } from './device'

/** What a twin adds to its device's card in the panel: its state, its shape and its controls. */
export type OwnCard = Partial<Pick<Thing, 'state' | 'shape' | 'controls'>>

function state({ state, model, online, radio }: Device, more: OwnCard['state']): string {
  if (!state.powered) return model.battery ? 'switched off' : 'without power'
  if (model.server && !online) return 'offline'
  return more?.() || (model.server ? 'online' : radio.linked ? 'linked to a phone' : 'on')
}

const power = (device: Device): Control => ({
  kind: 'switch',
  name: device.model.battery ? 'Switched on' : 'Power plug',
  value: () => device.state.powered,
  set: (on) => (on ? device.plugIn() : device.pullPlug()),
})

const battery = (device: Device): Control => ({
  kind: 'slider',
  name: 'Battery',
  min: 0,
  max: 100,
  unit: '%',
  value: () => device.state.battery,
  set: (percent) => device.charge(percent),
})

const overBluetooth = (device: Device): Control[] => [
  { kind: 'switch', name: 'Near the phone', value: () => device.state.inRange, set: (near) => device.carry(near) },
  {
    kind: 'switch',
    name: 'Held by another phone',
    value: () => device.radio.heldElsewhere,
    set: (held) => device.radio.holdElsewhere(held),
  },
  {
    kind: 'switch',
    name: 'Phone leaves the room during the next transfer',
    value: () => device.state.losesPhone,
    set: (loses) => {
      device.state.losesPhone = loses
    },
  },
]

/** Makes it open its own Wi-Fi network. The button's name is what the app tells the user to do. */
const openNetwork = ({ model, wifi }: Device): Control => ({
  kind: 'button',
  name: model.twin === 'monitor' ? 'Snap its cover on again' : 'Press its Wi-Fi key',
  press: () => wifi.forget(),
})

const overServer = (device: Device): Control[] => [
  ...(device.model.opens ? [openNetwork(device)] : []),
  { kind: 'button', name: 'Break its connection', press: () => device.breakConnection() },
  {
    kind: 'switch',
    name: 'Next update fails',
    value: () => device.state.firmware.breaks,
    set: (breaks) => {
      device.state.firmware.breaks = breaks
    },
  },
]

/** The device's card in the panel. `owners`: the nicknames of the users who have bound it. */
export const deviceCard = (device: Device, owners: () => string[], more: OwnCard = {}): Thing => ({
  name: device.name,
  state: () => `${owners().join(' and ') || 'not bound'}: ${state(device, more.state)}`,
  shape: more.shape,
  controls: [
    ...(more.controls ?? []),
    power(device),
    ...(device.model.battery ? [battery(device)] : []),
    ...(device.model.bluetooth ? overBluetooth(device) : []),
    ...(device.model.server ? overServer(device) : []),
  ],
})
