/*
 * Runs upgrades over Bluetooth in a simulated world and checks that device, app and server agree
 * on the version afterwards, whatever went wrong. Tables of mishaps are crossed with kinds of
 * devices and phone systems, so a row added to a table runs for each kind that uses it. The tests
 * share `world`, `root`, `controls`, `twin` and `file`. `own` fills these anew, and must run
 * before `bound`, `begin` or a mishap uses them. Simulated time moves while a test lets it pass,
 * which decides how far an upgrade gets before the next step.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { BluetoothMonitor } from '../../../sim/devices/monitors/bluetoothMonitor'
import type { MusicPillow } from '../../../sim/devices/monitors/musicPillow'
import type { Fault } from '../../../sim/faults'
import { identityOf, type Kind } from '../../../sim/models'
import { download } from '../../../sim/server/files'
import { offer } from '../../../sim/server/firmware'
import type { World } from '../../../sim/world'
import { openWorld, pass, passHours, signIn, soon } from '../../../tests/world'
import { MS_PER_MINUTE, MS_PER_SECOND } from '../../platform/time/units'
import type { Attempt } from '../attempt'
import type { Controls } from '../capabilities/controls'

const ANNA = 1001
const NEWEST = '1.08'
const VERSION = '/pro/account/device/version'

let world: World
let root: ReturnType<typeof import('../../store/root').useRoot>
let controls: Controls
let twin: BluetoothMonitor
let file: number[]

// `updater` outlives a test, so a choice of 'firmwareAtOnce' would otherwise carry over to later
// tests that choose nothing.
beforeEach(() => {
  updater = 'firmware'
})

/** Binds a device of this kind to Anna's account. */
async function own(kind: Kind, system = 'Android') {
  // The app reads it as it starts.
  history.replaceState(null, '', `?system=${system}&systemVersion=14`)
  // Modules loaded for an earlier test have already read the old address. The dynamic imports
  // below get new ones, so they must come after this.
  vi.resetModules()
  world = openWorld('2024-03-08T12:00:00')
  const { deviceId, deviceName, deviceType, deviceMac: macAddr } = identityOf(kind)
  const deviceVersion = '1.05'
  const { devices } = world.server
  for (const before of devices.bindings(deviceId)) devices.drop(before)
  devices.bind(ANNA, { deviceId, deviceName, deviceType, macAddr, deviceVersion })
  root = await signIn(world)
  root.bleEnable = true
  const data = [offer(deviceType, { version: NEWEST, text: '' })]
  // Replaces the server's answer, so that the refreshed list offers 1.08 to a device that is bound
  // with 1.05.
  world.faults.set('/pro/version/h5DevcieVersion/get', { answer: { status: 0, data } })
  await soon((await import('../bound/deviceList')).refreshBoundDeviceList())
  twin = world.devices.find<BluetoothMonitor>(deviceName)
  twin.state.version = deviceVersion
  controls = (await import('../capabilities/controlsOf')).controlsOf(bound()) as Controls
  file = Array.from(download(bound().upgradeInfo?.url ?? '') ?? [])
}

const bound = () => {
  const device = root.deviceList.find(({ deviceName }) => deviceName === twin.state.deviceName)
  if (!device) throw new Error('it is not in the list')
  return device
}

let updater: 'firmware' | 'firmwareAtOnce'

/**
 * Doesn't wait for the upgrade, so that a test can interfere while it runs. Without an offer
 * nothing starts, and the attempt gets no outcome.
 */
async function begin(): Promise<Attempt> {
  const { upgradeInfo } = bound()
  const attempt = new (await import('../attempt')).Attempt()
  if (upgradeInfo) controls[updater]?.(attempt, upgradeInfo)
  return attempt
}

/** What a screen does when it closes. */
const leave = (attempt: Attempt) => attempt.shown.inBackground || attempt.end()

/** The device runs one of the two versions, complete, and phone and server know which. */
async function expectTruth() {
  await soon(controls.link.connect(), 20 * MS_PER_SECOND)
  const { version, bluetoothUpdate } = twin.state
  expect(['1.05', NEWEST]).toContain(version)
  // The version alone proves little: the device must also have received exactly the bytes of the
  // file, in their order.
  if (version === NEWEST) expect(bluetoothUpdate.bytes).toEqual(file)
  const [onServer] = world.server.devices.of(ANNA).filter(({ deviceId }) => deviceId === twin.deviceId)
  expect([bound().deviceVersion, onServer.deviceVersion]).toEqual([version, version])
}

/**
 * Goes by the percentage shown, which includes the preparation. If the attempt ends below 50, this
 * loop doesn't.
 */
async function halfway({ shown }: Attempt) {
  while (shown.percent < 50) await pass(10)
}

type Mishap = () => unknown
/** `meanwhile`: happens at half of the transfer. */
type Row = [what: string, outcome: 'succeeded' | 'failed', before: Mishap, meanwhile?: Mishap]

/**
 * The tables are built before `own` has made a world, so a mishap is a function that looks up
 * `world` when it runs. The numbers in the rows matter: `inPieces` tries a piece five times, so
 * after four refusals the fifth try still succeeds, while five refusals use up all tries.
 */
const happens =
  (name: string, fault: Fault, times?: number, after?: number): Mishap =>
  () =>
    world.faults.set(name, fault, times, after)
const DOWNLOAD = 'device/downloadUpgradePacket'
const arrives =
  (bytes: (whole: number[]) => number[]): Mishap =>
  () =>
    world.faults.set(DOWNLOAD, { answer: { data: bytes(file) } })

/**
 * Each other table includes these rows. `downloadFirmware` refuses an empty file, and one whose
 * length differs from a given `fileLen`. The last three mishaps strike at half of the transfer.
 */
const always: Row[] = [
  ['nothing happens', 'succeeded', () => {}],
  ['the download fails', 'failed', happens(DOWNLOAD, { refuse: -2 })],
  ['the file is empty', 'failed', arrives(() => [])],
  ['the file is too short', 'failed', arrives((whole) => whole.slice(1))],
  ['the phone is carried away', 'failed', () => {}, () => twin.carry(false)],
  ['the power fails', 'failed', () => {}, () => twin.pullPlug()],
  ['Bluetooth goes off', 'failed', () => {}, () => world.phone.change({ bluetooth: false })],
]

/** `piece`: the operation of the kit that sends a piece. */
const inPieces = (piece: string): Row[] => [
  ...always,
  ['a byte of the file is wrong', 'failed', arrives(([first, ...rest]) => [first + 1, ...rest])],
  ['a piece is refused four times', 'succeeded', happens(piece, { refuse: -1 }, 4, 5)],
  ['a piece is refused five times', 'failed', happens(piece, { refuse: -1 }, 5, 5)],
  ['an answer gets lost', 'succeeded', happens(piece, { lost: true }, 1, 5)],
  ['the last answer gets lost', 'succeeded', happens(piece, { lost: true }, 9, 19)],
  ['the battery is low', 'failed', () => twin.charge(19)],
]

/** These keep an incomplete file, and tell how much of it they have. */
const remembered: Row[] = [
  ...inPieces('w318tBleApi.sendUpdateDetail'),
  [
    'it claims to have all of a file that it never got',
    'failed',
    happens('w318tBleApi.sendUpdateSummery', { answer: { offset: 40_000 } }),
  ],
  [
    'it asks for bytes before the first one, and takes whatever comes',
    'failed',
    () => {
      // `inPieces` refuses an announced start below zero. Otherwise its loop would have to climb
      // from there in steps of 2048 bytes at most, which makes about 488 million pieces.
      world.faults.set('w318tBleApi.sendUpdateSummery', { answer: { offset: -1e12 } })
      // Accepts whatever is sent, so that no refused piece can end the transfer in place of the
      // check of the start.
      world.faults.set('w318tBleApi.sendUpdateDetail', { answer: {} })
    },
  ],
]

const PUSH = 'rv22605Api.sendDataByTraditionalBT'
/**
 * The added rows expect success although the push goes wrong, because `lampFirmware` also hands
 * over a way to send the file in pieces.
 */
const pushed: Row[] = [
  ...always,
  ['phone and lamp can’t be paired', 'succeeded', happens('rv22605Api.createBond', { refuse: -1 })],
  ['the push is aborted', 'succeeded', happens(PUSH, { answer: { status: 1 } }, 1, 3)],
  ['the push reports nothing', 'succeeded', happens(PUSH, { silent: true })],
  [
    'the phone throws at the push',
    'succeeded',
    () =>
      vi.spyOn(world.kit.page.rv22605Api, 'sendDataByTraditionalBT').mockImplementationOnce(() => {
        // An exception instead of an answer that reports a failure. It comes at the first call
        // only, so a later push reaches the simulated phone again.
        throw new TypeError('not connected')
      }),
  ],
]

const ASKED = 'rv22607BleApi.registerUpgradeCmd'
/**
 * Type 5 means that the lamp has everything. It only counts once the lamp has asked for bytes up
 * to the end of the file, so an early one is a failure.
 */
const onRequest: Row[] = [
  ...always,
  ['a request gets lost', 'succeeded', happens(ASKED, { silent: true }, 1, 3)],
  ['the lamp asks for nothing more', 'failed', happens(ASKED, { silent: true }, 9, 3)],
  ['the lamp ends it too early', 'failed', happens(ASKED, { answer: { requestType: 5 } }, 1, 3)],
  [
    'the lamp asks for bytes before the first one',
    'failed',
    happens(ASKED, { answer: { requestType: 4, len: 2048, offset: -1e12 } }, 9, 3),
  ],
]

/**
 * Here a single refusal ends the upgrade, whereas `inPieces` would try the piece again.
 */
const wholeFile: Row[] = [
  ...always,
  ['a piece is refused', 'failed', happens('g730tBleApi.sendUpgradeDetail', { refuse: -1 }, 1, 5)],
]

const updates: [Kind, system: string, Row[], updater?: typeof updater][] = [
  ['W318T', 'Android', remembered],
  ['W540A', 'Android', inPieces('w540aBleApi.sendUpdateDetail')],
  ['TULME2T', 'Android', inPieces('g730tBleApi.sendUpgradeDetail')],
  ['TULME2T', 'IOS', wholeFile, 'firmwareAtOnce'],
  ['VEY_RVB', 'IOS', always],
  ['VEY_RVB', 'Android', pushed],
  ['VEY_RVB_7', 'IOS', onRequest],
]

for (const [kind, system, mishaps, itsUpdater = 'firmware'] of updates) {
  test.each(mishaps)(`${kind}, ${system}: when %s the upgrade has %s, and the next one succeeds`, async (...row) => {
    const [, outcome, before, meanwhile] = row
    updater = itsUpdater
    await own(kind, system)
    // Must follow `own`, which makes the world that the mishap changes and the file that it may
    // falsify.
    before()
    const first = await begin()
    if (meanwhile) {
      await halfway(first)
      meanwhile()
    }
    await pass(2 * MS_PER_MINUTE)
    expect(first.shown.outcome).toBe(outcome)

    // Undoes every kind of mishap, whichever the row has caused, so that rows need no undo of
    // their own.
    world.faults.clear()
    world.phone.change({ bluetooth: true })
    twin.carry(true)
    twin.charge(100)
    twin.plugIn()
    await expectTruth()
    // If the first upgrade succeeded, this one finds the device up to date after connecting, and
    // succeeds without sending the file again.
    const next = await begin()
    await pass(MS_PER_MINUTE)
    expect(next.shown).toMatchObject({ outcome: 'succeeded', percent: 100 })
    expect(twin.state.version).toBe(NEWEST)
    await expectTruth()
    // An upgrade that finds the new firmware already there must not report the version a second
    // time.
    expect(world.faults.messages.get(VERSION)?.times).toBe(1)
  })

  test(`${kind}, ${system}: the device works, at whatever moment the user leaves the screen`, async () => {
    updater = itsUpdater
    await own(kind, system)
    // The device is kept from round to round, with whatever an abandoned attempt left in it. The
    // user leaves after 0, 170, 340 milliseconds and so on, until an attempt gets far enough to
    // complete.
    for (let moment = 0; twin.state.version !== NEWEST; moment += 170) {
      const attempt = await begin()
      await pass(moment)
      leave(attempt)
      await pass(MS_PER_MINUTE)
      await expectTruth()
    }
    // There are many moments, and a busy machine is slow.
  }, 90_000)

  test.each([true, false])(
    `${kind}, ${system}: an update that stands still in a locked phone doesn’t go on hours later, and tells the truth (messages lost: %s)`,
    async (loses) => {
      updater = itsUpdater
      for (const percent of [0, 2, 50, 90, 99]) {
        // Each percentage needs a device with the old firmware, since the round before may have
        // upgraded it.
        await own(kind, system)
        const { shown } = await begin()
        while (shown.percent < percent) await pass(10)
        world.phone.lock(loses)
        await passHours(3)
        // Taken before and after the return to the app. Equal values show that the transfer didn't
        // go on.
        const held = () => [twin.state.version, twin.state.bluetoothUpdate.bytes.length]
        const before = held()
        world.phone.foreground()
        await pass(2 * MS_PER_MINUTE)
        const outcome = before[0] === NEWEST ? 'succeeded' : 'failed'
        // The percentage stands on both sides only so that a failure shows which round it was.
        expect([percent, shown.outcome, ...held()]).toEqual([percent, outcome, ...before])
      }
    },
    90_000,
  )
}

// The counts follow from the size of a piece, 512 or 2048 bytes. A file of 40,000 bytes, for
// example, makes 78.1 or 19.5 pieces, rounded up to 79 or 20.
test.each<[Kind, system: string, operation: string, pieces: number, itsUpdater?: typeof updater]>([
  ['TULME', 'Android', 'sendUpgradeDetail', 79, 'firmwareAtOnce'],
  ['W319T_MATTRESS', 'Android', 'sendUpdateDetail', 79],
  ['VEY2_B', 'IOS', 'sendUpgradeDetail', 20],
])('%s, %s: gets its firmware in pieces that fit', async (kind, system, operation, pieces, itsUpdater = 'firmware') => {
  updater = itsUpdater
  await own(kind, system)
  const { shown } = await begin()
  await pass(MS_PER_MINUTE)
  expect(shown.outcome).toBe('succeeded')
  expect(twin.sent.filter((sent) => sent.operation === operation)).toHaveLength(pieces)
  await expectTruth()
})

test('a lamp whose push breaks off after eight minutes still gets its firmware in pieces', async () => {
  await own('VEY_RVB')
  // The fifth argument is the callback for reports. They come every 48 seconds, with progress from
  // 9 to 90, and the tenth, after 480 seconds, has status 1. That is longer than the five minutes
  // that `byPhone` allows at first.
  vi.spyOn(world.kit.page.rv22605Api, 'sendDataByTraditionalBT').mockImplementation((...[, , , , report]) => {
    for (let step = 1; step <= 10; step++) {
      setTimeout(report, step * 48 * MS_PER_SECOND, { status: Number(step === 10), progress: 9 * step })
    }
  })
  const { shown } = await begin()
  await pass(9 * MS_PER_MINUTE)
  expect(shown.outcome).toBe('succeeded')
  await expectTruth()
})

test('if Bluetooth is switched off during the search, the upgrade fails at once, and “Retry” works', async () => {
  await own('W318T')
  const { shown } = await begin()
  await pass(700)
  // `byPhone` watches this flag, and so fails without waiting for the search to end.
  root.bleEnable = false
  world.phone.change({ bluetooth: false })
  await pass(100)
  expect(shown.outcome).toBe('failed')
  root.bleEnable = true
  world.phone.change({ bluetooth: true })
  const next = await begin()
  await pass(MS_PER_MINUTE)
  expect(next.shown.outcome).toBe('succeeded')
})

test('a pillow that already has half of a firmware only gets the rest', async () => {
  await own('W318T')
  await halfway(await begin())
  twin.carry(false)
  const held = twin.state.bluetoothUpdate.bytes.length
  await pass(MS_PER_MINUTE)
  twin.carry(true)
  // Forgets the pieces of the first attempt, so that the first one found below belongs to the
  // second.
  twin.sent.length = 0
  await begin()
  await pass(MS_PER_MINUTE)
  const [first] = twin.sent.filter(({ operation }) => operation === 'sendUpdateDetail')
  expect(first.record).toMatchObject({ offset: held })
  await expectTruth()
})

test('after an old firmware, a pillow with a speaker gets settings that the new one can use', async () => {
  await own('W672M')
  const { shown } = await begin()
  await pass(MS_PER_MINUTE)
  expect(shown.outcome).toBe('succeeded')
  expect((twin as unknown as MusicPillow).state.music).toMatchObject({ musicId: 31163, volume: 4 })
  await expectTruth()
})

test('an upgrade ends when its user logs out', async () => {
  await own('W318T')
  const attempt = await begin()
  // Only from here on does the attempt watch the logins.
  while (!attempt.shown.inBackground) await pass(10)
  ;(await import('../bound/deviceList')).clearLocalDeviceList()
  root.logins++
  await pass(MS_PER_MINUTE)
  // The attempt was ended, which is neither success nor failure. Nothing is reported for the user
  // who left, and no connection or search stays open.
  expect(attempt.shown.outcome).toBeUndefined()
  expect(world.faults.messages.has(VERSION)).toBe(false)
  expect(world.kit.held()).toMatchObject({ links: 0, searches: 0 })
})

test('neither the log nor the storage contains the firmware or its key', async () => {
  const lines: unknown[] = []
  vi.spyOn(console, 'log').mockImplementation((...parts) => lines.push(...parts))
  await own('W318T')
  const { upgradeInfo } = bound()
  await begin()
  await pass(MS_PER_MINUTE)
  await expectTruth()
  const written = lines.join() + JSON.stringify(localStorage)
  // Shows that something was recorded at all. With nothing written, the checks below would pass
  // without meaning.
  expect(written).toContain(bound().deviceName)
  // Joined with commas, the first twenty bytes look as they would in a logged or stored array.
  for (const secret of [upgradeInfo?.pKey, upgradeInfo?.hashCode, file.slice(0, 20).join()]) {
    expect(written).not.toContain(secret)
  }
  vi.restoreAllMocks()
})
