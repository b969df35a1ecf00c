import type { DeviceKindCode } from '../devices/kinds/codes'
import { goBackTo } from '../ui/navigation'

/** Screens on which a device is chosen. */
const CHOICES = ['/autosearch', '/searchDevice']
/** Screens between that and a device that works. */
const SET_UP = ['/confignetwork', '/r600configloading', '/selectleftright', '/addr600success']
/** Where somebody learns how a device opens its own network. */
const GUIDE = '/addvey2'
const OTHERS = ['/selectdevice', '/adddevice', '/addvey1', GUIDE, '/connectwifi', '/ql461configloading']

const isAmong = (paths: string[]) => (path: string) => paths.includes(path)
const isOnTheWay = isAmong([...CHOICES, ...SET_UP, ...OTHERS])

export const keepsMeeting = isAmong(SET_UP)

export const backToChoice = () => goBackTo(isAmong(CHOICES), '/autosearch', { next: '/index' })

/** To the screen on which somebody wanted to set a device up. */
export const leaveSetUp = () => goBackTo((path) => !isOnTheWay(path), '/index')

/** To where a failure can be put right: the form, or for a device with a network of its own the way to open that. */
export const tryAgain = ({ deviceType, device }: { deviceType: DeviceKindCode | string; device?: object }) =>
  device
    ? goBackTo((path) => path === '/confignetwork', '/confignetwork', { device })
    : goBackTo(isAmong([GUIDE, ...CHOICES]), GUIDE, { deviceType })
