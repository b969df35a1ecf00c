import { stopPushMessages } from '../devices/store/pushMessages'
import { useRoot } from '../devices/store/root'
import { phone } from '../platform/bridge/phone'
import { env } from '../platform/config'
import { launch } from '../platform/launch'
import { api, fixedHeaders } from '../platform/server/client'
import { local } from '../platform/storage/local'

/** On these pages the phone's back key leaves the app. */
const MAIN_PAGES = ['index/HomePage', 'index/DeviceList', 'index/MoreHomePage', 'start']

const FIRST_TRACK = {
  sourceRootPathType: 2,
  sourceFilePath: '/music/1',
  destinationRootPathType: 1,
  destinationFilePath: '/music/1',
}

/**
 * Sets the headers of all requests. Until the account's country is known, the phone's country decides which server is
 * used.
 */
export function prepareRequests() {
  const store = useRoot()
  // Cancel a running log-in: it would continue with the wrong country.
  store.logins += 1
  const { 'Content-Type': _, ...header } = fixedHeaders()
  // Keep `undefined` here: an empty country would select another device server.
  const { countryCode } = launch
  store.UPDATE_HEADER({ ...header, 'S-plat': launch.system ?? '', 'S-countryCode': countryCode ?? '' })
  store.UPDATE_COUNTRYCODE({ isNeedUpdateCountryCode: true, countryCode })
  if (!local.get('userServer')) store.UPDATE_SERVER(store.userServer)
}

/** Prepares the phone while no user is signed in: stops push messages, and loads the addresses of the help pages. */
export async function preparePhone() {
  stopPushMessages()
  phone.ask('file/move', FIRST_TRACK)
  phone.ask('other/setMainUrl', { urls: MAIN_PAGES })
  const documents = await api.getDocuments({ channelId: env.channelId })
  if (documents.ok) local.set('documents', documents.data)
}
