/** The parameters that the phone app puts into the page's address. */
export interface ReferrerParams {
  /** "IOS", "Android", or "chrome" in a desktop browser without the phone app. */
  system?: string
  language?: string
  systemVersion?: string
  appVersion?: string
  showVersion?: string
  matchineName?: string
  useURLIntercept?: string
  countryCode?: string
  /** The login when the phone app opens a screen directly. */
  sid?: string
  userId?: string
  /** Safe areas at the top and the bottom, in layout pixels. */
  browsHeight?: string | number
  jawHeight?: string | number
  routeParams?: { jumpPush?: string; [key: string]: string | undefined }
  [key: string]: unknown
}

const ROUTE_PARAM = 'routeParam-'
const SAFE_AREAS = ['browsHeight', 'jawHeight']

function decode(text: string) {
  try {
    return decodeURI(text)
  } catch {
    return text
  }
}

/** iOS measures the safe areas in layout pixels already, Android in pixels of the device. */
function safeArea(value: string, system: string, pixelRatio: number) {
  if (!value) return 0
  return /ios/i.test(system) ? value : Math.trunc(Number(value) / pixelRatio)
}

/** A parameter without "=" gets the text "undefined", as in earlier versions of the app. */
export function parseLaunch(search: string, pixelRatio: number): ReferrerParams {
  const pairs = search
    .replace(/^\?/, '')
    .split('&')
    .filter(Boolean)
    .map((piece) => piece.split('='))
    .map(([key, value]) => [key, value === undefined ? 'undefined' : decode(value)])
  const system = pairs.filter(([key]) => key === 'system').pop()?.[1] ?? ''
  const params: ReferrerParams = {}
  for (const [key, value] of pairs) {
    if (key.startsWith(ROUTE_PARAM)) {
      params.routeParams = { ...params.routeParams, [key.slice(ROUTE_PARAM.length)]: value }
    } else {
      params[key] = SAFE_AREAS.includes(key) ? safeArea(value, system, pixelRatio) : value
    }
  }
  return params
}

/** The login must not stay in the page's address. */
function hideLogin() {
  const pieces = location.search.slice(1).split('&')
  const kept = pieces.filter((piece) => !piece.startsWith('sid=')).join('&')
  const search = kept && `?${kept}`
  if (search !== location.search) history.replaceState(history.state, '', location.pathname + search + location.hash)
}

function readLaunch() {
  const params = parseLaunch(location.search, devicePixelRatio)
  // The login stays in memory: an old push message may bring that of another user.
  const { sid: _, userId: __, ...stored } = params
  localStorage.setItem('referrerParams', JSON.stringify(stored))
  hideLogin()
  return params
}

/** Read once, when the page loads: `main.ts` imports this module first. */
export const launch = readLaunch()

/** After a log-out, the login of this launch must not open the account again. */
export function forgetLaunchLogin() {
  delete launch.sid
  delete launch.userId
}

export const browsHeight = Number(launch.browsHeight) || 0
export const jawHeight = Number(launch.jawHeight) || 0
export const isIOS = launch.system === 'IOS'
