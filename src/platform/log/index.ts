import type { App } from 'vue'
import { phone } from '../bridge/phone'
import { kit } from '../kit/kit'
import { boolean, oneOf, type Reader, record, text } from '../read'
import { local } from '../storage/local'
import { safeText } from './secrets'

const LEVELS = ['log', 'info', 'warn', 'error'] as const
type Level = (typeof LEVELS)[number]

const LETTERS = { log: 'L', info: 'I', warn: 'W', error: 'E' } as const
const KEY = 'APP_LOG_CONFIG'
const TAG = 'TAG:'

interface LogConfig {
  /** The lowest level that is logged. `true` logs everything, `false` nothing. */
  logLevel: string | boolean
  browser: boolean
  /** Each line also goes to the phone's log. */
  native: boolean
  /** Each line goes to the kit's log on the internet instead of the console. Needs `remoteUrl`. */
  remote: boolean
  remoteUrl: string
  /** The kit's own log. It is always off. */
  tallorbaseLog: false
}

const usual: LogConfig = {
  logLevel: true,
  browser: true,
  native: false,
  remote: false,
  remoteUrl: '',
  tallorbaseLog: false,
}
let config = usual
const unfiltered = Object.fromEntries(LEVELS.map((level) => [level, console[level].bind(console)])) as Pick<
  Console,
  Level
>

/** Whether each line also goes to the phone's log. */
export const isLogOpen = () => config.native

/** Switches the phone's log on or off, and keeps the other settings. */
export const openLog = (native: boolean) => configureLogging({ ...config, native })

/** Keeps the settings for the next launch, and tells them to the phone and the device kit. */
export function configureLogging(options: Partial<LogConfig>): LogConfig {
  config = { ...usual, ...options, tallorbaseLog: false }
  const { native, logLevel, remote, remoteUrl: url } = config
  kit().setLogConfig({ all: false, remoteAll: remote }, { log: { local: false, remote: { available: remote, url } } })
  local.set(KEY, config)
  // Only `native` closes the phone's log. With `logLevel: false` it stays open for uncaught errors.
  phone.ask('data/logConfig', { level: native && (logLevel || true) })
  return config
}

function passes(level: Level) {
  const lowest = LEVELS.indexOf(config.logLevel as Level)
  return Boolean(config.logLevel) && LEVELS.indexOf(level) >= lowest
}

/** A part that can't be written as text is left out of the line. */
function asText(part: unknown): string[] {
  if (typeof part !== 'object' || part === null || part instanceof Error) return [String(part)]
  try {
    return [safeText(part)]
  } catch {
    return []
  }
}

function lineOf(parts: unknown[]) {
  const [first] = parts
  const tagged = typeof first === 'string' && first.startsWith(TAG)
  const data = (tagged ? parts.slice(1) : parts).flatMap(asText).join(' ')
  return tagged ? { module: first.slice(TAG.length), data } : { data }
}

function put(level: Level, parts: unknown[]) {
  if (!passes(level)) return
  const remote = config.remote && config.remoteUrl !== ''
  if (!remote && config.browser) unfiltered[level](...parts)
  if (!remote && !config.native) return
  const line = lineOf(parts)
  const letter = LETTERS[level]
  if (config.native) phone.tell('data/log', { ...line, level: letter })
  // Lines with this mark are only for the log on the phone.
  if (remote && !line.data.includes('Comm.Error')) {
    kit().log[letter.toLowerCase() as Lowercase<typeof letter>](letter, line.data)
  }
}

const logLevel: Reader<Level | boolean> = (given) => oneOf(...LEVELS)(given) ?? boolean(given)
const storedConfig = record({}, { logLevel, browser: boolean, native: boolean, remote: boolean, remoteUrl: text })

/** From now on everything written to the console obeys the settings. */
export function installLogging() {
  configureLogging(storedConfig(local.get(KEY)) ?? {})
  for (const level of LEVELS) console[level] = (...parts: unknown[]) => put(level, parts)
}

const stackOf = (error: unknown) => (error instanceof Error && error.stack ? `\n${error.stack}` : '')

function report(level: 'W' | 'E', data: string) {
  if (config.native) phone.tell('data/log', { data, level })
}

/** Uncaught errors also go to the phone's log, if that is switched on. */
export function installErrorReports(app: App) {
  app.config.errorHandler = (error, _, info) => {
    unfiltered.error(error)
    report('E', `errorHandler err: ${error}, info: ${info}, ${stackOf(error)}`)
  }
  app.config.warnHandler = (message, _, trace) => {
    console.warn('warn Handler', message, trace)
    report('W', `errorHandler msg: ${message}, trace: ${trace}`)
  }
  addEventListener('error', ({ message, filename, lineno, colno, error }) => {
    report('E', `errorHandler err: ${message}, path: ${filename}?${lineno}:${colno}, ${stackOf(error)}`)
  })
  addEventListener('unhandledrejection', ({ reason }) => {
    report('E', `errorHandler err: ${reason}, ${stackOf(reason)}`)
  })
}
