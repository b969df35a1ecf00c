import { anything, id, listOf, noData, number, type Read, type Reader, record, required, text } from '../read'

export interface WebRequest {
  method: 'get' | 'post'
  url: string
  header: Record<string, string>
  param?: object
  contentType: number | string
  /** Seconds, after which the phone ends the request. */
  timeout?: number
}

export interface UploadRequest extends Omit<WebRequest, 'timeout'> {
  filePathType?: string
  filePath?: string
  timeout?: string | number
}

export interface PlayList {
  data: { id: number; type: 0; url: string; rootPathType: 1 }[]
  currentID: number
  audioListID: 1
  mode: number
  volume: number
}

interface Empty {
  [key: string]: never
}

/** A request to the phone: what the page sends, and how the answer is read. */
export interface Question<Send, Answer> {
  read: Reader<Answer>
  /** Only carries the type. */
  send?: (send: Send) => void
}

function asks<Send = undefined>() {
  const row: Question<Send, null> = { read: noData }
  return { ...row, reads: <Answer>(read: Reader<Answer>): Question<Send, Answer> => ({ read: required(read) }) }
}

const status = record({ status: number })
/** 1 is yes; a missing status means no. */
const isSo = record({ status: 0 })
const network = record({ /** 3: unknown. */ status: 3 })
const volume = record({ volume: number })
const player = record({
  /** 0: no track. */
  id: 0,
  /** 0 and 3: playing. */
  state: number,
})
export type PlayerState = Read<typeof player>

/** What the user decided about each of `permissions`: 0 granted, -1 refused. */
const permission = record({ permissions: listOf(text), grantResults: listOf(number) })

const webAnswer = record(
  {
    /** The HTTP status. The server's own status is in the body. */
    status: number,
  },
  { data: anything, header: record({}, { 'Set-Cookie': text }) },
)
export type WebAnswer = Read<typeof webAnswer>

/** The body of every reply of the maker's server. For uploads the phone answers with the body alone. */
export const serverReply = record({ status: number }, { msg: id, data: anything })

const signature = { S_MNJZI: id, S_QJXIQ: id }

/** The requests that the phone answers. Posts, notices and messages have tables of their own. */
export const requests = {
  'other/setMainUrl': asks<{ urls: string[] }>(),
  'page/back': asks(),
  'system/openThirdUrl': asks<{ url: string }>(),
  'other/exitApp': asks<Empty>(),
  'other/agreeLicence': asks<Empty>(),
  /** 1: there is a newer app. */
  'other/checkAppVersion': asks().reads(isSo),
  'page/updateApp': asks<Empty>(),
  /** 1: the phone shows 24-hour times. */
  'other/timeMode': asks().reads(record({ mode: 0 })),
  'system/getVolume': asks().reads(volume),

  'ble/enable': asks(),
  'ble/status': asks().reads(isSo),
  'ble/disconnect': asks<{ deviceName: string; timeout?: number }>(),
  'ble/deviceConnectStatus': asks<{ deviceType: number; deviceName: string }>().reads(status),
  /** `protocolType` 1: a clip-on monitor. The phone frames the message, and hands back what the device answers. */
  'ble/sendMsg': asks<{
    deviceName: string
    deviceType: number
    protocolType: 1 | -1
    timeout: number
    frameType: number
    messageType: number
    payload: number[] | number[][]
  }>().reads(record({ payload: listOf(number) })),
  /** 0 or 1: off, 2: not allowed for this app, 3: usable. */
  'location/status': asks().reads(record({ enable: number })),
  'other/locationSetting': asks<{ path: 'UIApplicationOpenlocationSettingURLString' }>(),
  'other/openSystemBleSetting': asks<{ path: 'UIApplicationOpenSettingsURLString' }>(),
  'other/appDetail': asks(),
  /** From 31 on Android asks for a Bluetooth permission. */
  'system/requestApiLevel': asks().reads(record({ apiLevel: number })),
  'system/requestBlePermission': asks().reads(permission),
  'system/requestLocationPermission': asks().reads(permission),
  'push/enable': asks<null>().reads(record({ enable: number })),
  'imageRes/permission': asks<{ type: 0 | 1 }>().reads(record({ permission: 0 })),
  'imageRes/get': asks<{ type: 0 | 1; editing: '1'; rootPathType: '1'; path: 'personIcon' }>().reads(isSo),

  'network/status': asks().reads(network),
  'network/data': asks<WebRequest>().reads(webAnswer),
  'network/updateFile': asks<UploadRequest>().reads(serverReply),
  'network/uploadLog': asks<UploadRequest>().reads(serverReply),
  'other/getUUID': asks<Empty>().reads(record({ UUID: id })),
  'data/verify/login': asks<{ data: string }>().reads(record(signature)),
  'data/verify/securityCode': asks<{ data: string }>().reads(record({ ...signature, S_CTXOQ: id })),
  /** From now on the phone gets this user's push messages. Two empty texts end them. */
  'push/setAlias': asks<{ userId: string; sid: string }>(),

  'audioPlay/play': asks<PlayList>(),
  'audioPlay/updateAudioPlayEnvironment': asks<PlayList>(),
  'audioPlay/pause': asks<{ from?: 'deleteAccount' }>(),
  'audioPlay/playNext': asks(),
  'audioPlay/playPrevious': asks(),
  'audioPlay/setVolume': asks<{ volume: number }>(),
  /** 0: the list starts again after its last track. */
  'audioPlay/mode': asks<{ mode: number }>(),
  'audioPlay/info': asks().reads(player),
  'assist/startTiming': asks<{ time: number; smart: 0 | 1 }>(),
  'assist/stopTiming': asks<Empty>(),

  'file/exist': asks<{ data: { id: number; rootPathType: 1; filePath: string }[] }>().reads(
    record({ data: listOf(record({ exist: 0 })) }),
  ),
  'file/download': asks<{
    method: 'get'
    id: number
    header: Record<string, string>
    sourceURL: string
    param: Empty
    contentType: '1'
    destinationPath: string
    rootPathType: '1'
    timeout: string
  }>(),
  'file/move': asks<{
    sourceRootPathType: number
    sourceFilePath: string
    destinationRootPathType: number
    destinationFilePath: string
  }>(),

  /** Answers the bytes of a firmware file. */
  'device/downloadUpgradePacket': asks<{ url: string }>().reads(record({ data: listOf(number) })),
  /** Makes the phone update a clock lamp's firmware. For developers: no screen uses it. */
  'device/upgradeTd640W': asks<{ deviceName: string; deviceId: string; deviceType: number; url: string }>(),

  'data/logConfig': asks<{ level: boolean | string }>(),

  'secure/set': asks<{ key: string; value: string }>(),
  'secure/get': asks<{ key: string }>().reads(record({ value: '' })),
  'secure/remove': asks<{ key: string }>(),
}

/** What the page posts and the phone acknowledges. */
export interface Posts {
  /** The phone hides the web view until the page sends this. */
  'page/startShowH5': Empty
  'other/blockUI': { color: number; alpha: number; duration: number }
  'other/unblockUI': { duration?: number }
}

/** What the phone tells by itself while the page is subscribed. */
export const notices = {
  'other/returnKeyClicked': noData,
  'system/volumeChanged': volume,
  'ble/statusChanged': status,
  'network/statusChanged': status,
  'audioPlay/changed': player,
  'file/download/progress': record({ id: number, progress: number }),
}
type Requests = typeof requests
export type Topic = keyof Requests
export type Sent<T extends Topic> = Requests[T] extends Question<infer Send, infer _> ? Send : never
export type Answered<T extends Topic> = Requests[T] extends Question<infer _, infer Answer> ? Answer : never

export type Notices = { [Name in keyof typeof notices]: Read<(typeof notices)[Name]> }

/** What the page sends without getting an answer. */
export interface Messages {
  'page/jumpToPage': { type: number; url?: string; query: string }
  'other/openSystemSettingAboutPage': { path: 'UIApplicationOpenSettingsURLString' }
  'push/removeAllLocal': undefined
  'push/addLocal': { title: string; message: string; timestamp: number }
  'data/log': { module?: string; data: string; level: string }
}
