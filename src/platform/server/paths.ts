import { env } from '../config'
import { boolean, id, listOf, number, record, required, text } from '../read'
import {
  type BedSide,
  type BoundDevice,
  bed,
  changedScenes,
  deviceCategory,
  devices,
  firmwares,
  type SceneRole,
  scene,
  sideUser,
  sleepAid,
  type WorkingHours,
  workingHours,
} from './deviceRecords'
import { final, get, post } from './endpoints'
import {
  type AromaTime,
  aromaTime,
  clockAlarm,
  type DarkHours,
  darkHours,
  lampAlarm,
  type NightLightRecord,
  nightLight,
  type Pairing,
  pairing,
  type SentAlarm,
  type ServerClockAlarm,
  settingItems,
} from './lampRecords'
import { latestReports, newestReport } from './latestReports'
import {
  advice,
  album,
  deviceSounds,
  friend,
  helpDocuments,
  login,
  type Profile,
  pageDescription,
  profile,
  reminder,
  type SleepReminderRecord,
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

interface Friend {
  friendUserId: string
}

interface Upload {
  historyList: string
  userId: string
}

/** The three flags have the same value. 1: the music ends once the user sleeps. */
interface PhoneSleepAidSetting {
  /** The user's number. */
  deviceId: string
  sleepAidingflag: 0 | 1
  musicFlag: 0 | 1
  smartStopFlag: 0 | 1
  musicSeqid: number
  /** Minutes. */
  aidingTime: number
}

type UnitField = 'heightType' | 'weightType' | 'temperatureType'

/** Every user has exactly one scene, with this number. */
const ownScene = { sceneId: 100 }

/** All operations of the maker's server that the app uses. Odd spellings are the server's. */
export const paths = {
  countryCode: post<AccountName>('/pro/account/countrycode', { isSignIn: true, signed: true, mainland: true }).mayRead(
    record({}, { countryCode: id }),
  ),
  login: post<{ username: string; password: string }>('/pro/account/login', { isSignIn: true, signed: true }).reads(
    login,
  ),
  userExists: post<AccountName>('/pro/account/user/exist', { isSignIn: true }).reads(record({ exist: false })),
  /** Needed before each code that the server sends to a user. The phone signs it. */
  serverCode: post('/pro/account/servercode', { isSignIn: true }).reads(record({ servercode: id })),
  sendResetCode: post<CodeRequest>('/pro/account/pwd/forget/setp1', { isSignIn: true }),
  sendRegisterCode: post<CodeRequest>('/pro/account/register/code', { isSignIn: true }),
  checkCode: post<AccountName & { code: string }>('/pro/account/user/code/check', { isSignIn: true }),
  setForgottenPassword: post<AccountName & { code: string; password: string }>('/pro/account/pwd/forget/setp2', {
    isSignIn: true,
  }),
  register: post<Registration>('/pro/account/register/registerWithCode', { isSignIn: true, signed: true }).reads(login),
  /** Answers what it has saved. */
  editPersonInfo: post<Profile>('/pro/account/user/edit').mayRead(profile),
  /** The same after a sign-up. */
  startProfile: post<Profile>('/pro/account/user/edit', { signInHeaders: true }).mayRead(profile),
  editPersonExt: post<Partial<Record<UnitField, string>>>('/pro/account/user/ext/edit'),
  changePassword: get<{ password: string; newPassword: string; newPassword2: string }>('/pro/account/pwd/reset', {
    signInHeaders: true,
  }),
  /** A second login name: the address or number that the account still lacks. */
  sendBindCode: post<CodeRequest>('/pro/account/user/bind/step1', { signInHeaders: true }),
  bindAccount: post<AccountName & { code: string }>('/pro/account/user/bind/step2', {
    signInHeaders: true,
    signed: true,
  }),
  logOff: post('/pro/account/third/cancelAccount'),

  getSleepRemindTime: post('/pro/account/sleep/remind').mayRead(record({}, { remind: reminder })),
  setSleepRemindTime: post<SleepReminderRecord>('/pro/account/sleep/remind/replace'),
  /** `userId` 0: the server has no flags for this user. A single missing flag is off. */
  getPushFlags: post('/pro/account/sleep/remind/queryPushFlag').reads(
    record({ userId: 0, pushFlag: 0, pushFriendFlag: 0 }),
  ),
  setReportPushFlag: post<{ pushFlag: number }>('/pro/account/sleep/remind/changePushFlag'),
  setFriendPushFlag: post<{ pushFriendFlag: number }>('/pro/account/sleep/remind/updatePushFriendFlag'),

  friendList: get('/pro/account/friend/list').reads(record({ friends: listOf(friend) })),
  newFriendRequest: post('/pro/account/friend/hasFriendRequest').reads(boolean),
  friendRequestList: post('/pro/account/friend/request/list').mayRead(listOf(friend)),
  agreeFriendRequest: post<Friend>('/pro/account/friend/agree'),
  /** Finds a user by login name: an e-mail address, or "+86 " and a mobile number. */
  searchFriend: post<{ username: string }>('/pro/account/user/search').reads(record({ userInfo: friend })),
  addFriend: post<{ username: string }>('/pro/account/friend/request/v2'),
  deleteFriend: post<Friend>('/pro/account/friend/del'),
  /** The user's own name for a friend. */
  setFriendRemark: post<Friend & { remarkName: string }>('/pro/account/friend/remark'),

  /** All products that a user can add. */
  deviceCategories: post('/pro/device/devicelist').reads(record({ deviceCategory: listOf(deviceCategory) })),
  /** Fails with 2015 if the account already has a device of this kind. */
  bindDevice: final(post<BoundDevice>('/pro/account/device/bind', { loginInFields: true })),
  /** The server uses `newWifiName`, the name as Base64. */
  updateDeviceWifi: post<Pick<BoundDevice, 'deviceId' | 'deviceType' | 'wifiName'> & { newWifiName?: string }>(
    '/pro/account/device/wifi',
  ),
  bindDeviceList: get('/pro/account/device/info').reads(devices),
  /** Not for devices on Wi-Fi, which report their version themselves. */
  uploadDeviceVersion:
    post<Pick<BoundDevice, 'deviceId' | 'deviceType' | 'deviceVersion'>>('/pro/account/device/version'),
  getDeviceBindInfo: post<{ deviceId: string }>('/pro/account/device/deviceBindInfo').mayRead(bed),
  getBindUserInfo: post<BedSide>('/pro/device/api/bind/info').mayRead(sideUser),
  /** `dataShareFlag` 0: the user of this side shares their data with the other side. */
  getDeviceShareInfo: post<BedSide>('/pro/device/data/share/get').reads(record({ dataShareFlag: number })),
  updateDeviceShareInfo: post<BedSide & { dataShareFlag: number }>('/pro/device/data/share/update'),
  unbindDevice: post<{ deviceId: string; deviceType: number }>('/pro/account/device/unbind'),
  updateSnoreFlag: post<{
    deviceId: string
    deviceType: number
    leftRight?: number
    snoreFlag: number
    snInterveneLevel?: number
  }>('/pro/account/device/snore/update'),
  /** `deviceIds` are joined by commas. */
  h5DevcieVersion: post<{ deviceIds: string }>('/pro/version/h5DevcieVersion/get', {
    fixed: { h5Version: env.APP_VERSION },
  }).mayRead(firmwares),

  sceneInfo: post('/pro/scene/info', { fixed: ownScene }).mayRead(listOf(scene)),
  updateSceneInfo: post<{ scene: { sceneId: number; devices: SceneRole[] } }>('/pro/scene/update', {
    loginInFields: true,
  }).mayRead(changedScenes),
  sceneDeviceConfig: post<{ deviceId: string; deviceType: number }>('/pro/scene/device/config', {
    fixed: ownScene,
  }).mayRead(listOf(sleepAid)),

  /** The phone's own sleep aid settings. */
  configurePhone: get<PhoneSleepAidSetting>('/pro/scene/config/mobile', {
    signInHeaders: true,
    fixed: { ...ownScene, musicPlayType: 0, volum: -1, sceneSubId: 0, deviceType: -1, musicFrom: 0, musicType: 1 },
  }),

  /** For a clip-on monitor this path answers its working hours. */
  clipOnHours: post<{ deviceId: string; deviceType: number }>('/pro/scene/device/config', {
    fixed: ownScene,
  }).mayRead(listOf(workingHours)),
  /** `weekday` 127: every day. */
  setClipOnHours: post<
    Pick<BoundDevice, 'deviceId' | 'deviceName' | 'deviceType'> & WorkingHours & { weekday: 127; flag: 1 }
  >('/pro/scene/config/tulme', { fixed: ownScene }),

  /** Nights that the phone has fetched from nearby monitors, as JSON text. The server accepts all or none. */
  uploadNights: post<Upload>('/pro/data/history/upload'),
  uploadAutoNights: post<Upload>('/pro/data/history/uploadAuto'),
  userLastReportSummery: post('/pro/data/history/lastReport').mayRead(newestReport),
  /** The newest reports, or samples while there are none. Without `deviceType` it covers all monitors. */
  historyDemo: post<{ userId: number | string; deviceType?: number }>('/pro/data/history/getLastestDayWeekMonth', {
    fixed: { reportType: '1' },
  }).reads(latestReports),

  /** `lang`: "en", "zh", and every other language as the app names it. */
  getLicense: post<{ lang: string }>('/pro/terms/info', { fixed: { channelId: env.channelId } }).reads(
    record({ content: text }),
  ),
  getHelpCenterList: get<{ lang?: string }>('/pro/help/faq/list', {
    fixed: { channelId: env.channelId, category: 'pinorlet2' },
  }).mayRead(listOf(record({ id, title: id }))),
  /** Only available in English. */
  getHelpCenterDetail: get<{ id: string }>('/pro/help/faq/detail', {
    fixed: { site: '', channelId: env.channelId, lang: 'en' },
  }).reads(record({ content: text })),

  /** Sleep music for one kind of device. -1 is the phone itself, which also sends its `channelId`. */
  getAlbumsPtoB: get<{ deviceType: number; channelId?: number }>('/kelvanor-discovery/musicAlbum/albumsPtoB', {
    fixed: { startNum: 0, endNum: 100 },
  }).reads(record({ recordList: listOf(album) })),

  /** The built-in sounds of a kind of device. */
  deviceMusic: get<{ deviceType: number }>('/pro/config/music').reads(deviceSounds),

  /** Alarms of all the user's lamps on Wi-Fi. Changes fail with 1013 if the lamp is offline; it gets them later. */
  wifiLampAlarms: get('/pro/ql461/clock/config/get').mayRead(listOf(lampAlarm)),
  addWifiLampAlarm: post<SentAlarm>('/pro/ql461/clock/config/add'),
  changeWifiLampAlarm: post<SentAlarm>('/pro/ql461/clock/config/update'),
  deleteWifiLampAlarm: post<{ seqid: number }>('/pro/ql461/clock/config/del'),

  /** Alarms of all the user's Bluetooth lamps. The phone itself sends them to the lamp. */
  nearbyLampAlarms: get('/pro/scene/clock/get').mayRead(listOf(lampAlarm)),
  addNearbyLampAlarm: post<SentAlarm>('/pro/scene/clock/add').reads(record({ seqid: number })),
  /** Alarms of the aroma light are read from another path, and added with another method. The rest is the same. */
  aromaLightAlarms: get('/pro/scene/clock/config/get').mayRead(listOf(lampAlarm)),
  addAromaLightAlarm: get<SentAlarm>('/pro/scene/clock/add').mayRead(record({}, { seqid: number })),
  changeNearbyLampAlarm: post<SentAlarm>('/pro/scene/clock/update'),
  deleteNearbyLampAlarm: post<{ seqid: number }>('/pro/scene/clock/del'),
  /**
   * Alarms of the user's clock on Wi-Fi. Changes fail with 16 while it is being set up, and with 1013 if it is offline;
   * it may get them later.
   */
  clockAlarms: post<{ deviceType: number }>('/pro/td650/clock/config/get').mayRead(listOf(clockAlarm)),
  /** Adds, changes or deletes an alarm. */
  changeClockAlarm: post<ServerClockAlarm & { deviceType: number }>('/pro/td650/clock/config/update'),
  /** How a sleep aid reacts to its monitor. */
  pairing: post<{ deviceId: string }>('/pro/td650/clock/config/getIntelligentDevice').reads(pairing),
  savePairing: post<Pairing>('/pro/td650/clock/config/addIntelligentDevice'),

  /** Times at which an aroma light gives off scent. The phone itself sends them to the light. */
  aromaTimes: get<{ deviceType: number; deviceId: string }>('/pro/device/aromaOpenSetting').mayRead(listOf(aromaTime)),
  addAromaTime: post<Omit<AromaTime, 'seqId'>>('/pro/device/aromaOpenSetting/insert').reads(record({ seqId: number })),
  changeAromaTime: post<AromaTime>('/pro/device/aromaOpenSetting/update'),
  deleteAromaTime: post<{ seqId: number }>('/pro/device/aromaOpenSetting/del'),

  /** The record is missing if the night light was never set. */
  nightLight: get<{ deviceId: string }>('/pro/scene/nightlight/get').reads(
    record({}, { nightLight: required(nightLight) }),
  ),
  saveWifiNightLight: post<NightLightRecord & { deviceType: number }>('/pro/scene/nightlight/tcp/update', {
    fixed: { opCode: 3 },
  }),
  saveNearbyNightLight: post<NightLightRecord>('/pro/scene/nightlight/update'),
  /** The settings of keys and gestures. */
  deviceSettings: get<{ deviceId: string; deviceType: number }>('/pro/config/device/setting/info/v2').mayRead(
    settingItems,
  ),
  /** `seqid` 0: the server doesn't have this setting yet. */
  saveDeviceSetting: post<{
    seqid: number
    deviceId: string
    deviceType: number
    settingItem: string
    settingValue: string
  }>('/pro/config/device/setting/update'),
  /** Lamps identify a course by its index in this list. */
  relaxCourses: get('/pro/pressure/data/byUserId').mayRead(listOf(record({ type: '' }))),
  darkHours: get<{ deviceId: string }>('/pro/other/clockdormancy/get').mayRead(darkHours),
  saveDarkHours: post<DarkHours>('/pro/other/clockdormancy/replace'),

  /** Contents for the home page. Only the last entry of each type counts. Type 4 is the advice. */
  getHomeData: get('/pro/flow/configFlowApp/get').mayRead(listOf(record({ type: number, data: advice }))),
  getDocuments: get<{ channelId: number }>('/pro/other/description', { forAll: true }).reads(helpDocuments),
  pageDescription: get('/pro/other/description/copyinfo').reads(pageDescription),
}
