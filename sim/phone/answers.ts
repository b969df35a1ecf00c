/*
 * Gathers what the phone does with each topic of the page's bridge, in three tables: topics that
 * it answers, messages that it only takes in, and notices that it sends itself. The handlers get
 * the phone as an argument and keep no state of their own.
 */
import type { Messages, Notices } from '../../src/platform/bridge/topics'
import { audio } from './audio'
import { files } from './files'
import type { Phone } from './phone'
import { settings } from './settings'
import { shell } from './shell'
import type { SomeAnswers } from './topics'
import { web } from './web'

/**
 * `Required` lets the compiler reject a topic that none of the five parts answers. For a topic in
 * two parts, the later one would win.
 */
const answers: Required<SomeAnswers> = { ...shell, ...settings, ...web, ...audio, ...files }

/** Messages of the page that get no answer. */
const hears: { [T in keyof Messages]: (data: Messages[T], phone: Phone) => void } = {
  'page/jumpToPage': ({ url }, phone) => phone.leave('help page', url),
  'other/openSystemSettingAboutPage': (_, phone) => phone.leave('app settings'),
  'push/removeAllLocal': (_, phone) => {
    phone.notices = []
  },
  'push/addLocal': (notice, phone) => phone.plan(notice),
  'data/log': (line, phone) => {
    phone.log.push(line)
  },
}

/** Notices that the phone sends by itself. */
const tells: Record<keyof Notices, true> = {
  'other/returnKeyClicked': true,
  'system/volumeChanged': true,
  'ble/statusChanged': true,
  'network/statusChanged': true,
  'audioPlay/changed': true,
  'file/download/progress': true,
}

/** All topics between page and phone. */
export const topics = { answers, hears, tells }
