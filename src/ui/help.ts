import type { DeviceKindCode } from '../devices/kinds/codes'
import { getDeviceConfig } from '../devices/kinds/registry'
import { t } from '../i18n'
import { phone } from '../platform/bridge/phone'
import { env } from '../platform/config'
import { isIOS, launch } from '../platform/launch'
import { helpDocuments } from '../platform/server/records'
import { local } from '../platform/storage/local'

type PageFields = Record<string, string | number | undefined>

function platform() {
  const system = (launch.system ?? 'browser').toLowerCase()
  return system === 'ios' && Number.parseFloat(launch.systemVersion ?? '') >= 8 ? 'ios8' : system
}

const standardFields = (): PageFields => ({
  plat: platform(),
  lang: launch.language,
  channelId: env.channelId,
  isIphoneX: launch.matchineName === 'iPhoneX' ? 1 : 0,
  channelName: t('Velorenta').toLowerCase(),
})

/** The type of advice without a page. */
export const NO_PAGE = 3

/** Opens a web page in the phone's own view, above the app. */
export function goH5Page(url: string | undefined, type = 1, fields: PageFields = {}) {
  if (type === NO_PAGE) return
  const query = Object.entries({ ...standardFields(), ...fields })
    .map(([name, value]) => `${name}=${encodeURIComponent(value ?? '')}`)
    .join('&')
  phone.tell('page/jumpToPage', { type: type || 1, url, query })
}

const documentsOf = (key: string) =>
  (helpDocuments(local.get('documents'))?.descriptions ?? []).filter(({ type }) => type === key)

/** The address of a help page. The start board loads the list. */
function getH5Url(key: string): string | undefined {
  const [first] = documentsOf(key)
  if (!first) console.error('getH5Url by key:', key, 'not found')
  return first?.content
}

/** For these documents the list may have several versions, the newest last. */
export const getNewestUrl = (key: 'terms' | 'privacy' | 'noreport') => documentsOf(key).pop()?.content ?? ''

/** Opens the terms or the privacy policy. */
export function readTerms(key: 'terms' | 'privacy') {
  const url = getNewestUrl(key)
  if (url) goH5Page(url, 1, { channelId: env.channelId })
}

interface HelpPage {
  key?: string
  url?: string
  type?: number
  params?: PageFields
}

export const jumpPage = ({ key = '', url = getH5Url(key), type, params }: HelpPage) => goH5Page(url, type, params)

export const goDeviceConnectFailed = (kind: DeviceKindCode) =>
  jumpPage({ key: getDeviceConfig(kind).help?.connectFailed })

/** Opens the help page for a lost connection. */
export function goLinkFailed(kind: DeviceKindCode) {
  const { linkFailed, connectFailed } = getDeviceConfig(kind).help ?? {}
  jumpPage({ key: linkFailed ?? connectFailed })
}

/** Opens the help page for switching Bluetooth on. */
export const goBluetoothHelp = () => jumpPage({ key: isIOS ? 'Bluetooth_ios' : 'Bluetooth_and' })

/** Opens the help page for a device that couldn't be added. */
export const seeReasonOfConfigFail = (kind: DeviceKindCode) => jumpPage({ key: getDeviceConfig(kind).help?.addFailed })

/** Opens the help page for a red light on the device. */
export function goRedLed(kind: DeviceKindCode) {
  const key = getDeviceConfig(kind).help?.redLight
  if (key) jumpPage({ key })
}
