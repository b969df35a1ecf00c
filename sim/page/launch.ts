import type { ReferrerParams } from '../../src/platform/launch'
import type { Entrance } from '../things'

/** The properties of the phone that can be chosen. */
export interface PhoneModel {
  system: 'Android' | 'IOS'
  language: string
  countryCode: string
  /** Set for older iOS apps, which read the page's frames from addresses that it loads. */
  useURLIntercept?: '1'
}

export const usualModel: PhoneModel = { system: 'Android', language: 'en-us', countryCode: 'DE' }

/** The safe areas above and below the page, in layout pixels. */
const SAFE_AREAS = { browsHeight: 0, jawHeight: 0 }

/** The address with which the native app opens the page. */
export function launchAddress(model: PhoneModel, entrance?: Entrance): string {
  // Android counts in physical pixels.
  const scale = model.system === 'Android' ? devicePixelRatio : 1
  const params = {
    ...model,
    systemVersion: model.system === 'Android' ? '14' : '17.4',
    appVersion: '3.2.1',
    showVersion: '3.2.1',
    matchineName: model.system === 'Android' ? 'Pixel 8' : 'iPhone 15',
    browsHeight: String(SAFE_AREAS.browsHeight * scale),
    jawHeight: String(SAFE_AREAS.jawHeight * scale),
    ...entrance?.params,
  } satisfies ReferrerParams
  const query = Object.entries(params).map(([name, value]) => `${name}=${encodeURI(value)}`)
  return `index.html?${query.join('&')}${entrance ? `#${entrance.route}` : ''}`
}
