import type { StoredNight } from '../../platform/kit/storedNights'
import { api, platform, type RequestOptions } from '../../platform/server/client'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { secondsEastOfUtc } from '../../platform/time/clock'
import { useRoot } from '../../store/root'
import { getDeviceConfig } from '../kinds/registry'

type Lists = Record<string, number[]>

/** The server's names for the lists of a clip-on monitor. It also requires those that stay empty. */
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

/** A night in the form in which phones upload it. */
function uploaded(night: StoredNight, { deviceId, deviceType }: BoundDevice) {
  const { startTime, recordCount, stopMode, firmwareVers, timeStep, Interval } = night.summary
  const { clipOn } = getDeviceConfig(deviceType)
  const air = night.temperature?.length ? { eTemp: night.temperature, eHumidity: night.humidity } : undefined
  return {
    summary: {
      startTime,
      ...(!clipOn && { arithmeticVer: '' }),
      // The clocks may have changed since the night.
      timezone: secondsEastOfUtc(1000 * startTime),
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

/** Returns whether the server has accepted the nights. It accepts all or none. `timeout`: seconds. */
export async function uploadNights(nights: StoredNight[], monitor: BoundDevice, timeout?: number): Promise<boolean> {
  const { clipOn } = getDeviceConfig(monitor.deviceType)
  const send = {
    historyList: JSON.stringify(nights.map((night) => uploaded(night, monitor))),
    userId: useRoot().userAccount.userId,
  }
  // The answer also counts after a log-out: accepted nights needn't be uploaded again.
  const options: RequestOptions = { plat: `blue_${platform()}`, timeout, whileWanted: (answer) => answer }
  const answer = await (clipOn ? api.uploadNights : api.uploadAutoNights)(send, options)
  return answer.ok
}
