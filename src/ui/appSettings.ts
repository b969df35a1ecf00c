import { phone } from '../platform/bridge/phone'

/** The phone's own page for this app, with its permissions. */
export const openAppSettings = () =>
  phone.tell('other/openSystemSettingAboutPage', { path: 'UIApplicationOpenSettingsURLString' })
