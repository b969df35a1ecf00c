import type { StoredNight } from '../../platform/kit/storedNights'
import { api, platform, type RequestOptions } from '../../platform/server/client'
import { secondsEastOfUtc } from '../../platform/time/clock'
import type { BoundDevice } from '../kinds/boundDevice'
import { getDeviceConfig } from '../kinds/registry'
import { useRoot } from '../store/root'

/** Seconds that the server may take, more for more nights. */
const patience = (nights: number) => 10 * Math.ceil(nights / 40) + 10

type Lists = Record<string, number[]>

/** What the server calls the lists of a clip-on monitor. It fills no others, and wants to see them. */
const clipOnLists = ({ feature1 = [], feature2 = [], flag = [] }: StoredNight): Lists => ({
  breathRate: feature1,
  heartRate: feature2,
  status: flag,
  statusValue: [],
  eCO2: [],
  eLight: [],
  eNoise: [],
  eTemp: [],
  mHumidity: [],
  mTemp: [],
})

function pillowLists({ detail }: StoredNight): Lists {
  const { data1 = [], data2 = [], data3 = [], data4 = [], temperature: temp = [], humidity: hum = [] } = detail ?? {}
  return { data1, data2, data3, data4, hum, temp }
}

/** A night as the server takes it from a phone. */
function uploaded(night: StoredNight, { deviceId, deviceType }: BoundDevice) {
  const { startTime, recordCount, stopMode, firmwareVers, timeStep, Interval } = night.summary
  const { clipOn } = getDeviceConfig(deviceType)
  const air = night.temperature?.length ? { eTemp: night.temperature, eHumidity: night.humidity } : undefined
  return {
    summary: {
      startTime,
      ...(!clipOn && { arithmeticVer: '' }),
      timezone: secondsEastOfUtc(),
      timeStep: timeStep ?? Interval,
      recordCount,
      stopMode,
      deviceId,
      source: deviceType,
      originStartTime: 0,
      ...(!clipOn && { firmwareVers }),
    },
    detail: { ...(clipOn ? clipOnLists(night) : pillowLists(night)), ...air },
  }
}

/** Tells whether the server has taken all of them. It takes all or none. */
export async function uploadNights(nights: StoredNight[], monitor: BoundDevice): Promise<boolean> {
  const { clipOn } = getDeviceConfig(monitor.deviceType)
  const send = {
    historyList: JSON.stringify(nights.map((night) => uploaded(night, monitor))),
    userId: useRoot().userAccount.userId,
  }
  // What the server has taken needn't come again, also when its user has logged out meanwhile.
  const options: RequestOptions = { plat: `blue_${platform()}`, hear: (answer) => answer }
  const answer = clipOn
    ? await api.uploadNights(send, options)
    : await api.uploadAutoNights(send, { ...options, timeout: patience(nights.length) })
  return answer.ok
}
