/*
 * Converts the server's night light record into the app's settings and back, carrying the original
 * record along so that fields without a setting survive the round trip.
 */
import type { NightLightRecord } from '../../platform/server/lampRecords'
import type { NightLight } from '../capabilities/lampSettings'

export function readNightLight(record: NightLightRecord): NightLight {
  // Missing or unreadable parts become 0: "255,x" gives r 255, g 0, b 0.
  const [r = 0, g = 0, b = 0] = record.lightRGB.split(',').map((part) => Number(part) || 0)
  return {
    record,
    on: record.nightLightFlag === 1,
    start: { hour: record.startHour, minute: record.startMinute },
    end: { hour: record.endHour, minute: record.endMinute },
    brightness: record.lightIntensity,
    colour: { r, g, b, w: record.lightW },
  }
}

/** Leaves out the dates, which the server sets itself. */
export function writeNightLight(light: NightLight, deviceId: string): NightLightRecord {
  const { record, on, start, end, brightness, colour } = light
  const { createDate: _, updateDate: __, ...kept } = { ...record } as Record<string, unknown>
  // The order matters: `seqId` 0 only holds if the kept record has none, so a 7 stays 7, whereas
  // the fields after `kept` replace its old values.
  return {
    seqId: 0,
    ...kept,
    deviceId,
    nightLightFlag: Number(on),
    startHour: start.hour,
    startMinute: start.minute,
    endHour: end.hour,
    endMinute: end.minute,
    lightIntensity: brightness,
    lightRGB: [colour.r, colour.g, colour.b].join(),
    lightW: colour.w,
  }
}
