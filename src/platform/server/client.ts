import { locale, t } from '../../i18n'
import { phone } from '../bridge/phone'
import { serverReply, type WebRequest } from '../bridge/topics'
import { env } from '../config'
import { launch } from '../launch'
import { safeText } from '../log/secrets'
import type { Reader } from '../read'
import type { Failure, Result } from '../result'
import { secondsEastOfUtc } from '../time/clock'
import type { Moment } from '../time/moment'
import { askFromPage } from './browser'
import type { Endpoint } from './endpoints'
import { apiHost, isMakersHost, storedCountry } from './hosts'
import { paths } from './paths'
import { withValidLogin } from './renewal'
import { cookieText, current, forThisLogin } from './session'
import { type Signature, signingHeaders, signName } from './signature'

/** The account for which a request is sent, if it isn't the signed-in one. */
export interface Caller {
  cookie: string
  userId: string
  /** Decides the host. By default the signed-in user's country. */
  countryCode?: string
}

export interface RequestOptions {
  as?: Caller
  /** Passes the answer on, or drops it. By default answers for the signed-in user are dropped after a log-out. */
  whileWanted?: <T>(answer: Promise<T>) => Promise<T>
  /** Seconds. */
  timeout?: number
  /** For what can't be undone: refuses the request when the moment of its tap is over. */
  isInTime?: Moment
  /** Uploads of nights have another name for the platform. */
  plat?: string
  signature?: Signature
}

export interface Refusal extends Failure {
  /** The server's own message, if it sent one. For a request that came too late to be sent, a text that says so. */
  serverMessage?: string
  /** The server has understood the request and said no. Otherwise the request may still have been carried out. */
  isDecision?: boolean
}

/** `setCookie`: what the server sets at a sign-in. */
export type Reply<T> = Result<T, Refusal> & { setCookie?: string }

/** Seconds, after which the phone ends a request. */
const TIMEOUT = 60
/** Seconds that the page waits longer than that, in case the phone never answers. */
const MARGIN = 10

/** The phone's status for a request that took too long. */
const TOO_LATE = -2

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

const cookieOf = (as?: Caller) => as?.cookie ?? cookieText(current.session.cookie())

/** `about`: the user in the parameters, if there is one. */
export function ownHeaders({ as, plat }: RequestOptions = {}, about?: string | number) {
  const headers = fixedHeaders()
  if (plat) headers['S-plat'] = plat
  return { ...headers, Cookie: cookieOf(as), 'S-userId': as?.userId ?? String(about || current.session.userId()) }
}

function parameters(endpoint: Endpoint<never, unknown>, send: object | undefined, { as, plat }: RequestOptions) {
  const caller = endpoint.loginInFields && as && { cookie: as.cookie, userId: as.userId }
  const given = { ...endpoint.fixed, ...caller, ...(plat && { plat }), ...send }
  return Object.keys(given).length ? given : undefined
}

/** A failure has the server's own message, if there is one. A success without its data counts as a failure. */
export function readReply<T>(body: unknown, read: Reader<T>, httpStatus = 200): Result<T, Refusal> {
  const { status, msg, data } = serverReply(body) ?? {}
  const found = httpStatus === 200 && status === 0 ? read(data) : undefined
  if (found !== undefined) return { ok: true, data: found }
  const serverMessage = msg || undefined
  const isDecision = httpStatus === 200 && Boolean(status)
  const message = serverMessage ?? t('actionIs_fail')
  return { ok: false, status: status || httpStatus, message, serverMessage, isDecision }
}

/** Each refusal is one line in the log. */
export function logged<Answer extends Result<unknown, Failure>>(path: string, answer: Answer): Answer {
  if (!answer.ok) console.warn('api', path, 'refused:', answer.status)
  return answer
}

/** The headers that the requests of the sign-in share. */
const signInHeaders = (cookie: string, as?: Caller): Record<string, string> => ({
  ...current.session.header(),
  ...(as && { 'S-userId': as.userId, 'S-countryCode': as.countryCode ?? '' }),
  Cookie: cookie,
})

/** For files that the phone downloads. Only the maker's hosts get the login. */
export const fileHeaders = (address: string) => (isMakersHost(address) ? signInHeaders(cookieOf()) : {})

function headersFor(endpoint: Endpoint<never, unknown>, options: RequestOptions, param: object = {}) {
  const { as } = options
  if (endpoint.isSignIn) return signInHeaders('', as)
  if (endpoint.signInHeaders) return signInHeaders(cookieOf(as), as)
  return ownHeaders(options, (param as { userId?: string }).userId)
}

function refuseLate() {
  const message = t('requst_timeout')
  return { ok: false, status: TOO_LATE, message, serverMessage: message } as const
}

async function request<T>(
  endpoint: Endpoint<never, T>,
  send: object | undefined,
  options: RequestOptions,
): Promise<Reply<T>> {
  const signed = endpoint.signed && (await signName((send as { username: string }).username))
  if (signed && !signed.ok) return signed
  const signature = signed?.data ?? options.signature
  if (options.isInTime?.() === false) return refuseLate()
  const param = parameters(endpoint, send, options)
  const header: Record<string, string> = {
    ...headersFor(endpoint, options, param),
    ...(signature && signingHeaders(signature, endpoint.isSignIn)),
  }
  const country = options.as?.countryCode ?? storedCountry()
  const url = apiHost(endpoint.mainland ? 'CN' : country) + endpoint.path
  const { method } = endpoint
  // The requests of the sign-in leave the time to the phone, which uses the same.
  const { timeout = endpoint.isSignIn ? undefined : TIMEOUT } = options
  const web: WebRequest = { method, url, header, param, contentType: 1, timeout }
  console.log('api', safeText({ url, param }))
  const answer =
    launch.system === 'chrome'
      ? await askFromPage(web, endpoint.path)
      : await phone.askWithin(((timeout ?? TIMEOUT) + MARGIN) * 1000, 'network/data', web)
  if (!answer.ok) return logged(endpoint.path, answer)
  const { status, data, header: replied } = answer.data
  return { ...logged(endpoint.path, readReply(data, endpoint.read, status)), setCookie: replied?.['Set-Cookie'] }
}

type Arguments<Send> = undefined extends Send
  ? [send?: Send, options?: RequestOptions]
  : [send: Send, options?: RequestOptions]
type FinalArguments<Send> = [send: Send, options: RequestOptions & { isInTime: Moment }]

type Api = {
  [Name in keyof typeof paths]: (typeof paths)[Name] extends Endpoint<infer Send, infer Answer>
    ? (
        ...given: (typeof paths)[Name] extends { isFinal: true } ? FinalArguments<Send> : Arguments<Send>
      ) => Promise<Reply<Answer>>
    : never
}

const operation =
  (endpoint: Endpoint<never, unknown>) =>
  (send?: object, options: RequestOptions = {}) => {
    const ask = () => request(endpoint, send, options)
    const isOwn = !(endpoint.isSignIn || endpoint.forAll || options.as)
    const answer = isOwn ? () => withValidLogin(ask) : ask
    if (options.whileWanted) return options.whileWanted(answer())
    return isOwn ? forThisLogin(answer) : answer()
  }

/** The maker's server: one function for each of its operations. */
export const api = Object.fromEntries(
  Object.entries(paths).map(([name, endpoint]) => [name, operation(endpoint as Endpoint<never, unknown>)]),
) as unknown as Api
