import * as codes from './codes'
import * as pictures from './pictures/devices'
import * as guides from './pictures/guides'

/** What the app knows of a device kind. Texts are keys of our catalogue unless a field says otherwise. */
export interface DeviceConfig {
  code: codes.DeviceKindCode
  role?: 'monitor' | 'sleepAid'
  /** `binding`: bound over Bluetooth. `home`: the home page also asks for the Bluetooth permission before it connects. */
  bluetooth?: 'binding' | 'home'
  /** The serial number. Devices also advertise it over Bluetooth. */
  serial?: RegExp
  /** The name of the device's own network in set-up mode. Devices differ in its letter case. */
  network?: RegExp
  /** How that name begins, as the user is told to look for it. */
  networkTag?: string
  /** Key of the product name in the server's texts. Only kinds with a name are supported. */
  name?: string
  /** A name of our own, where the server's texts hold none. */
  ownName?: string
  picture?: string
  guides?: { install?: string; serialNumber?: string; setUp?: string }
  installTip?: string
  clockScreen?: boolean
  speaker?: boolean
  /** Sleep aids that this monitor can switch. */
  supports?: codes.DeviceKindCode[]
  help?: DeviceHelp
  connectFailed?: ConnectFailedText
  speakerPairing?: SpeakerPairing
}

/** Keys of help documents. `faq` is the category within the common questions. */
export interface DeviceHelp {
  manual?: string
  faq?: string
  connectFailed?: string
  addFailed?: string
  redLight?: string
}

/** What the alert says when a device can't be reached. */
export interface ConnectFailedText {
  title: string
  content: string
  bodyTextLeft?: boolean
  /** The alert offers to connect now or later, instead of help. */
  canRetry?: boolean
}

/** The phone plays over the lamp's speaker once both are paired in the phone's settings. */
export interface SpeakerPairing {
  content: string
  /** The name to look for there, where `content` doesn't tell it. */
  bluetoothName?: string
  needsPin?: boolean
}

const noWifi = { title: 'device_connect_fail', content: 'device_w_connect_fail_detail' }
const outOfRange = { title: 'connect_fail', content: 'device_w_ble_connect_failed_tip' }
const pillowAsleep = { title: 'connect_fail', content: 'connect_device_failed_1', bodyTextLeft: true }
const clipOnOutOfRange = { title: 'pinorlet_connect_fail', content: 'device_update_fail_detail' }

/** One entry a kind. The first serial rule that fits wins: R645W stands before R600, G736T before G736. */
export const deviceConfigs: DeviceConfig[] = [
  // Mattresses and beds
  {
    code: codes.DEVICE_TYPE_R645W,
    role: 'monitor',
    bluetooth: 'binding',
    serial: /^R645W[0-9a-zA-Z]{8}/,
    name: 'R6452W_pname',
    picture: pictures.beddingModule,
    guides: { serialNumber: guides.serialNumber },
    help: {
      manual: 'R6452W_user_manual',
      faq: 'R6452W',
      connectFailed: 'R6452W_connect_fail',
      addFailed: 'R6452W_add_fail',
    },
    connectFailed: noWifi,
  },
  {
    code: codes.DEVICE_TYPE_R600,
    role: 'monitor',
    bluetooth: 'binding',
    serial: /^R6[-0-9a-zA-Z]{11}/,
    name: 'R600_pname',
    picture: pictures.mattress,
    guides: { serialNumber: guides.serialNumber },
    help: { manual: 'R600_user_manual', faq: 'R600', connectFailed: 'r600_connect_fail', addFailed: 'r600_add_fail' },
    connectFailed: noWifi,
  },
  {
    code: codes.DEVICE_TYPE_FJR350,
    role: 'monitor',
    bluetooth: 'binding',
    serial: /^FJR[0-9a-zA-Z]{10}/,
    name: 'FJR350_pname',
    picture: pictures.motionBed,
    installTip: 'fjr350_install__tips',
    help: { manual: 'fjr350_help', faq: 'FJR350', connectFailed: 'fjr_connect_fail', addFailed: 'fjr_connect_fail2' },
    connectFailed: outOfRange,
  },

  // Monitors under the sheet
  {
    code: codes.DEVICE_TYPE_K650TVS2,
    role: 'monitor',
    bluetooth: 'home',
    serial: /^K65TVS[0-9a-zA-Z]{8}/,
    network: /^(Norvel K650TVS [0-9a-z]{3}|Hi- (Kelvanor-Norvel|Pelmo-K650TVS|Tallortech-Norvel)-[0-9a-z]{6})/i,
    networkTag: 'NorvEl K650TVS',
    name: 'K650TVS-2_pname',
    picture: pictures.underSheetMonitor,
    guides: { install: guides.installUnderSheet, setUp: guides.setUpMonitor },
    supports: [codes.DEVICE_TYPE_TD650W],
    help: {
      manual: 'K650TVS-2_user_manual',
      faq: 'K650TVS-2',
      connectFailed: 'K650TVS-2_connect_fail',
      addFailed: 'K650TVS-2_add_fail',
    },
  },
  {
    code: codes.DEVICE_TYPE_K650TVS3,
    role: 'monitor',
    bluetooth: 'home',
    serial: /^KTV3[0-9a-zA-Z]{9}/,
    name: 'K650TVS-3_pname',
    ownName: 'K650TVS-3',
    picture: pictures.underSheetMonitor,
    guides: { install: guides.installUnderSheet, serialNumber: guides.serialNumber, setUp: guides.setUpMonitor },
    supports: [codes.DEVICE_TYPE_TD650W],
    help: {
      manual: 'K650TVS-3_user_manual',
      faq: 'K650TVS-3',
      connectFailed: 'K650TVS-3_connect_fail',
      addFailed: 'K650TVS-3_add_fail',
    },
    connectFailed: { title: 'connect_fail', content: 'connect_norvel_wifi_fail2' },
  },
  {
    code: codes.DEVICE_TYPE_K650T2,
    role: 'monitor',
    bluetooth: 'home',
    serial: /^K65T2[0-9a-zA-Z]{8}/,
    name: 'K650T-2_pname',
    picture: pictures.underSheetMonitor,
    guides: { install: guides.installUnderSheet, serialNumber: guides.serialNumber },
    installTip: 'install_norvel_tips',
    help: {
      manual: 'K650T-2_user_manual',
      faq: 'K650T-2',
      connectFailed: 'K650T-2_connect_fail',
      redLight: 'K650T-2_redled',
    },
  },

  // Pillows
  {
    code: codes.DEVICE_TYPE_W540A,
    role: 'monitor',
    bluetooth: 'home',
    serial: /^(W540A[0-9a-zA-Z]{8}|JW24[0-9a-zA-Z]{9})/,
    name: 'W540A_pname',
    picture: pictures.pillow,
    guides: { install: guides.installPillow, serialNumber: guides.serialNumber },
    installTip: 'pillow_install_detail1',
    help: { manual: 'W540A_user_manual', faq: 'W540A', connectFailed: 'w540a_connect_fail' },
    connectFailed: { ...outOfRange, canRetry: true },
  },
  {
    // Advertises this name instead of its serial number.
    code: codes.DEVICE_TYPE_KM350,
    role: 'monitor',
    bluetooth: 'home',
    serial: /^Hi-(QRL4|QRP4|SPKM350)-7F3C522/i,
    name: 'km350_pname',
    picture: pictures.latexPillow,
    guides: { serialNumber: guides.serialNumber },
    help: { manual: 'KM350_user_manual', faq: 'KM350', connectFailed: 'KM350_connect_fail' },
    connectFailed: outOfRange,
  },
  {
    code: codes.DEVICE_TYPE_W318T,
    role: 'monitor',
    bluetooth: 'home',
    serial: /^W35TH/i,
    name: 'W318T_pname',
    picture: pictures.healthPillow,
    guides: { install: guides.installPillow, serialNumber: guides.serialNumber },
    installTip: 'pillow_install_detail1',
    help: { manual: 'W318T_user_manual', faq: 'W318T', connectFailed: 'w318t_connect_fail' },
    connectFailed: { ...pillowAsleep, canRetry: true },
  },
  {
    code: codes.DEVICE_TYPE_W319T,
    role: 'monitor',
    bluetooth: 'home',
    serial: /^W39T[0-9a-zA-Z]{9}/,
    name: 'W319T_pname',
    picture: pictures.healthPillow,
    guides: { install: guides.installPillow, serialNumber: guides.serialNumber },
    installTip: 'power_on_wi19t',
    help: { manual: 'W318T_user_manual', faq: 'W318T', connectFailed: 'w318t_connect_fail' },
    connectFailed: { ...pillowAsleep, canRetry: true },
  },
  {
    // Has the serial number of a W319T: the user tells which of the two it is.
    code: codes.DEVICE_TYPE_W319T_MATTRESS,
    role: 'monitor',
    bluetooth: 'home',
    ownName: 'W319T_mattress',
    picture: pictures.mattressPad,
    guides: { install: guides.installUnderSheet, serialNumber: guides.serialNumber },
    installTip: 'power_on_wi19t',
    help: { manual: 'W319T_user_manual', faq: 'W319T', connectFailed: 'w319t_connect_fail' },
    connectFailed: pillowAsleep,
  },
  {
    code: codes.DEVICE_TYPE_W672M,
    role: 'monitor',
    bluetooth: 'home',
    serial: /^W67M/i,
    name: 'W672M_pname',
    picture: pictures.musicPillow,
    guides: { install: guides.installPillow, serialNumber: guides.serialNumber },
    installTip: 'pillow_install_detail1',
    help: { manual: 'W672M_user_manual', faq: 'W672M', connectFailed: 'W672M_connect_fail' },
    connectFailed: { ...pillowAsleep, canRetry: true },
  },

  // Clip-on monitors
  {
    code: codes.DEVICE_TYPE_TULME2T,
    role: 'monitor',
    bluetooth: 'home',
    serial: /^G736T[0-9a-zA-Z]{8}/,
    name: 'G736T_pname',
    picture: pictures.clipOnMonitor,
    guides: { install: guides.installClipOn, serialNumber: guides.serialNumber },
    installTip: 'tips_install_pillow_buckle',
    help: { manual: 'G730_user_manual', faq: 'G730', connectFailed: 'G736T_connect_fail', redLight: 'g730_redled' },
    connectFailed: clipOnOutOfRange,
  },
  {
    code: codes.DEVICE_TYPE_TULME,
    role: 'monitor',
    bluetooth: 'home',
    serial: /^B[1-9][-0-9a-zA-Z]{10}/,
    name: 'G730_pname',
    picture: pictures.clipOnMonitor,
    guides: { install: guides.installClipOn, serialNumber: guides.installClipOn },
    installTip: 'tips_install_pillow_buckle',
    help: { manual: 'G730_user_manual', faq: 'G730', connectFailed: 'g730_connect_fail', redLight: 'g730_redled' },
    connectFailed: clipOnOutOfRange,
  },

  // Bedside lamps
  {
    code: codes.DEVICE_TYPE_QL461,
    role: 'sleepAid',
    serial: /^QL461[0-9a-zA-Z]{8}/,
    network: /^QL461-[0-9a-z]{4}/i,
    networkTag: 'QL46',
    name: 'QL461_pname',
    picture: pictures.bedsideLamp,
    guides: { install: guides.installLamp, setUp: guides.setUpLamp },
    help: {
      manual: 'QL461_user_manual',
      faq: 'QL461_faq',
      connectFailed: 'ql461_add_fail',
      addFailed: 'ql461_add_fail',
    },
  },
  {
    code: codes.DEVICE_TYPE_QL461E,
    role: 'sleepAid',
    bluetooth: 'binding',
    serial: /^QL46E[0-9a-zA-Z]{8}/,
    network: /^(QL461E-|Korvexal)[0-9a-z]{4}/i,
    networkTag: 'QL46',
    name: 'QL461E_pname',
    picture: pictures.bedsideLamp,
    guides: { install: guides.installLamp, setUp: guides.setUpLamp },
    help: {
      manual: 'QL461_user_manual',
      faq: 'QL461_faq',
      connectFailed: 'ql461e_add_fail',
      addFailed: 'ql461e_add_fail',
    },
  },
  {
    code: codes.DEVICE_TYPE_QL461A,
    role: 'sleepAid',
    serial: /^QL46A[0-9a-zA-Z]{8}/,
    network: /^QL461A-[0-9a-z]{4}/i,
    networkTag: 'QL46',
    name: 'QL461A_pname',
    picture: pictures.bedsideClock,
    guides: { install: guides.installLamp, setUp: guides.setUpLamp },
    clockScreen: true,
    speaker: true,
    help: {
      manual: 'QL471_user_manual',
      faq: 'QL471_faq',
      connectFailed: 'ql461_add_fail',
      addFailed: 'ql461_add_fail',
    },
  },
  {
    code: codes.DEVICE_TYPE_QL471A,
    role: 'sleepAid',
    network: /^QL471A-[0-9a-z]{4}/i,
    networkTag: 'QL471A',
    name: 'QL471A_pname',
    picture: pictures.bedsideClock,
    guides: { install: guides.installLamp, setUp: guides.setUpLamp },
    clockScreen: true,
    speaker: true,
    help: {
      manual: 'QL471_user_manual',
      faq: 'QL471_faq',
      connectFailed: 'ql471_connect_fail',
      addFailed: 'ql461_add_fail',
    },
  },

  // Lamps and clocks with a Bluetooth speaker
  {
    code: codes.DEVICE_TYPE_VEY2_B,
    role: 'sleepAid',
    bluetooth: 'home',
    serial: /^QL(8[0-9a-zA-Z]{10}|-8[0-9a-zA-Z]{9})/,
    name: 'QL438B_pname',
    picture: pictures.musicLamp,
    guides: { install: guides.installLamp, serialNumber: guides.serialNumber },
    installTip: 'power_on_twinkling3',
    help: { manual: 'QL438B_user_manual', faq: 'ql438b', connectFailed: 'QL438B_connect_fail' },
    connectFailed: { title: 'connect_ql438b_fail', content: 'confirm_ql438b_connect_power' },
    speakerPairing: { content: 'connect_ql438b_bt', needsPin: true },
  },
  {
    code: codes.DEVICE_TYPE_TD640B,
    role: 'sleepAid',
    bluetooth: 'home',
    serial: /^TD9B[0-9a-zA-Z]{8}/,
    name: 'td640b_pname',
    picture: pictures.clockLamp,
    guides: { serialNumber: guides.serialNumber },
    clockScreen: true,
    speaker: true,
    help: { manual: 'td640b_user_manual', faq: 'TD640B', connectFailed: 'wakeup_td6b_connect_fail' },
    connectFailed: outOfRange,
    speakerPairing: { content: 'add_ble_prompt', bluetoothName: 'td640b_ble_name', needsPin: true },
  },
  {
    code: codes.DEVICE_TYPE_TD650W,
    role: 'sleepAid',
    bluetooth: 'binding',
    serial: /^TD55W[0-9a-zA-Z]{8}/,
    name: 'td650w_pname',
    picture: pictures.clockLamp,
    guides: { install: guides.installLamp, serialNumber: guides.serialNumber },
    installTip: 'clock_show',
    clockScreen: true,
    speaker: true,
    help: {
      manual: 'td650w_user_manual',
      faq: 'TD650W',
      connectFailed: 'td650w_connect_fail',
      addFailed: 'td650w_add_fail',
    },
    connectFailed: { title: 'connect_fail', content: 'device_w_connect_fail_detail' },
    speakerPairing: { content: 'add_ble_prompt', bluetoothName: 'td650w_ble_name' },
  },
  {
    code: codes.DEVICE_TYPE_VEY_RVB,
    role: 'sleepAid',
    bluetooth: 'home',
    serial: /^RV35[0-9a-zA-Z]{9}/,
    name: 'RV2260-5_pname',
    picture: pictures.aromaLight,
    guides: { install: guides.installAroma, serialNumber: guides.serialNumber },
    installTip: 'sa_add_detail',
    speaker: true,
    help: { manual: 'RV2260-5_user_manual', faq: 'RV2260-5', connectFailed: 'rv2260_5_connect_fail' },
    connectFailed: { title: 'connect_aroma_fail', content: 'confirm_aroma_connect_power' },
    speakerPairing: { content: 'connect_aroma_bt', needsPin: true },
  },
  {
    code: codes.DEVICE_TYPE_VEY_RVB_7,
    role: 'sleepAid',
    bluetooth: 'home',
    serial: /^RV37[0-9a-zA-Z]{9}/,
    name: 'RV2260-7_pname',
    picture: pictures.aromaClock,
    guides: { install: guides.installAroma, serialNumber: guides.serialNumber },
    installTip: 'sa_add_detail',
    clockScreen: true,
    speaker: true,
    help: { manual: 'RV2260-7_user_manual', faq: 'RV2260-7', connectFailed: 'RV2260_7_connect_fail' },
    connectFailed: outOfRange,
    // The lamp itself advertises both blanks.
    speakerPairing: { content: 'add_ble_prompt', bluetoothName: 'Aroma  Music RV2260-7' },
  },

  // Former kinds: still recognised, no longer supported
  { code: codes.DEVICE_TYPE_K1, role: 'monitor', bluetooth: 'home' },
  { code: codes.DEVICE_TYPE_K2, role: 'monitor', bluetooth: 'home' },
  { code: codes.DEVICE_TYPE_TULME2, role: 'monitor', bluetooth: 'home', serial: /^G736[0-9a-zA-Z]{9}/ },
  { code: codes.DEVICE_TYPE_PILLOW, role: 'monitor', serial: /^P[1-9][-0-9a-zA-Z]{10}/ },
  { code: codes.DEVICE_TYPE_VEY_RVW, role: 'sleepAid', serial: /^RV33[0-9a-zA-Z]{9}/ },
  {
    code: codes.DEVICE_TYPE_VEY1,
    role: 'sleepAid',
    serial: /^VEY[0-9a-zA-Z]{9}/,
    network: /^Kelvanor Vey [0-9a-z]{4}/i,
  },
]

/** The entry of a kind. One that the app doesn't know has no properties. */
export const getDeviceConfig = (kind: codes.DeviceKindCode): Partial<DeviceConfig> =>
  deviceConfigs.find(({ code }) => code === kind) ?? {}
