/*
 * Answers which fields a device reads from a command before it accepts it. The table goes from kit
 * object to operation to one string of names separated by spaces, and `fieldsOf` splits that
 * string for `Device.receive`, which reads each name from the record once the device isn't busy.
 * Operation keys are plain strings that must match the sent operation letter for letter, odd
 * spellings included. The compiler doesn't check them, and a key that doesn't match means that no
 * field is read.
 */
import type { BluetoothObject, Model, ServerObject } from '../models'

const AID = 'lightSwitch musicSwitch colorR colorG colorB colorW brightness musicId volume circle aidingTime smartFlag'
/**
 * Also the start of longer lists: with ` brightness` added it gives four names. The space before
 * the added name keeps it apart from `volume`.
 */
const SOUND = 'operation musicId volume'

const SCENE_LAMP = {
  ligthSwitchOpertaion: 'operation mode brightness lightMode',
  asistSleepOperation: 'request lightSwitch musicSwitch fragranceSwitch',
  sceneConfig: 'number sceneData',
  musicOperation: 'operation mode volume endData',
  colockConfig: 'number alarmListData',
  clockOperation: 'operation alarmSeqid endData',
}

/**
 * Spread into two Bluetooth kit objects, so a change here affects both. `TD650WTcpApi` has its own
 * entries, with `lightSwitchOpertaion` spelled differently.
 */
const CLOCK = {
  ligthSwitchOpertaion: 'deviceType operation colorId brightness',
  asistSleepOperation: AID,
  musicOperation: SOUND,
  alarmPreviewOperation: `${SOUND} brightness`,
  getClockConfig: 'deviceType alarmId',
  colockConfig:
    'alarmId alarmFlag isValid hour minute week brightness volume musicId lazyCount lazyTime smartFlag smartOffset timestamp',
  configureTimeDormantInfo: 'sleepFlag startHour startMinute endHour endMinute',
  setSystemConfigInfo: 'operation value',
}

/** The required fields of each command, by kit object. */
const fields: Partial<Record<BluetoothObject | ServerObject, Record<string, string>>> = {
  ql438bBleApi: {
    ...SCENE_LAMP,
    albumConfig: 'type albumId voiceNumber musicList',
    lightConfig: 'nightLightFlag lightness r g b w startHour startMin duration',
    setGestureConfig: 'operation size endData',
  },
  rv22605Api: {
    ...SCENE_LAMP,
    albumConfig: 'musicType albumId voiceNumber endData',
    fragranceOperation: 'operation mode rate',
    timingSwitchConfig: 'operation endData',
    centerFuntionSet: 'lightSwitch musicSwitch fragranceSwitch',
  },
  td640bBleApi: CLOCK,
  rv22607BleApi: {
    ...CLOCK,
    fragranceOperation: 'operation rate',
    aromaTimeConfig: 'aromaId startHour startMin duration isValid aromaFlag',
    centerFuntionKeySet: 'lightSwitch musicSwitch fragranceSwitch',
  },
  TD650WTcpApi: {
    lightSwitchOpertaion: 'deviceType operation colorId brightness colorR colorG colorB colorW stopTime',
    asistSleepOperation: AID,
    musicOperation: SOUND,
    alarmPreviewOperation: `${SOUND} brightness`,
    setSystemConfigInfo: 'timeMode syncTimeFlag bleFlag pinCodeFlag pinCode',
  },
  QL461TcpApi: {
    sleepAidOperation:
      'deviceType operationCode lightFlag musicFlag musicId volume brightness duration r g b w updateDuration',
    alarmPreview: 'operationCode BRI musicId volume',
    musicPreview: 'operationCode musicId volume',
    setSystemSwitch: 'wifi timeMode timeSync',
    syncTime: 'timestamp timeMode',
  },
  w672mBleApi: {
    sleepAidOperation:
      'musicSwitch musicId volume loop sleepAidStopDuration smartSleepAid lightSwitch r g b w brightness',
    smartStopPlay: 'operation duration',
    leavePillowAlarmConfig: 'status operation',
    setAlarmConfig:
      'id enable hour minute repeat smartOpen smartOffset snoozeCount snoozeLength volume brightness musicId timestamp invalid',
    alarmMusicPreview: 'operation musicId volume',
  },
}

/** The fields of a command. A device refuses the command when one is missing. */
export function fieldsOf({ bluetooth, server }: Model, operation: string): string[] {
  // Either name can be absent from the model, and a kit object or operation can be absent from the
  // table. Each case gives `undefined`.
  const [nearby, far] = [bluetooth, server].map((name) => name && fields[name]?.[operation])
  // The server's list wins when both exist. 'operation value' becomes two names; without a list,
  // splitting '' gives one empty name, which the filter removes, leaving an empty array.
  return (far || nearby || '').split(' ').filter(Boolean)
}
