import { goBackTo } from '../ui/navigation'

/** Screens on which a device is chosen. */
const CHOICES = ['/autosearch', '/searchDevice', '/adddevice']
/** Screens between that and a device that works. */
const SET_UP = ['/confignetwork', '/r600configloading', '/selectleftright', '/addr600success']

const isAmong = (paths: string[]) => (path: string) => paths.includes(path)
const isOnTheWay = isAmong([...CHOICES, ...SET_UP, '/selectdevice'])

export const keepsMeeting = isAmong(SET_UP)

export const backToChoice = () => goBackTo(isAmong(CHOICES), '/autosearch', { next: '/index' })

/** To the screen on which somebody wanted to set a device up. */
export const leaveSetUp = () => goBackTo((path) => !isOnTheWay(path), '/index')
