import { get, post } from './endpoints'
import type {
  FriendRecord,
  HelpDocuments,
  LoginRecord,
  PageDescription,
  ServerUser,
  SleepReminderRecord,
} from './records'

/** An e-mail address, or "+86 " and a mobile number; `type` tells which ("1", "2", "0" for neither). */
interface AccountName {
  username: string
  type: string
}

interface CodeRequest extends AccountName {
  /** The phone's own number. */
  IMEI: string
}

interface Registration extends AccountName {
  code: string
  password: string
  password2: string
}

type ProfileField = 'gender' | 'birthday' | 'height' | 'weight' | 'nickname'

type Nothing = undefined

/** All that the app asks of the maker's server, under one name each. Odd spellings are the server's. */
export const paths = {
  countryCode: post<AccountName, { countryCode?: string }>('/pro/account/countrycode', {
    open: true,
    signed: true,
    mainland: true,
  }),
  login: post<{ username: string; password: string }, LoginRecord>('/pro/account/login', { open: true, signed: true }),
  userExists: post<AccountName, { exist: boolean }>('/pro/account/user/exist', { open: true }),
  /** Given out once before each code that is sent to a user; the phone signs it. */
  serverCode: post<Nothing, { servercode?: string }>('/pro/account/servercode', { open: true }),
  sendResetCode: post<CodeRequest>('/pro/account/pwd/forget/setp1', { open: true }),
  sendRegisterCode: post<CodeRequest>('/pro/account/register/code', { open: true }),
  checkCode: post<AccountName & { code: string }>('/pro/account/user/code/check', { open: true }),
  setForgottenPassword: post<AccountName & { code: string; password: string }>('/pro/account/pwd/forget/setp2', {
    open: true,
  }),
  register: post<Registration, { user: ServerUser }>('/pro/account/register/registerWithCode', {
    open: true,
    signed: true,
  }),
  editPersonInfo: post<Partial<Record<ProfileField, string>>, ServerUser>('/pro/account/user/edit'),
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
