import { useRoot } from '../devices/store/root'
import { phone } from '../platform/bridge/phone'
import { env } from '../platform/config'
import { launch } from '../platform/launch'
import { api, fixedHeaders } from '../platform/server/client'
import { local } from '../platform/storage/local'
import { wait } from '../ui/lifetime'

/** Pages on which the phone's back key leaves the app. */
const MAIN_PAGES = ['index/HomePage', 'index/DeviceList', 'index/MoreHomePage', 'start']

const FIRST_TRACK = {
  sourceRootPathType: 2,
  sourceFilePath: '/music/1',
  destinationRootPathType: 1,
  destinationFilePath: '/music/1',
}

/** Until the server has told the account's country, the phone's own one decides where it is looked for. */
export function prepareRequests() {
  const store = useRoot()
  // A login that is still under way would go on in the wrong country.
  store.logins += 1
  const { 'Content-Type': _, ...header } = fixedHeaders()
  // None stays none: it leads to another device server than an empty one.
  const { countryCode } = launch
  store.UPDATE_HEADER({ ...header, 'S-plat': launch.system ?? '', 'S-countryCode': countryCode ?? '' })
  store.UPDATE_COUNTRYCODE({ isNeedUpdateCountryCode: true, countryCode })
  if (!local.get('userServer')) store.UPDATE_SERVER(store.userServer)
}

/** Milliseconds. */
const RETRY = 10_000
let withdrawals = 0

/** Messages carry the login. Without network the phone can't end them, and they would go on after a log-out. */
async function withdrawMessages() {
  const own = ++withdrawals
  while (!(await phone.askWithin(RETRY, 'push/setAlias', { userId: '', sid: '' })).ok) {
    await wait(RETRY)
    if (own !== withdrawals || useRoot().userAccount.userId) return
  }
}

/** Nobody is signed in here: no push messages, and the pages behind the help links may have moved. */
export async function preparePhone() {
  withdrawMessages()
  phone.ask('file/move', FIRST_TRACK)
  phone.ask('other/setMainUrl', { urls: MAIN_PAGES })
  const documents = await api.getDocuments({ channelId: env.channelId })
  if (documents.ok) local.set('documents', documents.data)
}
