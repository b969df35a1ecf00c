import type { RouteRecordRaw } from 'vue-router'

type Screens = typeof import('./screens')

/** Each device has addresses of its own for what is one design. The last part of the first one is no parameter. */
const screens: Record<string, keyof Screens> = {
  '/ql461Index/id': 'ControlPage',
  '/ql461AlarmDetail': 'AlarmPage',
  '/ql4n1choosemusic': 'AlarmSound',
  '/ql461CenterBtn': 'CentreKeyPage',
  '/ql4n1timesetting': 'ClockPage',
  '/ql4n1clockoff': 'DarkHoursPage',
  '/ql461NightLight': 'NightLightPage',

  '/TempSleepAid': 'PhoneSleepAid',
}

export const routes: RouteRecordRaw[] = Object.entries(screens).map(([path, screen]) => ({
  path,
  component: () => import('./screens').then((group) => group[screen]),
}))
