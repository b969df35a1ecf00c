import { defineStore } from 'pinia'
import { type DeviceCategory, device } from '../../platform/server/deviceRecords'
import type { Pairing } from '../../platform/server/lampRecords'
import type { LatestReportSummary } from '../../platform/server/latestReports'
import {
  type FriendRecord,
  friend,
  type HomeAdvice,
  type MusicAlbum,
  type SleepReminderRecord,
} from '../../platform/server/records'
import { local } from '../../platform/storage/local'
import { dateFormat } from '../../platform/time/dateFormat'
import type { BoundDevice } from '../kinds/boundDevice'
import type { DeviceKindCode } from '../kinds/codes'
import { expirePageCookie, writePageCookie } from './pageCookie'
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

const sameDevice = (one: Partial<BoundDevice>) => (other: BoundDevice) =>
  one.deviceName === other.deviceName && one.deviceType === other.deviceType

interface LastReading {
  deviceId: string
  side: number
  /** Milliseconds since 1970. */
  at: number
  reading: Reading
}

/** The server has told nothing yet since the log-in. */
export const nothingKnown = { devices: false, names: false }

/** What belongs to the signed-in user: a log-out makes all of it new. Restored records are those of the last launch. */
export const userState = () => ({
  cookie: loginCookie(local.get('cookie')) ?? {},
  userAccount: restoreRecord('userAccount', emptyAccount),
  user: restoreRecord('user', emptyUser),
  userExt: restoreRecord('userExt', emptyUserExt),

  deviceList: restoreList('user_device_list', device),
  /** Whether the server has told the user's devices with their roles, and the names of devices, since the log-in. */
  known: nothingKnown,
  /** What products there are, once somebody has wanted to choose one. */
  categoryList: [] as DeviceCategory[],
  /** Kinds whose new firmware the user has not been told of since the login. */
  showNewVersionList: [] as DeviceKindCode[],
  /** What the main monitor measured last, and on which side of the bed. */
  realtimeData: undefined as LastReading | undefined,
  /** How the scene's sleep aid ends: once the user sleeps, or after some minutes. */
  sleepConfig: { sleepFlag: true, sleepAidTime: 30 },
  /** What sleep aids do on the word of their monitor, by their numbers, as the server has it. */
  pairings: {} as Record<string, Pairing>,
  /** On the phone the first piece of music follows the last one. */
  musicLoops: local.get('musicMode') !== 1,

  /** What the server wants to be seen on the home page, once it was asked. */
  homeData: undefined as { advice?: HomeAdvice } | undefined,
  /** The newest reports of both sides of the bed, as the server told them last. */
  mySideReport: undefined as LatestReportSummary | undefined,
  otherSideReport: undefined as LatestReportSummary | undefined,
  /** A lamp with a Bluetooth speaker was bound, and its user doesn't know yet that their phone can play over it. */
  firstBind438B: undefined as DeviceKindCode | undefined,
  /** The user was asked whether many nights may come now. */
  showSyncReportTips: false,
  /** The user may still be asked, after three hours of sleep, whether the night is over. */
  showSleepThreeHoursTip: true,

  friendList: restoreList('friendList', friend),
  newFriendRequest: false,
  sleepReminder: { flag: 1, weekday: '', hour: 22, minute: 0 } as SleepReminderRecord,
  /** 1: the server sends a message for each new report, and for each friend who asks. */
  sleepPushStatus: restoreRecord('sleepPushStatus', { pushFlag: 1 }),
  friendPushStatus: restoreRecord('friendPushStatus', { pushFriendFlag: 1 }),
  /** The hours of a clip-on monitor weren't asked for yet since the last login. */
  firstLogin: true,
})

/** What every screen and service shares. */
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
  /** The phone's player, and the tracks by their numbers: the current one, those on the phone, and percents of downloads. */
  musicInfo: { playing: false, musicId: 1, downloaded: [] as number[], progress: {} as Record<number, number> },
})

export type RootState = ReturnType<typeof rootState>

export const useRoot = defineStore('root', {
  state: rootState,

  getters: {
    /** The first bound device of a kind. */
    getDevice: (state) => (kind: number | string) =>
      state.deviceList.find(({ deviceType }) => deviceType === Number(kind)),
    hasDevice() {
      return (kind: number | string): boolean => Boolean(this.getDevice(kind))
    },
    /** Versions are decimal numbers: 1.9 is newer than 1.10. */
    hasNewVersion() {
      return (kind: DeviceKindCode): boolean => {
        const { deviceVersion = '', upgradeInfo } = this.getDevice(kind) ?? {}
        return parseFloat(upgradeInfo?.devVer ?? '') > parseFloat(deviceVersion)
      }
    },
    shouldShowNewVersion: (state) => (kind: DeviceKindCode) => state.showNewVersionList.includes(kind),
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
    setShowNewVersion(kind: DeviceKindCode, show: boolean) {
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
