import { phone } from '../platform/bridge/phone'

/** Opens the phone's settings for this app, with its permissions. */
export const openAppSettings = () =>
  phone.tell('other/openSystemSettingAboutPage', { path: 'UIApplicationOpenSettingsURLString' })
