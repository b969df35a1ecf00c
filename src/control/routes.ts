import type { RouteLocationNormalized, RouteRecordRaw } from 'vue-router'
import { kindOfScreen } from '../devices/kinds/registry'
import { useRoot } from '../devices/store/root'

type Screens = typeof import('./screens')

/** Each kind of device has its own routes for the same screens. */
const screens: Record<string, keyof Screens> = {
  // Here `id` is part of the path and no parameter.
  '/ql461Index/id': 'ControlPage',
  '/ql461AlarmDetail': 'AlarmPage',
  '/ql4n1choosemusic': 'AlarmSound',
  '/ql461CenterBtn': 'CentreKeyPage',
  '/ql4n1timesetting': 'ClockPage',
  '/ql4n1clockoff': 'DarkHoursPage',
  '/ql461NightLight': 'NightLightPage',

  // The phone may name a tab here. The app itself leaves it empty.
  '/ql438BIndex/': 'ControlPage',
  '/ql438BIndex/:id': 'ControlPage',
  '/ql438Bsleepaid': 'ControlPage',
  '/ql438BAlarmDetail': 'AlarmPage',
  '/ql438Bchoosemusic': 'AlarmSound',
  '/ql438BNightLight': 'NightLightPage',
  '/ql438BGestureSetDetail': 'GesturesPage',
  '/ql438BGestureSetWave': 'GesturePage',
  '/ql438BGestureSetHover': 'GesturePage',

  '/td650wIndex/:id': 'ControlPage',
  '/td650wAlarmDetail': 'AlarmPage',
  '/td650wChoosemusic': 'AlarmSound',
  '/td650wclockoff': 'DarkHoursPage',

  '/td640bIndex/:id': 'ControlPage',
  '/td640bAlarmDetail': 'AlarmPage',
  '/td640bChoosemusic': 'AlarmSound',
  '/td640bclockoff': 'DarkHoursPage',
  '/td640bBluetoothFunc': 'SpeakerPage',

  '/rv22605Index/:id': 'ControlPage',
  '/rv22605AromaAlarmDetail': 'AlarmPage',
  '/rv22605Choosemusic': 'AlarmSound',
  '/rv22605AromaTimingAlarm': 'AromaTimerPage',
  '/v22605CenterBT': 'CentreKeyPage',

  '/rv22607Index/:id': 'ControlPage',
  '/rv22607Choosemusic': 'AlarmSound',
  '/v22607CenterBT': 'CentreKeyPage',

  '/fjr350': 'ControlPage',

  '/w672m_sleepAid': 'ControlPage',
  '/w672m_alarm': 'ControlPage',
  '/w672m_btSpeaker': 'ControlPage',
  '/w672m_alarmDetail': 'AlarmPage',
  '/w672m_chooseMusic': 'AlarmSound',

  // Only the phone opens these.
  '/ql461sleepaid': 'ControlPage',
  '/BluetoothFunc': 'SpeakerPage',
  '/rv22607AlarmDetail': 'AlarmPage',
  '/rv22607clockoff': 'DarkHoursPage',
  '/rv22607AromaTimingAlarm': 'AromaTimerPage',

  '/TempSleepAid': 'PhoneSleepAid',
  '/SleepAid': 'PlainSleepAid',

  '/interconnect': 'PairingPage',
  '/moreInterDevice': 'OtherSleepAids',
  '/morningWakeup': 'MorningWakeUp',
  '/eveningSleep': 'EveningSleep',
}

/** Props of screens that are used for several purposes. */
const props: Record<string, object> = {
  '/ql461sleepaid': { only: 'sleepAid' },
  '/ql438Bsleepaid': { only: 'sleepAid' },
  '/w672m_sleepAid': { only: 'sleepAid', title: 'sleep_aid_set' },
  '/w672m_alarm': { only: 'alarms', title: 'smart_clock' },
  '/w672m_btSpeaker': { only: 'phoneMusic', title: 'bluetooth_audio' },
  '/ql438BGestureSetWave': { gesture: 'wave' },
  '/ql438BGestureSetHover': { gesture: 'hover' },
}

/** All other screens need a device. */
const withoutDevice: (keyof Screens)[] = ['PhoneSleepAid', 'PlainSleepAid', 'PairingPage']

/** The phone may open a screen directly, also for a device that the user no longer owns. */
function requireDevice({ path, query }: RouteLocationNormalized) {
  // A route that belongs to one kind of device may come without it.
  const deviceType = kindOfScreen(path)
  if (!query.deviceType && deviceType) return { path, query: { ...query, deviceType }, replace: true }
  return useRoot().hasDevice(String(query.deviceType)) || '/index'
}

export const routes: RouteRecordRaw[] = Object.entries(screens).map(([path, screen]) => ({
  path,
  component: () => import('./screens').then((group) => group[screen]),
  props: props[path],
  beforeEnter: withoutDevice.includes(screen) ? undefined : requireDevice,
}))
