import { local } from '../../platform/storage/local'
import { useRoot } from './root'

const KEY = 'user_device_list'

/** The next launch begins with the devices of this one. What the server offers for them is asked anew. */
export const keepList = () =>
  local.set(
    KEY,
    useRoot().deviceList.map(({ upgradeInfo: _, ...device }) => device),
  )

export const forgetList = () => local.set(KEY, '')
