import type { DeviceKindCode } from '../devices/kinds/codes'
import { goBackTo } from '../ui/navigation'

/** Screens with found devices to choose from. */
const CHOICES = ['/autosearch', '/searchDevice']
/** Screens that set up the chosen device. */
const SET_UP = ['/confignetwork', '/r600configloading', '/selectleftright', '/addr600success']
/** Explains how to open a device's own network. */
const GUIDE = '/addvey2'
const OTHERS = ['/selectdevice', '/adddevice', '/addvey1', GUIDE, '/connectwifi', '/ql461configloading']

const isAmong = (paths: string[]) => (path: string) => paths.includes(path)
const isSetUpScreen = isAmong([...CHOICES, ...SET_UP, ...OTHERS])

export const continuesSetUp = isAmong(SET_UP)

export const backToChoice = () => goBackTo(isAmong(CHOICES), '/autosearch', { next: '/index' })

/** Goes back to the screen from which the user has started to add a device. */
export const leaveSetUp = () => goBackTo((path) => !isSetUpScreen(path), '/index')

interface SetUp {
  deviceType: DeviceKindCode | string
  device?: object
  fromWhere?: string
}

/**
 * Goes back to where the user can correct a failure: the form, or the guide for a new device with its own network.
 * Never to the guide when the user's own device changes its Wi-Fi: from there any device would get the password, even a
 * neighbour's.
 */
export const tryAgain = ({ deviceType, device, fromWhere }: SetUp) =>
  device || fromWhere === 'configWifi'
    ? goBackTo((path) => path === '/confignetwork', '/confignetwork', { deviceType, device, fromWhere })
    : goBackTo(isAmong([GUIDE, ...CHOICES]), GUIDE, { deviceType })
