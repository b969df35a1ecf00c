/*
 * Carries out the page's requests about its own display and about leaving the app, mostly by
 * setting fields of `Phone` or calling its methods.
 */
import type { SomeAnswers } from './topics'

/** The web view: showing and covering the page, going back, and leaving the app. */
export const shell = {
  'page/startShowH5': (_, phone) => {
    phone.visible = true
  },
  'other/setMainUrl': ({ urls }, phone) => {
    // `pressBack` compares these with the current route, ignoring case, and goes to the home
    // screen on a match.
    phone.mainPages = urls
  },
  'page/back': (_, phone) => phone.back(),
  'other/blockUI': (_, phone) => {
    phone.masked = true
  },
  'other/unblockUI': (_, phone) => {
    phone.masked = false
  },
  'system/openThirdUrl': ({ url }, phone) => phone.leave('browser', url),
  'other/exitApp': (_, phone) => phone.close(),
  'other/agreeLicence': () => undefined,
  'other/checkAppVersion': (_, phone) => ({ status: phone.newerApp ? 1 : 0 }),
  'page/updateApp': (_, phone) => phone.leave('app store'),
} satisfies SomeAnswers
