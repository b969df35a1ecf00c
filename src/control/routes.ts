/*
 * Builds the route records of the control pages from one table of addresses. The table starts with
 * fixed addresses; the loop then adds those that each kind of device declares, and looks up the
 * screen for each declared name in `ofDevice`. The loop must run before `routes` is built, because
 * the records are made once from what the table holds at that moment. Pages are imported only when
 * their route is opened.
 */
import type { RouteRecordRaw } from 'vue-router'
import type { HomeScreen, SettingScreen } from '../devices/kinds/deviceConfig'
import { kinds, withAnyTab } from '../devices/kinds/registry'
import { requireDevice } from '../ui/requireDevice'

/**
 * Imports a page on demand. `withoutDevice` compares these functions by identity, so a page needs
 * one shared function wherever it has to be recognised.
 */
type Screen = () => Promise<object>

/**
 * A second `() => import(…)` of the same page would be another function, which
 * `withoutDevice.includes` wouldn't find.
 */
const AlarmPage = () => import('./alarms/AlarmPage.vue')
const AromaTimerPage = () => import('./aroma/AromaTimerPage.vue')
const ControlPage = () => import('./ControlPage.vue')
const DarkHoursPage = () => import('./settings/DarkHoursPage.vue')
const GesturePage = () => import('./settings/GesturePage.vue')
const PairingPage = () => import('./pairing/PairingPage.vue')
const PhoneSleepAid = () => import('./phone/PhoneSleepAid.vue')
const PlainSleepAid = () => import('./phone/PlainSleepAid.vue')
const SpeakerPage = () => import('./settings/SpeakerPage.vue')

/** A screen, and its props if it is used for several purposes. */
type Shown = [screen: Screen, props?: object]

/** Each kind of device has its own addresses for these screens. They are in its record in `devices/kinds/`. */
const ofDevice: Record<SettingScreen | HomeScreen, Shown | undefined> = {
  alarm: [AlarmPage],
  alarmSound: [() => import('./alarms/AlarmSound.vue')],
  // `device-admin/routes.ts` has all guides.
  alarmGuide: undefined,
  nightLight: [() => import('./settings/NightLightPage.vue')],
  darkHours: [DarkHoursPage],
  centreKey: [() => import('./settings/CentreKeyPage.vue')],
  aromaTimer: [AromaTimerPage],
  clock: [() => import('./settings/ClockPage.vue')],
  gestures: [() => import('./settings/GesturesPage.vue')],
  wave: [GesturePage, { gesture: 'wave' }],
  hover: [GesturePage, { gesture: 'hover' }],
  speaker: [SpeakerPage],
  sleep_music2: [ControlPage, { only: 'sleepAid', title: 'sleep_aid_set' }],
  smart_clock: [ControlPage, { only: 'alarms', title: 'smart_clock' }],
  bluetooth_audio: [ControlPage, { only: 'phoneMusic', title: 'bluetooth_audio' }],
}

/**
 * Keyed by address: a kind that declares an address already listed here replaces its entry.
 */
const screens: Record<string, Shown> = {
  // Only the phone opens these.
  '/ql461sleepaid': [ControlPage, { only: 'sleepAid' }],
  '/ql438Bsleepaid': [ControlPage, { only: 'sleepAid' }],
  '/BluetoothFunc': [SpeakerPage],
  '/rv22607AlarmDetail': [AlarmPage],
  '/rv22607clockoff': [DarkHoursPage],
  '/rv22607AromaTimingAlarm': [AromaTimerPage],

  '/TempSleepAid': [PhoneSleepAid],
  '/SleepAid': [PlainSleepAid],

  '/interconnect': [PairingPage],
  '/moreInterDevice': [() => import('./pairing/OtherSleepAids.vue')],
  '/morningWakeup': [() => import('./pairing/MorningWakeUp.vue')],
  '/eveningSleep': [() => import('./pairing/EveningSleep.vue')],
}

for (const { controlScreen, settingScreens, homeScreens } of kinds) {
  if (controlScreen) screens[withAnyTab(controlScreen)] = [ControlPage]
  // Spreading `undefined` adds nothing, so a kind without setting screens passes through.
  for (const [name, path] of Object.entries({ ...settingScreens, ...homeScreens })) {
    const shown = ofDevice[name as SettingScreen | HomeScreen]
    // A name without a screen here, such as `alarmGuide`, gets no route.
    if (shown) screens[path] = shown
  }
}

/** All other screens need a device. */
const withoutDevice: Screen[] = [PhoneSleepAid, PlainSleepAid, PairingPage]

/**
 * For example, `/SleepAid` shows `PlainSleepAid` and gets no guard, while `/BluetoothFunc` shows
 * `SpeakerPage` and runs `requireDevice` first.
 */
export const routes: RouteRecordRaw[] = Object.entries(screens).map(([path, [screen, props]]) => ({
  path,
  component: screen,
  props,
  beforeEnter: withoutDevice.includes(screen) ? undefined : requireDevice,
}))
