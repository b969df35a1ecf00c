import { env } from '../config'
import { id, listOf, number, promised, record, text, yes } from '../read'
import {
  type BedSide,
  bed,
  changedScenes,
  device,
  deviceCategory,
  firmwares,
  type SceneRole,
  type ServerDevice,
  scene,
  sideUser,
  sleepAid,
  type WorkingHours,
  workingHours,
} from './deviceRecords'
import { get, post } from './endpoints'
import {
  clockAlarm,
  type DarkHours,
  darkHours,
  lampAlarm,
  type NightLightRecord,
  nightLight,
  type Pairing,
  pairing,
  type ScentTime,
  type SentAlarm,
  type ServerClockAlarm,
  scentTime,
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

/** Three flags for one thing: 1 ends the music once its user sleeps. */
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

/** The one scene of a user. */
const ownScene = { sceneId: 100 }

/** All that the app asks of the maker's server, under one name each. Odd spellings are the server's. */
export const paths = {
  countryCode: post<AccountName>('/pro/account/countrycode', { open: true, signed: true, mainland: true }).mayRead(
    record({}, { countryCode: id }),
  ),
  login: post<{ username: string; password: string }>('/pro/account/login', { open: true, signed: true }).reads(login),
  userExists: post<AccountName>('/pro/account/user/exist', { open: true }).reads(record({ exist: false })),
  /** Given out once before each code that is sent to a user; the phone signs it. */
  serverCode: post('/pro/account/servercode', { open: true }).reads(record({ servercode: id })),
  sendResetCode: post<CodeRequest>('/pro/account/pwd/forget/setp1', { open: true }),
  sendRegisterCode: post<CodeRequest>('/pro/account/register/code', { open: true }),
  checkCode: post<AccountName & { code: string }>('/pro/account/user/code/check', { open: true }),
  setForgottenPassword: post<AccountName & { code: string; password: string }>('/pro/account/pwd/forget/setp2', {
    open: true,
  }),
  register: post<Registration>('/pro/account/register/registerWithCode', { open: true, signed: true }).reads(login),
  /** Answers what it has saved. */
  editPersonInfo: post<Profile>('/pro/account/user/edit').mayRead(profile),
  editPersonExt: post<Partial<Record<UnitField, string>>>('/pro/account/user/ext/edit'),
  changePassword: get<{ password: string; newPassword: string; newPassword2: string }>('/pro/account/pwd/reset', {
    sharedHeader: true,
  }),
  /** A second login name: the address or number that the account still lacks. */
  sendBindCode: post<CodeRequest>('/pro/account/user/bind/step1', { sharedHeader: true }),
  bindAccount: post<AccountName & { code: string }>('/pro/account/user/bind/step2', {
    sharedHeader: true,
    signed: true,
  }),
  logOff: post('/pro/account/third/cancelAccount'),

  getSleepRemindTime: post('/pro/account/sleep/remind').mayRead(record({}, { remind: reminder })),
  setSleepRemindTime: post<SleepReminderRecord>('/pro/account/sleep/remind/replace'),
  /** Without a user the server knows nothing. A flag that is missing is off. */
  getPushFlags: post('/pro/account/sleep/remind/queryPushFlag').reads(
    record({ userId: 0, pushFlag: 0, pushFriendFlag: 0 }),
  ),
  setReportPushFlag: post<{ pushFlag: number }>('/pro/account/sleep/remind/changePushFlag'),
  setFriendPushFlag: post<{ pushFriendFlag: number }>('/pro/account/sleep/remind/updatePushFriendFlag'),

  friendList: get('/pro/account/friend/list').reads(record({ friends: listOf(friend) })),
  newFriendRequest: post('/pro/account/friend/hasFriendRequest').reads(yes),
  friendRequestList: post('/pro/account/friend/request/list').mayRead(listOf(friend)),
  agreeFriendRequest: post<Friend>('/pro/account/friend/agree'),
  /** Somebody by login name: an e-mail address, or "+86 " and a mobile number. */
  searchFriend: post<{ username: string }>('/pro/account/user/search').reads(record({ userInfo: friend })),
  addFriend: post<{ username: string }>('/pro/account/friend/request/v2'),
  deleteFriend: post<Friend>('/pro/account/friend/del'),
  /** The user's own name for a friend. */
  setFriendRemark: post<Friend & { remarkName: string }>('/pro/account/friend/remark'),

  /** All products, as somebody chooses among them. */
  deviceCategories: post('/pro/device/devicelist').reads(record({ deviceCategory: listOf(deviceCategory) })),
  /** 2015: the account has a device of this kind already. */
  bindDevice: post<ServerDevice>('/pro/account/device/bind', { loginInFields: true }),
  /** `newWifiName` is the one that counts: Base64 of the name. */
  updateDeviceWifi: post<Pick<ServerDevice, 'deviceId' | 'deviceType' | 'wifiName'> & { newWifiName?: string }>(
    '/pro/account/device/wifi',
  ),
  bindDeviceList: get('/pro/account/device/info').reads(listOf(device)),
  /** Devices on Wi-Fi tell their version by themselves. */
  uploadDeviceVersion:
    post<Pick<ServerDevice, 'deviceId' | 'deviceType' | 'deviceVersion'>>('/pro/account/device/version'),
  getDeviceBindInfo: post<{ deviceId: string }>('/pro/account/device/deviceBindInfo').mayRead(bed),
  getBindUserInfo: post<BedSide>('/pro/device/api/bind/info').mayRead(sideUser),
  /** 0: whoever sleeps on this side lets the other one see their data. */
  getDeviceShareInfo: post<BedSide>('/pro/device/data/share/get').reads(record({ dataShareFlag: number })),
  updateDeviceShareInfo: post<BedSide & { dataShareFlag: number }>('/pro/device/data/share/update'),
  unbindDevice: post<{ deviceId: string; deviceType: number }>('/pro/account/device/unbind'),
  updateSnoreFlag: post<BedSide & { snoreFlag: number; snInterveneLevel?: number }>('/pro/account/device/snore/update'),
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

  /** How the phone itself helps to fall asleep. */
  configurePhone: get<PhoneSleepAidSetting>('/pro/scene/config/mobile', {
    sharedHeader: true,
    fixed: { ...ownScene, musicPlayType: 0, volum: -1, sceneSubId: 0, deviceType: -1, musicFrom: 0, musicType: 1 },
  }),

  /** The same path tells of a clip-on monitor when it works. */
  clipOnHours: post<{ deviceId: string; deviceType: number }>('/pro/scene/device/config', {
    fixed: ownScene,
  }).mayRead(listOf(workingHours)),
  /** 127 is every day. */
  setClipOnHours: post<
    Pick<ServerDevice, 'deviceId' | 'deviceName' | 'deviceType'> & WorkingHours & { weekday: 127; flag: 1 }
  >('/pro/scene/config/tulme', { fixed: ownScene }),

  /** Nights that a phone has fetched from monitors nearby: JSON text. The server takes all or none. */
  uploadNights: post<Upload>('/pro/data/history/upload'),
  uploadAutoNights: post<Upload>('/pro/data/history/uploadAuto'),
  userLastReportSummery: post('/pro/data/history/lastReport').mayRead(newestReport),
  /** Without a kind of monitor: of all of them. */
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
  /** The answers are there in English only. */
  getHelpCenterDetail: get<{ id: string }>('/pro/help/faq/detail', {
    fixed: { site: '', channelId: env.channelId, lang: 'en' },
  }).reads(record({ content: text })),

  /** Sleep music for one kind of device; -1 is the phone itself, which names its channel too. */
  getAlbumsPtoB: get<{ deviceType: number; channelId?: number }>('/kelvanor-discovery/musicAlbum/albumsPtoB', {
    fixed: { startNum: 0, endNum: 100 },
  }).reads(record({ recordList: listOf(album) })),

  /** Sounds that a device has itself. */
  deviceMusic: get<{ deviceType: number }>('/pro/config/music').reads(deviceSounds),

  /** Alarms of all the user's lamps on Wi-Fi. 1013: the lamp is away, and gets it later. */
  wifiLampAlarms: get('/pro/ql461/clock/config/get').mayRead(listOf(lampAlarm)),
  addWifiLampAlarm: post<SentAlarm>('/pro/ql461/clock/config/add'),
  changeWifiLampAlarm: post<SentAlarm>('/pro/ql461/clock/config/update'),
  deleteWifiLampAlarm: post<{ seqid: number }>('/pro/ql461/clock/config/del'),

  /** Alarms of all the user's lamps nearby. Their phone tells the lamp itself. */
  nearbyLampAlarms: get('/pro/scene/clock/get').mayRead(listOf(lampAlarm)),
  addNearbyLampAlarm: post<SentAlarm>('/pro/scene/clock/add').reads(record({ seqid: number })),
  /** The aroma light's go by other ways; what changes or deletes them is the same. */
  aromaLightAlarms: get('/pro/scene/clock/config/get').mayRead(listOf(lampAlarm)),
  addAromaLightAlarm: get<SentAlarm>('/pro/scene/clock/add').mayRead(record({}, { seqid: number })),
  changeNearbyLampAlarm: post<SentAlarm>('/pro/scene/clock/update'),
  deleteNearbyLampAlarm: post<{ seqid: number }>('/pro/scene/clock/del'),
  /** Alarms of the user's clock on Wi-Fi. 16: it is being set up; 1013: it is away, and may get it later. */
  clockAlarms: post<{ deviceType: number }>('/pro/td650/clock/config/get').mayRead(listOf(clockAlarm)),
  /** Adds it, changes it, or deletes it. */
  changeClockAlarm: post<ServerClockAlarm & { deviceType: number }>('/pro/td650/clock/config/update'),
  /** What a monitor makes this sleep aid do. */
  pairing: post<{ deviceId: string }>('/pro/td650/clock/config/getIntelligentDevice').reads(pairing),
  savePairing: post<Pairing>('/pro/td650/clock/config/addIntelligentDevice'),

  /** Times at which an aroma light scents the bedroom. Its phone tells it. */
  scentTimes: get<{ deviceType: number; deviceId: string }>('/pro/device/aromaOpenSetting').mayRead(listOf(scentTime)),
  addScentTime: post<Omit<ScentTime, 'seqId'>>('/pro/device/aromaOpenSetting/insert').reads(record({ seqId: number })),
  changeScentTime: post<ScentTime>('/pro/device/aromaOpenSetting/update'),
  deleteScentTime: post<{ seqId: number }>('/pro/device/aromaOpenSetting/del'),

  /** Nothing for a lamp that never had one. */
  nightLight: get<{ deviceId: string }>('/pro/scene/nightlight/get').reads(
    record({}, { nightLight: promised(nightLight) }),
  ),
  saveWifiNightLight: post<NightLightRecord & { deviceType: number }>('/pro/scene/nightlight/tcp/update', {
    fixed: { opCode: 3 },
  }),
  saveNearbyNightLight: post<NightLightRecord>('/pro/scene/nightlight/update'),
  /** What keys and gestures do. */
  deviceSettings: get<{ deviceId: string; deviceType: number }>('/pro/config/device/setting/info/v2').mayRead(
    settingItems,
  ),
  /** 0 is the number of one that the server doesn't have yet. */
  saveDeviceSetting: post<{
    seqid: number
    deviceId: string
    deviceType: number
    settingItem: string
    settingValue: string
  }>('/pro/config/device/setting/update'),
  /** A course is known by its place in the list. */
  relaxCourses: get('/pro/pressure/data/byUserId').mayRead(listOf(record({ type: '' }))),
  darkHours: get<{ deviceId: string }>('/pro/other/clockdormancy/get').mayRead(darkHours),
  saveDarkHours: post<DarkHours>('/pro/other/clockdormancy/replace'),

  /** What the server wants to be seen on the home page: of each type at most the last entry counts. 4 is the advice. */
  getHomeData: get('/pro/flow/configFlowApp/get').mayRead(listOf(record({ type: number, data: advice }))),
  getDocuments: get<{ channelId: number }>('/pro/other/description', { forAll: true }).reads(helpDocuments),
  pageDescription: get('/pro/other/description/copyinfo').reads(pageDescription),
}
