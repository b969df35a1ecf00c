import type { Dialect } from '../dialect'

/**
 * What the device server's messages surely say, by the operation that they answer or the registration that hears them.
 * That a night is uploaded is all that is known of that message.
 */
const SURE: Record<string, string[]> = {
  getDeviceOnlineStatus: ['onlineStatus'],
  getDeviceCollectStatus: ['timestamp'],
  registerUpdateCallback: ['deviceId', 'updateStatus', 'progress'],
  registerHistoryUploadOverCallback: [],
}

/** A message as the dialect wants it. */
export function spoken({ terse }: Dialect, name: string, message: unknown): unknown {
  const sure = SURE[name]
  if (!terse || !sure || !message) return message
  const fields = Object.entries(message).filter(([field]) => sure.includes(field))
  return fields.length ? Object.fromEntries(fields) : undefined
}
