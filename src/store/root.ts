import { defineStore } from 'pinia'
import { type BoundDevice, type DeviceCategory, device } from '../platform/server/deviceRecords'
import type { Pairing } from '../platform/server/lampRecords'
import type { LatestReportSummary } from '../platform/server/latestReports'
import { expirePageCookie, writePageCookie } from '../platform/server/pageCookie'
import {
  type FriendRecord,
  friend,
  type HomeAdvice,
  type MusicAlbum,
  type SleepReminderRecord,
} from '../platform/server/records'
import { local } from '../platform/storage/local'
import { dateFormat } from '../platform/time/dateFormat'
import { versionNumber } from '../platform/versionNumber'
import { savePassword } from './password'
import { mergeInto, persistRecord, restoreList, restoreRecord } from './persistence'
import type { Reading } from './reading'
import {
  emptyAccount,
  emptyHeader,
  emptyUser,
  emptyUserExt,
  type LoginCookie,
  loginCookie,
  type SharedHeader,
  type UserAccount,
  type UserExtRecord,
  type UserRecord,
} from './records'

type Kind = BoundDevice['deviceType']

const sameDevice = (one: Partial<BoundDevice>) => (other: BoundDevice) =>
  one.deviceName === other.deviceName && one.deviceType === other.deviceType

interface LastReading {
  deviceId: string
  side: number
  /** Milliseconds since 1970. */
  at: number
  reading: Reading
}

/** Nothing has been loaded since the log-in. */
export const nothingKnown = { devices: false, names: false }

/** The state of the signed-in user, which a log-out resets. Some records are restored from the last launch. */
export const userState = () => ({
  cookie: loginCookie(local.get('cookie')) ?? {},
  userAccount: restoreRecord('userAccount', emptyAccount),
  /** The user is changing the password. Until the server has answered, the old one or the new one may be valid. */
  isPasswordChanging: false,
  /** The server has refused the saved password. Until it accepts one, only the screens of the sign-in open. */
  mustLogIn: local.get('mustLogIn') === 1,
  user: restoreRecord('user', emptyUser),
  userExt: restoreRecord('userExt', emptyUserExt),

  deviceList: restoreList('user_device_list', device),
  /** Whether the devices with their roles, and the names of devices, have been loaded since the log-in. */
  known: nothingKnown,
  /** All products, loaded when the user first wants to add one. */
  categoryList: [] as DeviceCategory[],
  /** Kinds with new firmware that the user hasn't been told about since the login. */
  showNewVersionList: [] as Kind[],
  /** The versions that Bluetooth devices have told this phone, by `deviceId`. */
  toldVersions: {} as Record<string, string>,
  /** The last reading of the main monitor, and the side of the bed. */
  realtimeData: undefined as LastReading | undefined,
  /** How the scene's sleep aid ends: once the user sleeps, or after some minutes. */
  sleepConfig: { sleepFlag: true, sleepAidTime: 30 },
  /** How sleep aids react to their monitor, by `deviceId`, as the server has it. */
  pairings: {} as Record<string, Pairing>,
  /** The phone's music starts again after the last track. */
  musicLoops: local.get('musicMode') !== 1,

  /** The server's contents for the home page, once they are loaded. */
  homeData: undefined as { advice?: HomeAdvice } | undefined,
  /** The newest reports of both sides of the bed, as last loaded. The other side may have got another user since. */
  mySideReport: undefined as LatestReportSummary | undefined,
  otherSideReport: undefined as (LatestReportSummary & { userId: number }) | undefined,
  /**
   * A lamp with a Bluetooth speaker was bound, and the user hasn't been told yet that the phone can play music on it.
   */
  firstBind438B: undefined as Kind | undefined,
  /** The user was asked whether to load many nights now. */
  showSyncReportTips: false,
  /** The user may still be asked, after three hours of sleep, whether the night is over. */
  showSleepThreeHoursTip: true,

  friendList: restoreList('friendList', friend),
  newFriendRequest: false,
  sleepReminder: { flag: 1, weekday: '', hour: 22, minute: 0 } as SleepReminderRecord,
  /** The bedtime of which the phone will remind the user, in epoch seconds. */
  nextBedtime: undefined as number | undefined,
  /** 1: the server sends a message for each new report, and for each friend request. */
  sleepPushStatus: restoreRecord('sleepPushStatus', { pushFlag: 1 }),
  friendPushStatus: restoreRecord('friendPushStatus', { pushFriendFlag: 1 }),
  /** The clip-on monitors whose hours have been loaded since the last login. */
  hoursLoaded: [] as string[],
})

/** The state that all screens and services share. */
const rootState = () => ({
  ...userState(),
  /** Log-ins and log-outs since the page was opened. */
  logins: 0,
  userCountry: { countryCode: '', isNeedUpdateCountryCode: true },
  userServer: { httpAddress: '', tcpAddress: '', port: '' },
  header: { ...emptyHeader },
  /** Carries name and password between the log-in screen and the reset, in memory only. */
  findPassword: { user: '', password: '' },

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

type RootState = ReturnType<typeof rootState>

export const useRoot = defineStore('root', {
  state: rootState,

  getters: {
    /** The first bound device of a kind. */
    getDevice: (state) => (kind: number | string) =>
      state.deviceList.find(({ deviceType }) => deviceType === Number(kind)),
    hasDevice() {
      return (kind: number | string): boolean => Boolean(this.getDevice(kind))
    },
    hasNewVersion() {
      return (kind: Kind): boolean => {
        const { deviceVersion, upgradeInfo } = this.getDevice(kind) ?? {}
        return versionNumber(upgradeInfo?.devVer) > versionNumber(deviceVersion)
      }
    },
    shouldShowNewVersion: (state) => (kind: Kind) => state.showNewVersionList.includes(kind),
  },

  actions: {
    ADD_DEVICE(device: BoundDevice) {
      if (this.deviceList.some(sameDevice(device))) return
      this.deviceList.push({ ...device, createTime: dateFormat(new Date(), 'yyyy-MM-dd HH:mm:ss') })
    },
    UPDATE_DEVICE(device: Partial<BoundDevice>) {
      const bound = this.deviceList.find(sameDevice(device))
      if (bound) Object.assign(bound, device)
    },
    REMOVE_DEVICE(device: BoundDevice) {
      const place = this.deviceList.findIndex(sameDevice(device))
      if (place >= 0) this.deviceList.splice(place, 1)
    },
    setShowNewVersion(kind: Kind, show: boolean) {
      const others = this.showNewVersionList.filter((other) => other !== kind)
      this.showNewVersionList = show ? [...others, kind] : others
    },

    UPDATE_COOKIE(cookie: LoginCookie | null) {
      if (cookie) writePageCookie(cookie.sid ?? '')
      else expirePageCookie()
      persistRecord('cookie', this.cookie, cookie)
    },
    UPDATE_USER_ACCOUNT(account: Partial<UserAccount>) {
      mergeInto(this.userAccount, account)
      if (account.password) savePassword(account.password)
      const { password: _, ...plain } = this.userAccount
      local.set('userAccount', plain)
    },
    UPDATE_COUNTRYCODE(country: Partial<RootState['userCountry']>) {
      persistRecord('userCountry', this.userCountry, country)
    },
    UPDATE_SERVER(server: Partial<RootState['userServer']>) {
      persistRecord('userServer', this.userServer, server)
    },
    UPDATE_USER(user: Partial<UserRecord>) {
      persistRecord('user', this.user, user)
    },
    UPDATE_USER_EXT(userExt: Partial<UserExtRecord>) {
      persistRecord('userExt', this.userExt, userExt)
    },
    UPDATE_HEADER(header: Partial<SharedHeader>) {
      persistRecord('header', this.header, header)
    },
    SLEEPPUSH(status: RootState['sleepPushStatus']) {
      persistRecord('sleepPushStatus', this.sleepPushStatus, status)
    },
    FRIENDPUSH(status: RootState['friendPushStatus']) {
      persistRecord('friendPushStatus', this.friendPushStatus, status)
    },
    ADD_FRIEND_LIST(friends: FriendRecord[]) {
      this.friendList = friends
      local.set('friendList', friends)
    },
  },
})
