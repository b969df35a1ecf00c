import type { BluetoothApi } from '../src/platform/kit/bluetoothApi'
import type { Kit } from '../src/platform/kit/kit'

/** Objects of the device kit for Bluetooth devices. */
export type BluetoothObject = { [Name in keyof Kit]: Kit[Name] extends BluetoothApi ? Name : never }[keyof Kit]
/** Classes of the device kit for devices on the device server. */
export type ServerObject = Extract<keyof Kit, `${string}TcpApi`>

/** What all devices of one kind have in common. */
export interface Model {
  /** `deviceType` on every border. */
  code: number
  /** Serial number of the first device of this kind. */
  serial: string
  /** "1.05" by default. */
  version?: string
  /** Its name in the panel beside the phone. */
  name: string

  /** The class that plays it, by its name in `devices/twins.ts`. Without one it only has an identity. */
  twin?: 'monitor' | 'bluetoothMonitor' | 'musicPillow' | 'bed' | 'wifiLamp' | 'musicLamp' | 'clockLamp' | 'aromaLight'
  /** The kit objects with which a phone reaches it. */
  bluetooth?: BluetoothObject
  server?: ServerObject
  /** It advertises this name over Bluetooth, and its address instead of the serial number. */
  radioName?: string
  /** It runs on a battery. */
  battery?: true

  /** How many people can sleep on it. */
  sides?: 1 | 2
  /** What a monitor measures besides heart, breath and movement. */
  notices?: ('air' | 'heartbeats' | 'snoring')[]
  /** It detects the snoring of only one side at a time. */
  oneSnorer?: true
  /** It is clipped to the pillow, and works only in certain hours. */
  clipOn?: true
  /** Until it is set up it opens its own Wi-Fi network: the network's name, and the device's address in it. */
  opens?: { name: string; ip: string; port: number }
  /** Its address in the home network, where phones can reach it directly. */
  home?: { ip: string }
  /** It switches its Bluetooth off when it has connected to Wi-Fi. */
  leavesBluetooth?: true

  /** It scents the bedroom. */
  aroma?: true
  /** A lamp that plays sounds and shows the time. */
  speaker?: true
  /** The ids on the server of its first sounds. */
  sounds?: { alarm: number; sleep: number }
  /** It keeps an incomplete firmware until the phone connects again and sends the rest. */
  keepsPieces?: true
  /** The firmware that the server offers for it. */
  newer?: { version: string; text: string }
}

/** Every kind of device, by the name of its constant in the device kit. Add a new kind here first. */
export const models = {
  TULME: {
    code: 10,
    serial: 'B100000000010',
    name: 'Clip-on monitor G730',
    battery: true,
    twin: 'bluetoothMonitor',
    bluetooth: 'g730BleApi',
    clipOn: true,
  },
  TULME2: { code: 16, serial: 'G736000000016', name: 'Clip-on monitor G736', battery: true, clipOn: true },
  TULME2T: {
    code: 17,
    serial: 'G736T00000017',
    name: 'Clip-on monitor G736T',
    battery: true,
    twin: 'bluetoothMonitor',
    bluetooth: 'g730tBleApi',
    newer: { version: '1.08', text: 'Keeps the time more exactly.' },
    clipOn: true,
    notices: ['air'],
  },
  W540A: {
    code: 46,
    serial: 'W540A00000046',
    name: 'Smart pillow W540A',
    battery: true,
    twin: 'bluetoothMonitor',
    bluetooth: 'w540aBleApi',
    newer: { version: '1.08', text: 'Notices sooner that somebody has got up.' },
  },
  K650T2: {
    code: 47,
    serial: 'K65T200000047',
    name: 'Monitor K650T-2',
    battery: true,
    twin: 'bluetoothMonitor',
    bluetooth: 'k650t2BleApi',
    notices: ['air'],
  },
  KM350: {
    code: 20482,
    serial: 'KM35000000082',
    name: 'Latex pillow KM350',
    battery: true,
    radioName: 'Hi-QRL4-7F3C522A1',
    twin: 'bluetoothMonitor',
    bluetooth: 'km350BleApi',
    keepsPieces: true,
    newer: { version: '1.42', text: 'Notices a turn in bed more reliably.' },
  },
  W318T: {
    code: 20483,
    serial: 'W35TH00000083',
    name: 'Health pillow W318T',
    battery: true,
    twin: 'bluetoothMonitor',
    bluetooth: 'w318tBleApi',
    keepsPieces: true,
    newer: { version: '1.08', text: 'Hears a quiet breath better.<br>The battery lasts longer.' },
  },
  W319T: {
    code: 60,
    serial: 'W39T000000060',
    name: 'Health pillow W319T',
    battery: true,
    twin: 'bluetoothMonitor',
    bluetooth: 'w318tBleApi',
    keepsPieces: true,
  },
  /** The same device as the W319T. Only the user knows that it lies under a mattress. */
  W319T_MATTRESS: {
    code: 20500,
    serial: 'W39T000000060',
    name: 'Health pillow W319T, under a mattress',
    battery: true,
  },
  W672M: {
    code: 20490,
    serial: 'W67M000000090',
    name: 'Music pillow W672M',
    battery: true,
    twin: 'musicPillow',
    bluetooth: 'w672mBleApi',
    keepsPieces: true,
    newer: { version: '1.08', text: 'Music ends more softly.' },
    sounds: { alarm: 31166, sleep: 31163 },
  },

  R600: {
    code: 38,
    serial: 'R600000000038',
    version: '1.50',
    name: 'Smart mattress R600',
    twin: 'monitor',
    bluetooth: 'r600BleApi',
    server: 'R600TcpApi',
    sides: 2,
    notices: ['air', 'heartbeats'],
    oneSnorer: true,
    newer: { version: '1.53', text: 'Better sleep stages.<br>Small repairs.' },
  },
  R645W: {
    code: 52,
    serial: 'R645W00000052',
    version: '1.10',
    name: 'Bedding module R6452W',
    twin: 'monitor',
    bluetooth: 'r645wBleApi',
    server: 'R645WTcpApi',
    sides: 2,
    notices: ['heartbeats'],
    oneSnorer: true,
  },
  K650TVS2: {
    code: 37,
    serial: 'K65TVS00000037',
    version: '1.03',
    name: 'Monitor K650TVS-2',
    twin: 'monitor',
    server: 'K650TVSTcpApi',
    opens: { name: 'NorvEl K650TVS ', ip: '192.168.0.1', port: 65532 },
    notices: ['air'],
    newer: { version: '1.05', text: 'Finds its Wi-Fi network again faster.' },
  },
  K650TVS3: {
    code: 20489,
    serial: 'KTV3000000089',
    version: '1.20',
    name: 'Monitor K650TVS-3',
    twin: 'monitor',
    bluetooth: 'k650tvs3BleApi',
    server: 'K650TVSTcpApi',
    notices: ['air', 'heartbeats'],
    leavesBluetooth: true,
  },
  FJR350: {
    code: 58,
    serial: 'FJR0000000058',
    name: 'Motion bed FJR350',
    twin: 'bed',
    bluetooth: 'fjr350BleApi',
    server: 'Fjr350TcpApi',
    sides: 2,
    notices: ['heartbeats', 'snoring'],
  },

  QL461: {
    code: 40,
    serial: 'QL46100000040',
    name: 'Wi-Fi lamp QL461',
    twin: 'wifiLamp',
    server: 'QL461TcpApi',
    opens: { name: 'QL461-', ip: '192.168.4.1', port: 65533 },
  },
  QL461A: {
    code: 41,
    serial: 'QL46A00000041',
    version: '1.12',
    name: 'Wi-Fi lamp QL461A',
    twin: 'wifiLamp',
    server: 'QL461TcpApi',
    opens: { name: 'QL461A-', ip: '192.168.4.1', port: 65533 },
    speaker: true,
    sounds: { alarm: 31051, sleep: 31051 },
  },
  QL461E: {
    code: 44,
    serial: 'QL46E00000044',
    name: 'Wi-Fi lamp QL461E',
    twin: 'wifiLamp',
    bluetooth: 'ql461eBleApi',
    server: 'QL461TcpApi',
    opens: { name: 'QL461E-', ip: '192.168.4.1', port: 65533 },
  },
  QL471A: {
    code: 45,
    serial: 'QL47A00000045',
    name: 'Wi-Fi lamp QL471A',
    twin: 'wifiLamp',
    server: 'QL461TcpApi',
    opens: { name: 'QL471A-', ip: '192.168.4.1', port: 65533 },
    speaker: true,
    sounds: { alarm: 31051, sleep: 31051 },
  },
  VEY2_B: {
    code: 11,
    serial: 'QL80000000011',
    version: '2.04',
    name: 'Music lamp QL438B',
    twin: 'musicLamp',
    bluetooth: 'ql438bBleApi',
    sounds: { alarm: 31001, sleep: 30001 },
  },
  VEY_RVB: {
    code: 24,
    serial: 'RV35000000024',
    name: 'Aroma light RV2260-5',
    twin: 'aromaLight',
    bluetooth: 'rv22605Api',
    sounds: { alarm: 31001, sleep: 30001 },
    newer: { version: '1.08', text: 'The light wakes more gently.' },
  },
  VEY_RVB_7: {
    code: 25,
    serial: 'RV37000000025',
    name: 'Aroma lamp RV2260-7',
    twin: 'clockLamp',
    bluetooth: 'rv22607BleApi',
    aroma: true,
    speaker: true,
    sounds: { alarm: 31073, sleep: 31081 },
    newer: { version: '1.08', text: 'The display is darker at night.' },
  },
  TD640B: {
    code: 29,
    serial: 'TD9B000000029',
    name: 'Clock lamp TD640B',
    twin: 'clockLamp',
    bluetooth: 'td640bBleApi',
    speaker: true,
    sounds: { alarm: 31073, sleep: 31081 },
  },
  TD650W: {
    code: 53,
    serial: 'TD55W00000053',
    version: '1.42',
    name: 'Clock lamp TD650W',
    twin: 'clockLamp',
    bluetooth: 'td650wApi',
    server: 'TD650WTcpApi',
    speaker: true,
    sounds: { alarm: 31073, sleep: 31094 },
    newer: { version: '1.46', text: 'Softer alarm sounds.<br>Small repairs.' },
  },
  VEY1: { code: 2, serial: 'VEY0000000002', name: 'Lamp Vey' },
  PILLOW: { code: 3, serial: 'P100000000003', name: 'Pillow' },
  VEY_RVW: { code: 23, serial: 'RV33000000023', name: 'Wi-Fi aroma lamp', home: { ip: '192.168.1.23' } },
} satisfies Record<string, Model>

export type Kind = keyof typeof models

/** The device kit's constants: each code by its name with and without a prefix. */
export const DEVICE_TYPE: Record<string, number> = Object.fromEntries(
  Object.entries(models).flatMap(([kind, { code }]) => [
    [kind, code],
    [`DEVICE_TYPE_${kind}`, code],
  ]),
)

const byCode = new Map<number, Model>(Object.values(models).map((model) => [model.code, model]))

/** `undefined` for the phone's own code, and for unknown ones. */
export const modelOf = (code: number): Model | undefined => byCode.get(code)

/** How phones and the server identify a device. */
export interface Identity {
  deviceType: number
  deviceId: string
  /** The serial number. */
  deviceName: string
  deviceMac: string
  /** "1.50" */
  version: string
}

/** The first device of a kind, or a further one. */
export function identityOf(kind: Kind, count = 1): Identity {
  const { code, serial, version = '1.05' }: Model = models[kind]
  // From the serial number, not the code: one device has two codes.
  const two = serial.slice(-2)
  return {
    deviceType: code,
    deviceId: two + String(count).padStart(6, '0'),
    deviceName: serial.slice(0, -3) + (count - 1) + serial.slice(-2),
    deviceMac: `A4:C1:38:00:0${count - 1}:${two}`,
    version,
  }
}
