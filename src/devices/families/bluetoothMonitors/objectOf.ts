import { kit } from '../../../platform/kit/kit'
import type { DeviceKindCode } from '../../kinds/codes'
import { getDeviceConfig } from '../../kinds/registry'

/** Each kind speaks over an object of the kit's. */
export function objectOf<Api>(kind: DeviceKindCode) {
  const { bleApi = 'w540aBleApi' } = getDeviceConfig(kind)
  return () => kit()[bleApi] as unknown as Api
}
