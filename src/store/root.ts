import { defineStore } from 'pinia'
import type { BoundDevice } from '../platform/server/deviceRecords'
import { expirePageCookie, writePageCookie } from '../platform/server/pageCookie'
import { dateFormat } from '../platform/time/dateFormat'
import { versionNumber } from '../platform/versionNumber'
import { savePassword } from './password'
import type { LoginCookie, UserAccount } from './records'
import { type Kind, rootState, storedOfUser, userState } from './state'
import { emptyStorage, firstValues } from './stored'

/** As on the server, name and kind together identify a device. */
const sameDevice = (one: Partial<BoundDevice>) => (other: BoundDevice) =>
  one.deviceName === other.deviceName && one.deviceType === other.deviceType

/** The state that all screens and services share. */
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

    /** The page's own requests need the login in a cookie of the page. `null`: nobody is logged in. */
    UPDATE_COOKIE(cookie: LoginCookie | null) {
      if (cookie) writePageCookie(cookie.sid ?? '')
      else expirePageCookie()
      Object.assign(this.cookie, cookie ?? { sid: '', remember: '' })
    },
    UPDATE_USER_ACCOUNT(account: Partial<UserAccount>) {
      Object.assign(this.userAccount, account)
      if (account.password) savePassword(account.password)
    },
    /** Deletes the state of the user, also for the next launch. */
    clearUser() {
      Object.assign(this, firstValues(storedOfUser), userState())
      // Last, since each change of the state is stored.
      emptyStorage(storedOfUser)
    },
  },
})
