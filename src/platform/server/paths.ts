import { env } from '../config'
import type {
  BedInfo,
  BedSide,
  FirmwareUpgradeInfo,
  SceneRole,
  ServerDevice,
  SideUser,
  SleepAidSettings,
  SleepScene,
} from './deviceRecords'
import { get, post } from './endpoints'
import type {
  FriendRecord,
  HelpDocuments,
  HomeFlowItem,
  LoginRecord,
  MusicAlbum,
  PageDescription,
  ServerUser,
  SleepReminderRecord,
} from './records'
import type { LatestReportSummary } from './reportRecords'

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

/** The one scene of a user. */
const scene = { sceneId: 100 }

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

  /** 2015: the account has a device of this kind already. */
  bindDevice: post<ServerDevice>('/pro/account/device/bind', { loginInFields: true }),
  /** `newWifiName` is the one that counts: Base64 of the name. */
  updateDeviceWifi: post<Pick<ServerDevice, 'deviceId' | 'deviceType' | 'wifiName'> & { newWifiName?: string }>(
    '/pro/account/device/wifi',
  ),
  bindDeviceList: get<Nothing, ServerDevice[]>('/pro/account/device/info'),
  getDeviceBindInfo: post<{ deviceId: string }, BedInfo>('/pro/account/device/deviceBindInfo'),
  getBindUserInfo: post<BedSide, SideUser>('/pro/device/api/bind/info'),
  /** 0: whoever sleeps on this side lets the other one see their data. */
  getDeviceShareInfo: post<BedSide, { dataShareFlag: number | string }>('/pro/device/data/share/get'),
  updateSnoreFlag: post<BedSide & { snoreFlag: number }>('/pro/account/device/snore/update'),
  /** `deviceIds` are joined by commas. */
  h5DevcieVersion: post<{ deviceIds: string }, FirmwareUpgradeInfo[]>('/pro/version/h5DevcieVersion/get', {
    fixed: { h5Version: env.APP_VERSION },
  }),

  sceneInfo: post<Nothing, SleepScene[]>('/pro/scene/info', { fixed: scene }),
  updateSceneInfo: post<{ scene: { sceneId: number; devices: SceneRole[] } }, SleepScene[] | undefined>(
    '/pro/scene/update',
    { loginInFields: true },
  ),
  sceneDeviceConfig: post<{ deviceId: string; deviceType: number }, SleepAidSettings[]>('/pro/scene/device/config', {
    fixed: scene,
  }),

  /** The start of the newest report, in epoch seconds; an account without a night has none. */
  userLastReportSummery: post<Nothing, { originStartTime?: number | string }>('/pro/data/history/lastReport'),
  /** Without a kind of monitor: of all of them. */
  historyDemo: post<{ userId: number | string; deviceType?: number }, LatestReportSummary>(
    '/pro/data/history/getLastestDayWeekMonth',
    { fixed: { reportType: '1' } },
  ),

  /** Sleep music for one kind of device; -1 is the phone itself, which names its channel too. */
  getAlbumsPtoB: get<{ deviceType: number; channelId?: number }, { recordList?: MusicAlbum[] }>(
    '/kelvanor-discovery/musicAlbum/albumsPtoB',
    { fixed: { startNum: 0, endNum: 100 } },
  ),

  getHomeData: get<Nothing, HomeFlowItem[]>('/pro/flow/configFlowApp/get'),
  getDocuments: get<{ channelId: number }, HelpDocuments>('/pro/other/description', { forAll: true }),
  pageDescription: get<Nothing, PageDescription>('/pro/other/description/copyinfo'),
}
