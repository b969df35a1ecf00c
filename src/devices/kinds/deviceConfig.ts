import type { TextKey } from '../../i18n'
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

export type HomeScreen = 'sleep_music2' | 'smart_clock' | 'bluetooth_audio'

/** The device kit's class for a kind that is reached over the device server. */
type ServerApi = Extract<keyof Kit, `${string}TcpApi`>

/** A device that is reached over the device server, with the kit's class for it. */
export interface OverDeviceServer<Api extends ServerApi> {
  reachedOver: 'deviceServer'
  tcpApi: Api
}
export interface OverBluetooth {
  reachedOver: 'bluetooth'
}

/**
 * The folders in `families/`, with the fields that each of them needs for its kinds. Each folder adds itself, in its
 * `controls.ts`. So a record can't name a family that doesn't exist, and can't lack a field that its family needs.
 */
// biome-ignore lint/suspicious/noEmptyInterface: the families add their members.
export interface Families {}
export type Family = keyof Families
export type FamilyConfig<Name extends Family> = { family: Name } & Families[Name]

/** A former kind has no family: it is recognised, but can't be used any more. */
export type DeviceConfig = KindConfig & ({ [Name in Family]: FamilyConfig<Name> }[Family] | { family?: undefined })

/** What the app knows about any device kind. Texts are keys of our catalogue unless a field says otherwise. */
export interface KindConfig {
  code: DeviceKindCode
  role?: 'monitor' | 'sleepAid'
  /**
   * `binding`: added over Bluetooth, for example to get the password of the Wi-Fi at home. `home`: the home page also
   * asks for the Bluetooth permission before it connects.
   */
  bluetooth?: 'binding' | 'home'
  family?: Family
  reachedOver?: 'bluetooth' | 'deviceServer'
  tcpApi?: ServerApi
  /** How its own page shows the battery. The home page always shows a picture. */
  battery?: 'percent' | 'word' | 'picture'
  /** The app warns when the battery is low. */
  warnsOfBattery?: true
  /** How often the app tries to connect it when the user asks for that; once by default. */
  attempts?: number
  /** Its Bluetooth packets have to be small. */
  smallPackages?: true
  /** After an update from this version or an older one, iPhones have to be paired again. */
  pairsAgainUntil?: string
  /** When it finds the user asleep, the music ends, whatever the user has set. */
  endsMusic?: true
  /** It is clipped to the pillow, and works only in the hours that the user has set. */
  clipOn?: true
  /** The serial number. Devices also advertise it over Bluetooth. */
  serial?: RegExp
  /** The name of the device's own network in set-up mode. Devices differ in its letter case. */
  network?: RegExp
  /** The beginning of that name, as the guide shows it. */
  networkTag?: string
  /** All possible beginnings, if there are several. */
  networkTags?: string[]
  /** Key of the product name in the server's texts. Only kinds with a name are supported. */
  name?: string
  /** Our own name, if the server's texts have none. */
  ownName?: TextKey
  /** The name in lists, if it differs. */
  listedName?: TextKey
  /** An older kind that most lists of the user's devices leave out. */
  unlisted?: true
  /** Kinds that are the same product: whoever has one of them can't choose this one by hand. */
  sameProduct?: DeviceKindCode[]
  /** Kinds that users confuse with this one. A search for it finds them, too. */
  lookalikes?: DeviceKindCode[]
  /** It is sold for several uses, each with a code of its own. The user is asked which of them it is. */
  uses?: DeviceUse[]
  picture?: string
  /** The path of the screen that controls it. The home page also lists a monitor that has one. */
  controlScreen?: string
  /** The paths of the screens that open from there. */
  settingScreens?: Partial<Record<SettingScreen, string>>
  /**
   * The paths of further screens that the home page offers for a monitor, by the keys of their names. With
   * `sleep_music2` the phone doesn't play sleep music.
   */
  homeScreens?: Partial<Record<HomeScreen, string>>
  /** Where its music key is. It also ends an alarm. */
  musicKey?: KeyPlace
  /** Where the key is whose function the user can choose. */
  centreKey?: KeyPlace
  /**
   * What the home page offers while it isn't connected. By default a Bluetooth monitor can be reconnected, and for one
   * on Wi-Fi there is help.
   */
  whenLost?: ('reconnect' | 'help')[]
  /**
   * When it isn't connected, only the home page's connection line says so. An alert follows only if a tap on
   * "Reconnect" fails.
   */
  lostQuietly?: true
  /** What the home page says when the server is away at the end of a sync. By default it offers to sync again. */
  serverAway?: TextKey
  /** The home page shows no sample reports for it. */
  lacksSamples?: true
  /** The screen with its settings can make it the main monitor. */
  offersMainRole?: true
  /** The path of the screen with its settings. */
  detailScreen?: string
  guides?: { install?: string; serialNumber?: string; setUp?: string }
  installTip?: TextKey
  /** The message for a command during the set-up, if it differs from the usual one. */
  settingUp?: TextKey
  /** The message when the server doesn't store a setting, if it differs from the usual one. */
  unsaved?: TextKey
  /** After this device, "Continue to Add a New Device" opens the list of kinds, not the search. */
  moreByHand?: true
  /** How the user starts its set-up mode. */
  setUpTip?: TextKey
  /** What the top of the home page shows: heart and breath rate, or also temperature and humidity. */
  liveValues?: 'rates' | 'all'
  /** What its reports show besides the sleep cycle. */
  report?: ReportFacts
  /** Two people may sleep on it, each on their own side. */
  twoSided?: boolean
  /** How the user can tell its two sides apart. */
  sideTip?: TextKey
  /** How its other side can be shared, if it differs from the usual text. */
  shareTip?: TextKey
  /** Sleep aids that this monitor can switch. */
  supports?: DeviceKindCode[]
  /** How the user resets it by hand. */
  handReset?: HandReset
  /** Addresses that open this guide without naming the kind. */
  resetScreens?: string[]
  /** Its aroma boxes wear out. */
  aroma?: true
  /** Where a new firmware is offered: on the home page, as for monitors, or on its own page. */
  firmwareTold?: 'atHome' | 'onOwnPage'
  /** The PIN for pairing in the phone's settings. */
  pin?: string
  help?: DeviceHelp
  connectFailed?: ConnectFailedText
  speakerPairing?: SpeakerPairing
}

/** The position of a key on the device's picture, in percent from the left and from the top. */
export type KeyPlace = [x: number, y: number]

/** The name of a use, and the code for it. */
export interface DeviceUse {
  name: TextKey
  kind: DeviceKindCode
}

/** The text for the user, and the key to hold. */
export interface HandReset {
  text: TextKey
  key: KeyPlace
  /** The device's own page has no link to it. */
  unlisted?: true
}

/** What a monitor measures during a night. `rates`: heart and breath. `intensity`: movement, with its strength. */
export type NightMeasure = 'apnea' | 'snoring' | 'hrv' | 'rates' | 'turnOver' | 'movement' | 'intensity' | 'air'

export interface ReportFacts {
  measures: NightMeasure[]
  /** The last firmware that didn't detect pauses in breathing. */
  deafUntil?: string
  /** It lies on the pillow, so it measures the time on the pillow, not in bed. */
  onPillow?: boolean
  /** The name of the recorded time in its reports. By default it depends on `onPillow`. */
  recordedTime?: TextKey
  /** It doesn't notice when the user leaves the bed. */
  missesLeaving?: boolean
  /** It has no clock of its own: for its nights the phone's time zone counts. */
  lacksClock?: boolean
  /** The name of the server's text about invalid data. */
  unsound?: string
}

/** Keys of help documents. `faq` is the category within the common questions. */
interface DeviceHelp {
  manual?: string
  /** The pages that offer the manual. By default it is only the one with the device's details. */
  manualAt?: 'controls' | 'controlsAndDetails'
  faq?: string
  connectFailed?: string
  /** That document also opens when the phone's Bluetooth is off. Other devices have a common one for this. */
  coversBluetooth?: true
  /** For a device that was connected before, if that has its own document. */
  linkFailed?: string
  addFailed?: string
  redLight?: string
}

/** What the alert says when a device can't be reached. */
interface ConnectFailedText {
  title: TextKey
  content: TextKey
  bodyTextLeft?: boolean
  /** The alert offers to connect now or later, instead of help. */
  canRetry?: boolean
}

/** The phone plays over the lamp's speaker once both are paired in the phone's settings. */
interface SpeakerPairing {
  content: TextKey
  /** The name in the phone's settings, if `content` doesn't mention it. */
  bluetoothName?: TextKey
  needsPin?: boolean
  /** The sleep-aid tab shows a reminder. */
  hinted?: true
}
