import type { DeviceKindCode } from '../devices/kinds/codes'
import { getDeviceConfig } from '../devices/kinds/registry'
import { t } from '../i18n'
import { phone } from '../platform/bridge/phone'
import { env } from '../platform/config'
import { launch } from '../platform/launch'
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

/** Advice that leads nowhere has this type. */
export const NO_PAGE = 3

/** Lets the phone show a web page over the app. */
export function goH5Page(url: string | undefined, type = 1, fields: PageFields = {}) {
  if (type === NO_PAGE) return
  const query = Object.entries({ ...standardFields(), ...fields })
    .map(([name, value]) => `${name}=${encodeURIComponent(value ?? '')}`)
    .join('&')
  phone.tell('page/jumpToPage', { type: type || 1, url, query })
}

const documentsOf = (key: string) =>
  (helpDocuments(local.get('documents'))?.descriptions ?? []).filter(({ type }) => type === key)

/** The address of a help document. The list of them arrives with the start board. */
function getH5Url(key: string): string | undefined {
  const [first] = documentsOf(key)
  if (!first) console.error('getH5Url by key:', key, 'not found')
  return first?.content
}

/** Of these the list may hold older versions, which stand first. */
export const getNewestUrl = (key: 'terms' | 'privacy' | 'noreport') => documentsOf(key).pop()?.content ?? ''

/** What the user agrees to. */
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

/** Why the app loses a device that was there before. */
export function goLinkFailed(kind: DeviceKindCode) {
  const { linkFailed, connectFailed } = getDeviceConfig(kind).help ?? {}
  jumpPage({ key: linkFailed ?? connectFailed })
}

/** Why the device could not be added. */
export const seeReasonOfConfigFail = (kind: DeviceKindCode) => jumpPage({ key: getDeviceConfig(kind).help?.addFailed })

/** What a red light on the device means. */
export function goRedLed(kind: DeviceKindCode) {
  const key = getDeviceConfig(kind).help?.redLight
  if (key) jumpPage({ key })
}
