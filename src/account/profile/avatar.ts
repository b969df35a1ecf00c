import { phone } from '../../platform/bridge/phone'
import { uploadAvatar } from '../../platform/server/upload'

export const CAMERA = 1
export const ALBUM = 0

/** The path of the picture on the phone until it is uploaded. */
const PICTURE = 'personIcon'

/**
 * Takes and uploads a new picture. Returns 'refused' without permission, and `undefined` when the user has cancelled.
 */
export async function setPersonIcon(type: typeof CAMERA | typeof ALBUM) {
  const right = await phone.ask('imageRes/permission', { type })
  if (!right.ok) return
  if (right.data.permission !== 1) return 'refused'
  const taken = await phone.ask('imageRes/get', { type, editing: '1', rootPathType: '1', path: PICTURE })
  if (!taken.ok || taken.data.status !== 1) return
  return uploadAvatar(PICTURE)
}
