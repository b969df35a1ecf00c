import type { DeviceKindCode } from '../../devices/kinds/codes'
import { getProductName, getSsidTag } from '../../devices/kinds/display'
import { isR600 } from '../../devices/kinds/predicates'
import { getDeviceConfig, isAidDevice } from '../../devices/kinds/registry'
import { useRoot } from '../../devices/store/root'
import { type TextValues, t } from '../../i18n'
import { isIOS } from '../../platform/launch'
import { DataManager } from '../../platform/storage/dataManager'

/** What an alert says. Texts are keys of the catalogue; a text that is no key is shown as it is. */
export interface AlertMessage {
  title?: string
  /** Two texts stand one above the other. */
  content?: string | string[]
  /** Fill the content. `{value}` is the app's name where nothing else is said. */
  values?: TextValues
  /** Markup of the server, in place of the content. */
  notes?: string
  /** A further line under the content. */
  hint?: string
  textLeft?: boolean
  picture?: 'bluetooth'
  help?: { text: string; document: string }
  /** The user decides on the analysis of their snoring, and agrees to its terms. */
  snoreConsent?: boolean

  confirm?: string
  cancel?: string
  /** The button for giving up stands under the other one, not beside it. */
  stacked?: boolean
  /** Which button leaps to the eye. */
  advised?: 'confirm' | 'cancel'
  /** An icon under the box puts the question off. */
  closable?: boolean
  /** No buttons: it lies at the bottom until the screen closes it. */
  sheet?: boolean
  closeOnClickModal?: boolean
}

const giveUp = { cancel: 'give_up' }
const productIn = (device: DeviceKindCode) => ({ values: { value: getProductName(device) } })

function connectFailed(device: DeviceKindCode): AlertMessage {
  const { canRetry, bodyTextLeft, ...texts } = getDeviceConfig(device).connectFailed ?? { title: 'device_connect_fail' }
  const buttons = canRetry ? { confirm: 'connect_now', cancel: 'try_later' } : { cancel: 'see_help', stacked: true }
  return { ...texts, ...productIn(device), ...buttons, textLeft: bodyTextLeft }
}

function pairSpeaker(device: DeviceKindCode): AlertMessage {
  const {
    content,
    bluetoothName = '',
    needsPin,
  } = getDeviceConfig(device).speakerPairing ?? {
    content: 'connect_aroma_bt',
  }
  const product = getProductName(device)
  return {
    content,
    values: { value: product, value1: product, value2: t(bluetoothName) },
    hint: needsPin ? 'bt_pin7395' : undefined,
    textLeft: true,
    confirm: 'Go_to_Connect_Ble',
    cancel: 'do_not_connect',
    stacked: true,
  }
}

function upgradeDevice(device: DeviceKindCode): AlertMessage {
  const { devVer = '', descr, forcedVer } = useRoot().getDevice(device)?.upgradeInfo ?? {}
  const forced = Number(forcedVer) === 1
  return {
    title: `${getProductName(device)} ${t('upgrade_dev_title', { value: `V${devVer}` })}`,
    notes: descr,
    textLeft: true,
    confirm: 'upgrade_now',
    cancel: forced ? undefined : 'ignore',
    closable: !forced,
    stacked: true,
  }
}

/** A two-sided mattress for one person: no further device is offered after it. */
function isMattressForOne(device: DeviceKindCode) {
  const bound = isR600(device) && useRoot().getDevice(device)
  return bound && DataManager.getBedCount(bound.deviceId) !== 2
}

/** Every question and notice that a screen can put before the user; some depend on the kind of a device. */
const alertKinds = {
  LICENSE_TIPS: {
    title: 'tips',
    content: 'privacy_agreement_toast',
    textLeft: true,
    confirm: 'agree',
    cancel: 'reject_and_exit',
  },
  LOG_OFF: { title: 'account_cancel', content: 'account_cancel_txt', ...giveUp },
  NETWORK_NOREACH: { content: 'login_fail' },
  LOG_OPEN: { content: 'open_log', cancel: 'no' },

  // What the phone has to allow
  BLE_DISABLED: {
    picture: 'bluetooth',
    help: { text: 'how_to_turn_on_bluetooth', document: 'Bluetooth_ios' },
    sheet: true,
    closeOnClickModal: true,
  },
  BLE_PERMISSION_OFF: {
    title: 'ble_permission_off',
    content: 'GPS_off_txt4',
    confirm: 'notify_turn_on',
    cancel: 'no',
  },
  LOCATION_OFF: {
    title: 'GPS_off',
    content: 'GPS_off_txt3',
    confirm: 'notify_turn_on',
    cancel: 'no',
    help: { text: 'how_to_turn_on_location', document: isIOS ? 'position_ios' : 'position_and' },
  },
  NOTIFICATION_TO_SETTINGS: {
    title: 'push_on',
    content: 'Open_tips',
    textLeft: true,
    confirm: 'turn_on',
    ...giveUp,
  },
  CAREMA_TO_SETTINGS: { content: 'photo_no_detail', confirm: 'dowload_music_continue', ...giveUp },
  LIULIANG_TO_SETTINGS: { content: 'download_music_no_wifi', ...giveUp, advised: 'cancel' },

  // Adding a device
  ADD_DEVICE_SUCCEED: (device: DeviceKindCode) => ({
    title: 'add_device_success',
    content: 'bind_success_msg',
    confirm: 'start_taste',
    cancel: isMattressForOne(device) ? undefined : 'add_more_device',
    stacked: true,
  }),
  ADD_R600_SUCCEED: {
    title: 'add_device_success',
    content: 'bind_success_msg',
    confirm: 'start_taste',
    cancel: 'add_second_user',
    stacked: true,
  },
  ADD_438B_SUCCEED: pairSpeaker,
  CONNECT_DEVICE_FAILED: connectFailed,
  DEVICE_WIFI_INCORRECT: (device: DeviceKindCode) => ({
    content: 'connect_vey_wifi_fail',
    values: { value1: getProductName(device), value2: `${getSsidTag(device)} XXXX` },
  }),
  DEVICE_EXIST: { content: 'tips_has_common_device' },
  DEVICE_IN_CONFIGMODE: { content: 'entered_light' },
  NO_DEVICE_FOUND: { content: 'scan_timeout', confirm: 'scan_continue', cancel: 'add_manual' },
  CHANGE_SLEEPAID_OR_MONITOR_DEVICE: (device: DeviceKindCode) => ({
    content: isAidDevice(device) ? 'device_sleepaid_several' : 'device_monitor_several',
    confirm: 'device_change_yes',
    cancel: 'device_change_no',
    stacked: true,
  }),
  CHANGE_MONITOR_DEVICE: { content: 'change_main_monitor', confirm: 'go_on', ...giveUp },

  // Two people in one bed
  ADD_SECOND_ACCOUNT_FAILED: {
    title: 'add_failed',
    content: 'add_second_account_failed',
    confirm: 'retry',
    ...giveUp,
  },
  ADD_SECOND_ACCOUNT_HASDEVICE: (device: DeviceKindCode) => ({
    content: 'already_bound_connot_add',
    ...productIn(device),
  }),
  NO_ANOTHER_USER_FOUND: {
    content: 'Bind_Other_Side',
    confirm: 'Bind_Other_Side_Now',
    ...giveUp,
    stacked: true,
  },
  OPEN_SHARE_DATA: { title: 'tips', content: 'open_data_share', ...giveUp },
  CLOSE_SHARE_DATA: { title: 'tips', content: 'want_to_turn_off_share_data', ...giveUp },
  EDIT_SHARE_USER: { title: 'tips', ...giveUp },
  REQUEST_FRIEND: { title: 'send_success', content: 'attention_friend_success_hint' },
  NOTIFICATION_DELETE_FRIEND: { content: 'delete_friend_hint', ...giveUp },

  // Devices at work
  DEVICE_UPGRADE: upgradeDevice,
  UPGRADE_DEVICE_IN_WORKING: { content: 'sleep_upgrade_firmware', ...giveUp },
  KM350_UPGRADE_TIP: { picture: 'bluetooth', content: 'pop_up_ble_on_off' },
  PINCODE_TIP: (device: DeviceKindCode) => ({ content: 'save_restart', ...productIn(device), ...giveUp }),
  MONITORING_TIME_LOOG: { content: 'monitor_time_3' },
  W672M_ALARM_TIPS: {
    title: 'special_reminder',
    content: 'explanation_off_pillow',
    textLeft: true,
    confirm: 'jw240_iknow',
  },
  FJR350_ALERT: { title: 'fjr350_alertsnoreleft_title', content: 'fjr350_alertsnore' },
  FJR350_ALERT_RIGHT: { title: 'fjr350_alertsnoreright_title', content: 'fjr350_alertsnore' },
  SET_SNORE: { title: 'do_you_turn_on_snore', content: 'only_one_snore', snoreConsent: true, ...giveUp },
  SET_SNORE_SINGLE: { title: 'do_you_turn_on_snore', snoreConsent: true, ...giveUp },

  // Reports
  SYNC_REPORT: { title: 'sync_report_data', content: 'do_not_quit_app_when_sync', sheet: true },
  CONFIRM_SYNC_REPORT: { title: 'tips', confirm: 'sync', cancel: 'sync_out', stacked: true },
  SYNC_REPORT_TRY: {
    title: 'sync_report_failed',
    content: 'sync_report_failed_detail',
    confirm: 'sync_out',
    cancel: 'retry',
    advised: 'cancel',
  },
  NO_NEW_REPORT: { title: 'no_latest_report', content: 'no_latest_report_detail1' },
  SLEEP_THREE_HOUR: { content: 'sleep_over_three_hour', confirm: 'view_report', ...giveUp, stacked: true },
  CLOSE_SLEEP_PUSH: { title: 'tips', content: 'close_notification_push_tips', ...giveUp },
  SLEEP_PUSH_TIP: { content: ['open_notification_push', 'notification_push_tips'], textLeft: true },
} satisfies Record<string, AlertMessage | ((device: DeviceKindCode) => AlertMessage)>

export type AlertType = keyof typeof alertKinds

export function getAlertMessage(type: AlertType, device: DeviceKindCode): AlertMessage {
  const kind: AlertMessage | ((device: DeviceKindCode) => AlertMessage) = alertKinds[type]
  return typeof kind === 'function' ? kind(device) : kind
}
