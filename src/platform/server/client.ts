import { locale, t } from '../../i18n'
import { phone } from '../bridge/phone'
import { serverReply, type WebRequest } from '../bridge/topics'
import { env } from '../config'
import { launch } from '../launch'
import { safeText } from '../log/secrets'
import type { Reader } from '../read'
import type { Failure, Result } from '../result'
import { secondsEastOfUtc } from '../time/clock'
import { askFromPage } from './browser'
import type { Endpoint } from './endpoints'
import { apiHost, isMakers, storedCountry } from './hosts'
import { paths } from './paths'
import { cookieText, current, forThisLogin } from './session'
import { type Signature, signingHeaders, signName } from './signature'

/** Whom a request speaks for. Without it the phone's own user asks. */
export interface Caller {
  cookie: string
  userId: string
  /** Decides the host; the phone user's country when absent. */
  countryCode?: string
}

export interface RequestOptions {
  as?: Caller
  /** Lets the answer through only while somebody waits for it. Without it those of the signed-in user end with the login. */
  hear?: <T>(answer: Promise<T>) => Promise<T>
  /** Seconds. */
  timeout?: number
  /** Uploads of nights name the platform in their own way. */
  plat?: string
  signature?: Signature
}

interface Refusal extends Failure {
  /** The server's own words, where it gave any. */
  said?: string
}

/** A sign-in also answers the cookie that the server sets. */
export type Reply<T> = Result<T, Refusal> & { setCookie?: string }

const SECONDS = 60
/** The phone ends what takes too long. This much later nobody waits for the phone any more. */
const MARGIN = 10

export const platform = () => (launch.system?.toLowerCase() === 'android' ? 'android' : (launch.system ?? 'browser'))

export const fixedHeaders = (): Record<string, string> => ({
  'S-appVer': launch.appVersion ?? '',
  'S-plat': platform(),
  'S-osVer': launch.systemVersion ?? '',
  'S-timezone': String(secondsEastOfUtc()),
  'S-model': launch.matchineName ?? 'unknown',
  'S-channelId': String(env.channelId),
  'S-status': String(env.APP_STATUS),
  'Accept-Language': locale(),
  'Content-Type': 'application/x-www-form-urlencoded; charset=UTF-8',
})

export function ownHeaders({ as, plat }: RequestOptions = {}) {
  const { session } = current
  const headers = fixedHeaders()
  if (plat) headers['S-plat'] = plat
  return { ...headers, Cookie: as?.cookie ?? cookieText(session.cookie()), 'S-userId': as?.userId ?? session.userId() }
}

function parameters(endpoint: Endpoint<never, unknown>, send: object | undefined, { as, plat }: RequestOptions) {
  const caller = endpoint.loginInFields && as && { cookie: as.cookie, userId: as.userId }
  const given = { ...endpoint.fixed, ...caller, ...(plat && { plat }), ...send }
  return Object.keys(given).length ? given : undefined
}

/** What the server refused, in its own words where it has any. A success without what it promises has failed, too. */
export function readReply<T>(body: unknown, read: Reader<T>, httpStatus = 200): Result<T, Refusal> {
  const { status, msg, data } = serverReply(body) ?? {}
  const found = httpStatus === 200 && status === 0 ? read(data) : undefined
  if (found !== undefined) return { ok: true, data: found }
  return { ok: false, status: status || httpStatus, message: msg ?? t('actionIs_fail'), said: msg }
}

/** The ways into an account share a header record of their own. */
const openHeaders = ({ as }: RequestOptions) => ({
  ...current.session.header(),
  ...(as && { 'S-userId': as.userId, 'S-countryCode': as.countryCode ?? '' }),
  Cookie: '',
})

function sharedHeaders(): Record<string, string> {
  const { session } = current
  return { ...session.header(), Cookie: cookieText(session.cookie()) }
}

/** For a file that the phone fetches by itself. */
export const fileHeaders = (address: string) => (isMakers(address) ? sharedHeaders() : {})

function headersFor({ open, sharedHeader }: Endpoint<never, unknown>, options: RequestOptions) {
  if (open) return openHeaders(options)
  return sharedHeader ? sharedHeaders() : ownHeaders(options)
}

async function request<T>(
  endpoint: Endpoint<never, T>,
  send: object | undefined,
  options: RequestOptions,
): Promise<Reply<T>> {
  const signed = endpoint.signed && (await signName((send as { username: string }).username))
  if (signed && !signed.ok) return signed
  const signature = signed?.data ?? options.signature
  const header: Record<string, string> = {
    ...headersFor(endpoint, options),
    ...(signature && signingHeaders(signature, endpoint.open)),
  }
  const param = parameters(endpoint, send, options)
  const country = options.as?.countryCode ?? storedCountry()
  const url = apiHost(endpoint.mainland ? 'CN' : country) + endpoint.path
  const { method } = endpoint
  const { timeout = SECONDS } = options
  const web: WebRequest = { method, url, header, param, contentType: 1, timeout }
  console.log('api', safeText({ url, param }))
  const answer =
    launch.system === 'chrome'
      ? await askFromPage(web, endpoint.path)
      : await phone.askWithin((timeout + MARGIN) * 1000, 'network/data', web)
  if (!answer.ok) return answer
  const { status, data, header: replied } = answer.data
  return { ...readReply(data, endpoint.read, status), setCookie: replied?.['Set-Cookie'] }
}

type Arguments<Send> = undefined extends Send
  ? [send?: Send, options?: RequestOptions]
  : [send: Send, options?: RequestOptions]

type Api = {
  [Name in keyof typeof paths]: (typeof paths)[Name] extends Endpoint<infer Send, infer Answer>
    ? (...given: Arguments<Send>) => Promise<Reply<Answer>>
    : never
}

const operation =
  (endpoint: Endpoint<never, unknown>) =>
  (send?: object, options: RequestOptions = {}) => {
    const answer = () => request(endpoint, send, options)
    if (options.hear) return options.hear(answer())
    return endpoint.open || endpoint.forAll || options.as ? answer() : forThisLogin(answer)
  }

/** The maker's server: one function for each of its operations. */
export const api = Object.fromEntries(
  Object.entries(paths).map(([name, endpoint]) => [name, operation(endpoint as Endpoint<never, unknown>)]),
) as unknown as Api
