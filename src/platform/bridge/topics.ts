import type { NetworkStatus } from '../codes'

/** One permission question of the phone: 0 granted, -1 refused, in the order of `permissions`. */
export interface PermissionAnswer {
  permissions?: string[]
  grantResults?: number[]
}

export interface WebRequest {
  method: 'get' | 'post'
  url: string
  header: Record<string, string>
  param?: object
  contentType: number | string
  /** Seconds. The phone ends the request after them, the page never does. */
  timeout?: number
}

export interface WebAnswer {
  /** The HTTP status; the server's own one stands in the body. */
  status: number
  data: unknown
  header?: Record<string, string>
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

export interface PlayerState {
  /** 0: no track. */
  id: number
  /** 0 and 3: playing. */
  state: number
}

interface Empty {
  [key: string]: never
}

/** What the phone answers: what the page sends, and what it reads back. Posts, notices and messages have tables of their own. */
export interface Requests {
  'other/setMainUrl': { send: { urls: string[] }; answer: undefined }
  'page/back': { send: undefined; answer: undefined }
  'system/openThirdUrl': { send: { url: string }; answer: undefined }
  'other/exitApp': { send: Empty; answer: undefined }
  'other/agreeLicence': { send: Empty; answer: undefined }
  /** 1: there is a newer app. */
  'other/checkAppVersion': { send: undefined; answer: { status: number } }
  'page/updateApp': { send: Empty; answer: undefined }
  /** 1: the phone shows 24-hour times. */
  'other/timeMode': { send: undefined; answer: { mode: number } }
  'system/getVolume': { send: undefined; answer: { volume: number } }

  'ble/enable': { send: undefined; answer: undefined }
  'ble/status': { send: undefined; answer: { status: number } }
  'ble/disconnect': { send: { deviceName: string; timeout?: number }; answer: undefined }
  'ble/deviceConnectStatus': { send: { deviceType: number; deviceName: string }; answer: { status: number } }
  /** 0 or 1: off, 2: not allowed for this app, 3: usable. */
  'location/status': { send: undefined; answer: { enable: number } }
  'other/locationSetting': { send: { path: 'UIApplicationOpenlocationSettingURLString' }; answer: undefined }
  'other/openSystemBleSetting': { send: { path: 'UIApplicationOpenSettingsURLString' }; answer: undefined }
  'other/appDetail': { send: undefined; answer: undefined }
  /** From 31 on Android asks for a Bluetooth permission. */
  'system/requestApiLevel': { send: undefined; answer: { apiLevel: number } }
  'system/requestBlePermission': { send: undefined; answer: PermissionAnswer }
  'system/requestLocationPermission': { send: undefined; answer: PermissionAnswer }
  'push/enable': { send: null; answer: { enable: number } }
  'imageRes/permission': { send: { type: 0 | 1 }; answer: { permission: number } }
  'imageRes/get': {
    send: { type: 0 | 1; editing: '1'; rootPathType: '1'; path: 'personIcon' }
    answer: { status: number }
  }

  'network/status': { send: undefined; answer: { status: NetworkStatus } }
  'network/data': { send: WebRequest; answer: WebAnswer }
  'network/updateFile': { send: UploadRequest; answer: { status: number; msg?: string; data?: unknown } }
  'network/uploadLog': { send: UploadRequest; answer: { status: number; msg?: string; data?: unknown } }
  'other/getUUID': { send: Empty; answer: { UUID: string } }
  'data/verify/login': { send: { data: string }; answer: { S_MNJZI: string; S_QJXIQ: string } }
  'data/verify/securityCode': { send: { data: string }; answer: { S_MNJZI: string; S_QJXIQ: string; S_CTXOQ: string } }
  /** Push messages of this user reach the phone; two empty texts end them. */
  'push/setAlias': { send: { userId: string; sid: string }; answer: undefined }

  'audioPlay/play': { send: PlayList; answer: undefined }
  'audioPlay/updateAudioPlayEnvironment': { send: PlayList; answer: undefined }
  'audioPlay/pause': { send: { from?: 'deleteAccount' }; answer: undefined }
  'audioPlay/playNext': { send: undefined; answer: undefined }
  'audioPlay/playPrevious': { send: undefined; answer: undefined }
  'audioPlay/setVolume': { send: { volume: number }; answer: undefined }
  /** 0: the list starts again after its last track. */
  'audioPlay/mode': { send: { mode: number }; answer: undefined }
  'audioPlay/info': { send: undefined; answer: PlayerState }
  'assist/startTiming': { send: { time: number; smart: 0 | 1 }; answer: undefined }
  'assist/stopTiming': { send: Empty; answer: undefined }

  'file/exist': {
    send: { data: { id: number; rootPathType: 1; filePath: string }[] }
    answer: { data: { exist: number }[] }
  }
  'file/download': {
    send: {
      method: 'get'
      id: number
      header: Record<string, string>
      sourceURL: string
      param: Empty
      contentType: '1'
      destinationPath: string
      rootPathType: '1'
      timeout: string
    }
    answer: undefined
  }
  'file/move': {
    send: {
      sourceRootPathType: number
      sourceFilePath: string
      destinationRootPathType: number
      destinationFilePath: string
    }
    answer: undefined
  }

  'data/logConfig': { send: { level: boolean | string }; answer: undefined }

  'secure/set': { send: { key: string; value: string }; answer: undefined }
  'secure/get': { send: { key: string }; answer: { value: string } }
  'secure/remove': { send: { key: string }; answer: undefined }
}

/** What the page posts and the phone acknowledges. */
export interface Posts {
  /** The web view is hidden until the page says that there is something to see. */
  'page/startShowH5': Empty
  'other/blockUI': { color: number; alpha: number; duration: number }
  'other/unblockUI': { duration?: number }
}

/** What the phone tells by itself, until nobody listens any more. */
export interface Notices {
  'other/returnKeyClicked': undefined
  'system/volumeChanged': { volume: number }
  'ble/statusChanged': { status: number }
  'network/statusChanged': { status: NetworkStatus }
  'audioPlay/changed': PlayerState
  'file/download/progress': { id: number; progress: number }
}

/** What the page says without waiting for an answer. */
export interface Messages {
  'page/jumpToPage': { type: number; url?: string; query: string }
  'other/openSystemSettingAboutPage': { path: 'UIApplicationOpenSettingsURLString' }
  'push/removeAllLocal': undefined
  'push/addLocal': { title: string; message: string; timestamp: number }
  'data/log': { module?: string; data: string; level: string }
}
