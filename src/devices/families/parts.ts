import * as codes from '../kinds/codes'
import { useK650tvs2 } from './k650tvs2/store'
import { useR600 } from './r600/store'
import { useR6452 } from './r6452/store'

/** The families' parts of the store. Each is found under its key there, also by a dotted path. */
const parts = [useR6452, useR600, useK650tvs2]

export function joinFamilies() {
  for (const usePart of parts) usePart()
}

const wifiMonitors = new Map([
  [codes.DEVICE_TYPE_R600, useR600],
  [codes.DEVICE_TYPE_R645W, useR6452],
  [codes.DEVICE_TYPE_FJR350, useR6452],
  [codes.DEVICE_TYPE_K650TVS2, useK650tvs2],
  [codes.DEVICE_TYPE_K650TVS3, useK650tvs2],
])

/** The part that connects a monitor over the device server; nothing for other kinds. */
export const wifiMonitor = (kind: codes.DeviceKindCode) => wifiMonitors.get(kind)?.()
