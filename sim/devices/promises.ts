/**
 * What the device server's messages surely say, by the operation that they answer or the registration that hears them.
 * That a night is uploaded is all that is known of that message.
 */
const promises: Record<string, string[]> = {
  getDeviceOnlineStatus: ['onlineStatus'],
  getDeviceCollectStatus: ['timestamp'],
  registerUpdateCallback: ['deviceId', 'updateStatus', 'progress'],
  registerHistoryUploadOverCallback: [],
}

/** A message with no more in it than the real server must say. */
export function asPromised(name: string, message: unknown): unknown {
  const promise = promises[name]
  if (!promise || !message) return message
  const fields = Object.entries(message).filter(([field]) => promise.includes(field))
  return fields.length ? Object.fromEntries(fields) : undefined
}
