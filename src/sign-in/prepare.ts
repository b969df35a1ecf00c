import { chooseCountry } from '../people/signIn'
import { phone } from '../platform/bridge/phone'
import { env } from '../platform/config'
import { launch } from '../platform/launch'
import { api, fixedHeaders } from '../platform/server/client'
import { prepareDeviceServer, storedCountry } from '../platform/server/hosts'
import { local } from '../platform/storage/local'
import { useRoot } from '../store/root'
import { stopPushMessages } from './pushMessages'

/** On these pages the phone's back key leaves the app. */
const MAIN_PAGES = ['index/HomePage', 'index/DeviceList', 'index/MoreHomePage', 'start']

const FIRST_TRACK = {
  sourceRootPathType: 2,
  sourceFilePath: '/music/1',
  destinationRootPathType: 1,
  destinationFilePath: '/music/1',
}

/** Sets the headers of all requests, and the country, which decides which server is used. */
export function prepareRequests() {
  const store = useRoot()
  // Cancel a running log-in: it would continue with the wrong country.
  store.logins += 1
  const { 'Content-Type': _, ...header } = fixedHeaders()
  store.header = { ...store.header, ...header, 'S-plat': launch.system ?? '' }
  // A saved account keeps its country, since without network nobody can look it up.
  const saved = store.userAccount.userId ? storedCountry() : undefined
  chooseCountry(saved ?? launch.countryCode, saved !== undefined)
  prepareDeviceServer()
}

/** Prepares the phone while no user is signed in: stops push messages, and loads the addresses of the help pages. */
export async function preparePhone() {
  stopPushMessages()
  phone.ask('file/move', FIRST_TRACK)
  phone.ask('other/setMainUrl', { urls: MAIN_PAGES })
  const documents = await api.getDocuments({ channelId: env.channelId })
  if (documents.ok) local.set('documents', documents.data)
}
