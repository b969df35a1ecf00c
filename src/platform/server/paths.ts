import { get, post } from './endpoints'
import type { FriendRecord, HelpDocuments, LoginRecord, PageDescription, SleepReminderRecord } from './records'

/** An e-mail address, or "+86 " and a mobile number; `type` tells which ("1", "2", "0" for neither). */
interface AccountName {
  username: string
  type: string
}

type Nothing = undefined

/** All that the app asks of the maker's server, under one name each. Odd spellings are the server's. */
export const paths = {
  countryCode: post<AccountName, { countryCode?: string }>('/pro/account/countrycode', {
    signed: 'name',
    mainland: true,
  }),
  login: post<{ username: string; password: string }, LoginRecord>('/pro/account/login', { signed: 'name' }),
  serverCode: post<Nothing, { servercode: string }>('/pro/account/servercode'),
  logOff: post<Nothing>('/pro/account/third/cancelAccount'),

  getSleepRemindTime: post<Nothing, { remind?: SleepReminderRecord }>('/pro/account/sleep/remind'),
  setSleepRemindTime: post<SleepReminderRecord>('/pro/account/sleep/remind/replace'),
  setReportPushFlag: post<{ pushFlag: string }>('/pro/account/sleep/remind/changePushFlag'),
  setFriendPushFlag: post<{ pushFriendFlag: string }>('/pro/account/sleep/remind/updatePushFriendFlag'),

  friendList: get<Nothing, { friends: FriendRecord[] }>('/pro/account/friend/list'),
  newFriendRequest: post<Nothing, boolean>('/pro/account/friend/hasFriendRequest'),

  getDocuments: get<{ channelId: number }, HelpDocuments>('/pro/other/description'),
  pageDescription: get<Nothing, PageDescription>('/pro/other/description/copyinfo'),
}
