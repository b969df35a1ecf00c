import { reactive } from 'vue'
import { boolean, listOf, or, record } from '../platform/read'
import { type BoundDevice, type DeviceCategory, device, scene } from '../platform/server/deviceRecords'
import type { Pairing } from '../platform/server/lampRecords'
import type { LatestReportSummary } from '../platform/server/latestReports'
import { friend, type HomeAdvice, type MusicAlbum } from '../platform/server/records'
import type { Reading } from './reading'
import { emptyAccount, emptyHeader, emptyUser, emptyUserExt, loginCookie } from './records'
import { restored, storeChanges, stored } from './stored'

export type Kind = BoundDevice['deviceType']

interface LastReading {
  deviceId: string
  side: number
  /** Milliseconds since 1970. */
  at: number
  reading: Reading
}

/** Nothing has been loaded since the log-in. */
export const nothingKnown = { devices: false, names: false }

/** The user's state that outlives a restart of the app. A log-out empties it. */
export const storedOfUser = {
  cookie: stored('cookie', loginCookie),
  /** The password is only in the phone's secure store. */
  userAccount: stored('userAccount', record(emptyAccount), ({ password: _, ...account }) => account),
  /** The server has refused the saved password. Until it accepts one, only the screens of the sign-in open. */
  mustLogIn: stored('mustLogIn', (given) => given === 1, Number),
  user: stored('user', record(emptyUser)),
  userExt: stored('userExt', record(emptyUserExt)),

  // Friends and messages
  friendList: stored('friendList', listOf(friend)),
  /** Another user has asked to be a friend. */
  newFriendRequest: stored('newFriendRequest', or(boolean, false)),
  sleepReminder: stored('sleepReminder', record({ flag: 1, weekday: '', hour: 22, minute: 0 })),
  /** 1: the server sends a message for each new report, and for each friend request. */
  sleepPushStatus: stored('sleepPushStatus', record({ pushFlag: 1 })),
  friendPushStatus: stored('friendPushStatus', record({ pushFriendFlag: 1 })),

  // Devices
  /** Without the firmware offers, which are loaded again. */
  deviceList: stored('user_device_list', listOf(device), (devices) =>
    devices.map(({ upgradeInfo: _, ...device }) => device),
  ),
  /** Which devices monitor the sleep and help to fall asleep, as the server has it. */
  sleepScene: stored('sleep_scene_info', scene),
  /** The phone's music starts again after the last track. */
  musicLoops: stored(
    'musicMode',
    (mode) => mode !== 1,
    (loops) => (loops ? 0 : 1),
  ),
}

/** The user's state in this run of the app. */
export const userState = () => ({
  /** The user is changing the password. Until the server has answered, the old one or the new one may be valid. */
  isPasswordChanging: false,
  /** Carries name and password between the log-in screen and the reset, in memory only. */
  findPassword: { user: '', password: '' },
  /** The bedtime of which the phone will remind the user, in epoch seconds. */
  nextBedtime: undefined as number | undefined,

  // Devices
  /** Whether the devices with their roles, and the names of devices, have been loaded since the log-in. */
  known: nothingKnown,
  /** When the server has last listed the devices, in milliseconds. 0: since then somebody else may have got one. */
  devicesListedAt: 0,
  /** When it has first done so since the user opened the app or came back to it, in milliseconds. 0: not yet. */
  listedSinceReturn: 0,
  /** All products, loaded when the user first wants to add one. */
  categoryList: [] as DeviceCategory[],
  /** Kinds with new firmware that the user hasn't been told about since the login. */
  showNewVersionList: [] as Kind[],
  /** The versions that Bluetooth devices have told this phone, by `deviceId`. */
  toldVersions: {} as Record<string, string>,
  /** The clip-on monitors whose hours have been loaded since the last login. */
  hoursLoaded: [] as string[],
  /** How sleep aids react to their monitor, by `deviceId`, as the server has it. */
  pairings: {} as Record<string, Pairing>,
  /** How the scene's sleep aid ends: once the user sleeps, or after some minutes. */
  sleepConfig: { sleepFlag: true, sleepAidTime: 30 },
  /**
   * A lamp with a Bluetooth speaker was bound, and the user hasn't been told yet that the phone can play music on it.
   */
  firstBind438B: undefined as Kind | undefined,

  // The home page
  /** The last reading of the main monitor, and the side of the bed. */
  realtimeData: undefined as LastReading | undefined,
  /** The server's contents for the home page, once they are loaded. */
  homeData: undefined as { advice?: HomeAdvice } | undefined,
  /** The newest reports of both sides of the bed, as last loaded. The other side may have got another user since. */
  mySideReport: undefined as LatestReportSummary | undefined,
  otherSideReport: undefined as (LatestReportSummary & { userId: number }) | undefined,
  /** Despite its name: don't ask again. The user has answered an automatic sync whether to load many nights now. */
  showSyncReportTips: false,
  /** The user may still be asked, after three hours of sleep, whether the night is over. */
  showSleepThreeHoursTip: true,
})

const phoneState = () => ({
  /** Log-ins and log-outs since the page was opened. */
  logins: 0,
  bleEnable: false,
  networkState: true,
  foreground: false,
  /** 1: the phone shows 24-hour times. */
  timeMode: 1,
  systemVolume: 100,

  /** Sleep music that the phone itself can play. */
  albumList: [] as MusicAlbum[],
  /**
   * The phone's player, and ids of tracks: the current one, those on the phone, and running downloads with their
   * percentage.
   */
  musicInfo: { playing: false, musicId: 1, downloaded: [] as number[], progress: {} as Record<number, number> },
})

const storedMembers = {
  ...storedOfUser,
  /** Made anew at each start. */
  header: stored('header', () => ({ ...emptyHeader })),
}

export function rootState() {
  const state = { ...restored(storedMembers), ...userState(), ...phoneState() }
  storeChanges(storedMembers, reactive(state))
  return state
}
