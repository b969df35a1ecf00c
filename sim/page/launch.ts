import type { ReferrerParams } from '../../src/platform/launch'

/** What a person can choose of the phone that opens the app. */
export interface PhoneModel {
  system: 'Android' | 'IOS'
  language: string
  countryCode: string
}

export const usualModel: PhoneModel = { system: 'Android', language: 'en-us', countryCode: 'DE' }

/** The safe areas above and below the page, in layout pixels. */
const SAFE_AREAS = { browsHeight: 0, jawHeight: 0 }

/** The address with which the native app opens the page. */
export function launchAddress(model: PhoneModel, more: Record<string, string> = {}, route = ''): string {
  // Android measures in pixels of the device.
  const scale = model.system === 'Android' ? devicePixelRatio : 1
  const params = {
    ...model,
    systemVersion: model.system === 'Android' ? '14' : '17.4',
    appVersion: '3.2.1',
    showVersion: '3.2.1',
    matchineName: model.system === 'Android' ? 'Pixel 8' : 'iPhone 15',
    browsHeight: String(SAFE_AREAS.browsHeight * scale),
    jawHeight: String(SAFE_AREAS.jawHeight * scale),
    ...more,
  } satisfies ReferrerParams
  const query = Object.entries(params).map(([name, value]) => `${name}=${encodeURI(value)}`)
  return `index.html?${query.join('&')}${route && `#${route}`}`
}
