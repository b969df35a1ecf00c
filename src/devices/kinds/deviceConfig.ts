import type { Kit } from '../../platform/kit/kit'
import type { DeviceKindCode } from './codes'

export type SettingScreen =
  | 'alarm'
  | 'alarmSound'
  | 'alarmGuide'
  | 'nightLight'
  | 'darkHours'
  | 'centreKey'
  | 'aromaTimer'
  | 'clock'
  | 'gestures'
  | 'wave'
  | 'hover'
  | 'speaker'

/** The device kit's class for a kind that is reached over the device server. */
type ServerApi = Extract<keyof Kit, `${string}TcpApi`>
/** The device kit's object for a Bluetooth monitor. */
export type MonitorApi =
  'g730BleApi' | 'g730tBleApi' | 'w540aBleApi' | 'k650t2BleApi' | 'km350BleApi' | 'w318tBleApi' | 'w672mBleApi'

/** `family`: the folder in `families/` that serves a kind. Some families need to know more about each of their kinds. */
interface Families {
  wifiMonitors: { reachedOver: 'deviceServer'; tcpApi: ServerApi }
  motionBed: { reachedOver: 'deviceServer'; tcpApi: ServerApi }
  wifiClocks: { reachedOver: 'deviceServer'; tcpApi: ServerApi }
  wifiLamps: {
    reachedOver: 'deviceServer'
    tcpApi: ServerApi
    /** The phone stores the last settings under this name. */
    storedAs: string
    clockScreen?: boolean
    speaker?: boolean
  }
  bluetoothMonitors: { reachedOver: 'bluetooth'; bleApi: MonitorApi }
  musicLamps: { reachedOver: 'bluetooth' }
  bluetoothClocks: { reachedOver: 'bluetooth' }
  aromaLamps: { reachedOver: 'bluetooth' }
  aromaClocks: { reachedOver: 'bluetooth' }
  /** The phone finds it in the home's network. */
  homeLamps: object
}
export type Family = keyof Families
export type FamilyConfig<Name extends Family> = { family: Name } & Families[Name]

/** A former kind has no family: it is recognised, but can't be used any more. */
export type DeviceConfig = KindConfig & ({ [Name in Family]: FamilyConfig<Name> }[Family] | { family?: undefined })

/** What the app knows about any device kind. Texts are keys of our catalogue unless a field says otherwise. */
export interface KindConfig {
  code: DeviceKindCode
  role?: 'monitor' | 'sleepAid'
  /** `binding`: bound over Bluetooth. `home`: the home page also asks for the Bluetooth permission before it connects. */
  bluetooth?: 'binding' | 'home'
  family?: Family
  reachedOver?: 'bluetooth' | 'deviceServer'
  tcpApi?: ServerApi
  /** How its battery is told on its own page; the home page shows a picture of every one. */
  battery?: 'percent' | 'word' | 'picture'
  /** Its user is warned when it gets low. */
  warnsOfBattery?: true
  /** Over Bluetooth it takes small packages only. */
  smallPackages?: true
  /** The last firmware that iPhones pair with anew once a newer one runs. */
  pairsAnewUntil?: string
  /** Whoever it finds asleep needs no music, whatever they have set. */
  endsMusic?: true
  /** It is clipped to the pillow, and works in hours that its user has set. */
  clipOn?: true
  /** The serial number. Devices also advertise it over Bluetooth. */
  serial?: RegExp
  /** The name of the device's own network in set-up mode. Devices differ in its letter case. */
  network?: RegExp
  /** How that name begins, as the user is told to look for it. */
  networkTag?: string
  /** All ways in which it may begin, where there are more. */
  networkTags?: string[]
  /** Key of the product name in the server's texts. Only kinds with a name are supported. */
  name?: string
  /** A name of our own, where the server's texts hold none. */
  ownName?: string
  picture?: string
  /** The path of the screen on which its user makes it do something. */
  controlScreen?: string
  /** The paths of screens that this one leads to. Others may have an address, too. */
  settingScreens?: Partial<Record<SettingScreen, string>>
  /** The paths of those on which a monitor does more than to watch, by what the home page calls them. */
  homeScreens?: Partial<Record<'sleep_music2' | 'smart_clock' | 'bluetooth_audio', string>>
  /** The key for its music. */
  musicKey?: KeyPlace
  /** The one whose work its user chooses. */
  centreKey?: KeyPlace
  /** The path of the screen with its settings. */
  detailScreen?: string
  guides?: { install?: string; serialNumber?: string; setUp?: string }
  installTip?: string
  /** What its user reads who tells it something meanwhile, where that isn't the usual text. */
  settingUp?: string
  /** Adding the next device after it begins with the choice of a kind, not with a search. */
  moreByHand?: true
  /** How it gets into its set-up mode. */
  setUpTip?: string
  /** What the top of the home page shows of it: heart and breath rate, or the air of the bedroom too. */
  liveValues?: 'rates' | 'all'
  /** What the report of a night tells of it beside the sleep cycle. */
  report?: ReportFacts
  /** Two people may sleep on it, each on their own side. */
  twoSided?: boolean
  /** Sleep aids that this monitor can switch. */
  supports?: DeviceKindCode[]
  /** How it gets back to what the maker sent out, by hand: the words, and the key that is held. */
  handReset?: { text: string; key: KeyPlace; unlisted?: true }
  /** Its aroma boxes wear out. */
  aroma?: true
  /** Where its user reads of a new firmware: on the home page, as for a monitor, or on its own page. */
  firmwareTold?: 'atHome' | 'onOwnPage'
  /** A phone's Bluetooth settings ask for it. */
  pin?: string
  help?: DeviceHelp
  connectFailed?: ConnectFailedText
  speakerPairing?: SpeakerPairing
}

/** Where a key is on the picture of its device, in percent from the left and from the top. */
export type KeyPlace = [x: number, y: number]

/** What a monitor measures of a night. `rates`: heart and breath. `intensity`: movement, with its strength. */
export type NightMeasure = 'apnea' | 'snoring' | 'hrv' | 'rates' | 'turnOver' | 'movement' | 'intensity' | 'air'

export interface ReportFacts {
  measures: NightMeasure[]
  /** The last firmware that didn't hear pauses of the breath. */
  deafUntil?: string
  /** It lies on the pillow and knows nothing of the rest of the bed. */
  onPillow?: boolean
  /** Can't tell whether somebody left the bed. */
  missesLeaving?: boolean
  /** Under this name the server explains why its data may be unsound. */
  unsound?: string
}

/** Keys of help documents. `faq` is the category within the common questions. */
interface DeviceHelp {
  manual?: string
  faq?: string
  connectFailed?: string
  /** Where there is a document of its own for a device that was connected before. */
  linkFailed?: string
  addFailed?: string
  redLight?: string
}

/** What the alert says when a device can't be reached. */
interface ConnectFailedText {
  title: string
  content: string
  bodyTextLeft?: boolean
  /** The alert offers to connect now or later, instead of help. */
  canRetry?: boolean
}

/** The phone plays over the lamp's speaker once both are paired in the phone's settings. */
interface SpeakerPairing {
  content: string
  /** The name to look for there, where `content` doesn't tell it. */
  bluetoothName?: string
  needsPin?: boolean
  /** The sleep-aid tab reminds of it. */
  hinted?: true
}
