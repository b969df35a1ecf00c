/**
 * The fields that the device server certainly sends, by operation or registration. The message about an uploaded night
 * has none.
 */
const promises: Record<string, string[]> = {
  getDeviceOnlineStatus: ['onlineStatus'],
  getDeviceCollectStatus: ['timestamp'],
  registerUpdateCallback: ['deviceId', 'updateStatus', 'progress'],
  registerHistoryUploadOverCallback: [],
}

/** Reduces a message to what the real server must send. */
export function asPromised(name: string, message: unknown): unknown {
  const promise = promises[name]
  if (!promise || !message) return message
  const fields = Object.entries(message).filter(([field]) => promise.includes(field))
  return fields.length ? Object.fromEntries(fields) : undefined
}
