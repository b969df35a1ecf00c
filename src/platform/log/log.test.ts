/*
 * Runs the logging with a simulated phone and a replaced console, and checks which lines reach the
 * console, the phone's log and the remote log. `openPage` sets up the console spies, imports a
 * fresh copy of the module and installs it, so a test can restart the page while storage and phone
 * keep their state. `printed` then holds what the module lets through to the console, and
 * `world.phone.log` what it sends to the phone.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import type { World } from '../../../sim/world'
import { openWorld } from '../../../tests/world'

const LEVELS = ['log', 'info', 'warn', 'error'] as const
const remote = vi.fn()

let world: World
let printed: unknown[][]
let logging: typeof import('.')

const writeAll = () => {
  for (const level of LEVELS) console[level](level)
}

/** Loads the page anew, with a new console. Storage and phone stay. */
async function openPage() {
  vi.restoreAllMocks()
  vi.resetModules()
  // The spies must exist before the import, because the module binds the console methods while it
  // loads. They look up `printed` at each call, so a test starts over by assigning a new array.
  for (const level of LEVELS) vi.spyOn(console, level).mockImplementation((...parts) => printed.push(parts))
  logging = await import('.')
  logging.installLogging()
  printed = []
}

beforeEach(async () => {
  remote.mockClear()
  world = openWorld()
  // The prototype keeps the rest of the simulated kit reachable, and only `log` is replaced. One
  // mock serves all four methods, since the letter of the level is also passed as the first
  // argument.
  window.tallorbase = Object.assign(Object.create(world.kit.page), {
    log: { l: remote, i: remote, w: remote, e: remote },
  })
  await openPage()
})

afterEach(() => {
  vi.restoreAllMocks()
})

// "ALL" is no known level, so its index is -1 and each level passes, as with `true`. "warn" has
// index 2, which lets through 2 and 3.
test.each([
  ['warn', ['warn', 'error']],
  [true, LEVELS],
  ['ALL', LEVELS],
  [false, []],
])('level %s lets %j through, to the console and the phone', (logLevel, passing) => {
  logging.configureLogging({ logLevel, native: true })
  printed = []
  writeAll()
  expect(printed.flat()).toEqual(passing)
  expect(world.phone.log.map(({ data }) => data)).toEqual(passing)
})

test('the phone reads a line as text, without its secrets', () => {
  logging.configureLogging({ native: true })
  // JSON can't express an object that contains itself. Such a part is dropped, and the rest of the
  // line is still logged.
  const endless: { self?: object } = {}
  endless.self = endless
  console.log('TAG:homepage', 'x', 3, null, { a: 1, password: 'moonlight1', header: { Cookie: 'sid=S1' } }, endless)
  console.info({ username: 'anna@example.com', code: '4711' }, [{ email: 'ben@example.com', userId: 1002 }])
  // Names are matched at any depth: `lastestDayReport` stays readable, but the `analysis` inside
  // it is hidden.
  console.info({ historyList: '[{"detail":{}}]' }, { lastestDayReport: [{ analysis: { sleepCurveArray: [1, 2] } }] })
  console.warn(new TypeError('no such side'))
  expect(world.phone.log).toEqual([
    { module: 'homepage', data: 'x 3 null {"a":1,"password":"***","header":{"Cookie":"***"}}', level: 'L' },
    { data: '{"username":"***","code":"***"} [{"email":"***","userId":1002}]', level: 'I' },
    { data: '{"historyList":"***"} {"lastestDayReport":[{"analysis":"***"}]}', level: 'I' },
    { data: 'TypeError: no such side', level: 'W' },
  ])
})

test('the log on the internet takes the place of the console, once it has an address', () => {
  // Without `remoteUrl` the remote log counts as off, so the line still goes to the console.
  logging.configureLogging({ remote: true })
  console.info('here')
  expect(printed).toContainEqual(['here'])
  logging.configureLogging({ remote: true, remoteUrl: 'https://log.example' })
  printed = []
  console.info('there')
  // This mark keeps a line out of the remote log. As `native` is off here, the line goes nowhere.
  console.error('Comm.Error 5')
  expect(printed).toEqual([])
  expect(remote.mock.calls).toContainEqual(['I', 'there'])
  expect(remote.mock.calls.join()).not.toContain('Comm.Error')
})

test('the settings survive a restart, and the defaults replace unreadable ones', async () => {
  logging.configureLogging({ logLevel: 'error', native: true })
  // The new copy of the module knows the level only from storage. The phone's log is still empty,
  // as nothing was written before the restart.
  await openPage()
  writeAll()
  expect(world.phone.log.map(({ data }) => data)).toEqual(['error'])

  // JSON that is cut off. The start must replace it in storage with the defaults.
  localStorage.setItem('APP_LOG_CONFIG', '{"native":')
  await openPage()
  expect(JSON.parse(localStorage.getItem('APP_LOG_CONFIG') ?? '')).toMatchObject({ logLevel: true, native: false })
})

test('the phone’s log gets each uncaught error once, if it is switched on', async () => {
  const fail = () => {
    const screen = createApp(() => {
      throw new Error('no bed')
    })
    logging.installErrorReports(screen)
    screen.mount(document.createElement('main'))
    dispatchEvent(new ErrorEvent('error', { message: 'no side', filename: 'app.js', lineno: 7, colno: 9 }))
    // The listener reads only `reason`, so a plain event with that member is enough.
    dispatchEvent(Object.assign(new Event('unhandledrejection'), { reason: new Error('no night') }))
  }
  fail()
  expect(world.phone.log).toEqual([])
  // The console gets the error even while the phone's log is off.
  expect(printed.flat().map(String)).toContain('Error: no bed')

  await openPage()
  logging.configureLogging({ native: true })
  // The window still has the listeners from the first call. They belong to the earlier copy of the
  // module, whose `native` is false, so they report nothing and each error appears once.
  fail()
  // Only the first line is compared, because the stack that follows a line break differs between
  // machines.
  expect(world.phone.log.map(({ level, data }) => `${level} ${data.split('\n')[0]}`)).toEqual([
    'E errorHandler err: Error: no bed, info: render function, ',
    'E errorHandler err: no side, path: app.js?7:9, ',
    'E errorHandler err: Error: no night, ',
  ])
})
