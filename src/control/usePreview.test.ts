/*
 * Starts previews on simulated devices from the pages that offer them, and checks what the device
 * does once the page is left. A test typically brings a lamp into a known state, notes it with
 * `does`, starts a preview, and calls `leave`; in between it disturbs the connection, the phone,
 * the lamp's key or its alarms. Expectations mainly look at the simulated lamp itself, not at what
 * the app believes of it. `cases` and the lists derived from it repeat a test for several kinds
 * and pages.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { MusicPillow } from '../../sim/devices/monitors/musicPillow'
import type { Fault } from '../../sim/faults'
import type { Kind } from '../../sim/models'
import type { World } from '../../sim/world'
import { router } from '../../tests/app'
import { controls, find, home, open, openBedroom, says, tap, twin } from '../../tests/bedroom'
import { deviceOf } from '../../tests/nearby'
import { pass, passHours, soon } from '../../tests/world'
import type { Alarm } from '../devices/capabilities/alarms'

let world: World

beforeEach(async () => {
  // Some tests further down need this pillow, which has no entry in `pages`.
  world = await openBedroom(['W672M'])
})

/** The pages with a preview. There is one lamp of each protocol. */
const pages = {
  alarm: {
    QL461A: '/ql461AlarmDetail',
    VEY2_B: '/ql438BAlarmDetail',
    VEY_RVB: '/rv22605AromaAlarmDetail',
    TD640B: '/td640bAlarmDetail',
  },
  sound: {
    QL461A: '/ql4n1choosemusic',
    VEY2_B: '/ql438Bchoosemusic',
    VEY_RVB: '/rv22605Choosemusic',
    TD640B: '/td640bChoosemusic',
  },
  'night light': { QL461A: '/ql461NightLight', VEY2_B: '/ql438BNightLight' },
} satisfies Record<string, Partial<Record<Kind, string>>>
type Page = keyof typeof pages

/**
 * Setting `value` from code fires no events, so both are dispatched by hand. The last slider on
 * the page is the one that moves.
 */
function moveSlider() {
  const sliders = [...document.querySelectorAll<HTMLInputElement>('input[type=range]')]
  const slider = sliders[sliders.length - 1]
  slider.value = '37'
  for (const event of ['input', 'change']) slider.dispatchEvent(new Event(event))
}

/**
 * Spreading `undefined` gives an empty object for a kind without alarms. `alarm` and `before` are
 * the same object, so they don't differ when the page opens.
 */
async function openPage(kind: Kind, page: Page, soon?: number) {
  const alarm = { ...controls(kind).alarms?.newAlarm() }
  const paths: Partial<Record<Kind, string>> = pages[page]
  await open(kind, paths[kind] ?? '', { alarm, before: alarm }, soon)
}

/**
 * Doesn't wait for the lamp, so a test can interfere at once. On the sound page the entry follows
 * from the lamp's track: for track 7, `7 % 3` is 1, and the second one is tapped.
 */
function start(kind: Kind, page: Page) {
  if (page === 'alarm') find('Preview').click()
  // Another sound than the lamp has played last.
  if (page === 'sound')
    document.querySelectorAll<HTMLElement>('.choice-list button')[twin(kind).state.track % 3].click()
  if (page === 'night light') moveSlider()
}

/** Opens a page and starts its preview. */
async function preview(kind: Kind, page: Page) {
  const before = does(twin(kind))
  await openPage(kind, page)
  start(kind, page)
  await pass(6000)
  // A preview that never began would let a later comparison with the former state succeed without
  // testing anything.
  expect(does(twin(kind))).not.toEqual(before)
}

/**
 * Answers “No” if the page asks, so that nothing tried out is saved. The parameter `soon` hides
 * the imported function of that name; it is the time that the lamp then gets to return to its
 * former state. With 0 the next step comes while that is still going on.
 */
async function leave(soon = 11_000) {
  await router.push('/start')
  await pass(100)
  if (says().includes('save your changes')) await tap('No', 100)
  await pass(soon)
}

/**
 * Keeps only what counts for the comparison. The track matters only while something plays, and the
 * brightness only while the light or the sleep aid shines, so values left over from earlier use
 * don't disturb it. A dark, silent lamp gives just `{ shines: 'off', plays: false }`.
 */
const does = ({ state: { shines, plays, track, brightness } }: ReturnType<typeof twin>) => ({
  shines,
  plays,
  ...(plays && { track }),
  ...(/light|sleepAid/.test(shines) && { brightness }),
})

/**
 * One pair for each address above: four alarm pages, four sound pages and two for the night light,
 * so ten cases.
 */
const cases = Object.entries(pages).flatMap(([page, paths]) =>
  Object.keys(paths).map((kind) => [kind as Kind, page as Page] as const),
)

test.each(cases)('%s, %s: after a preview a slow lamp does what it did before', async (kind, page) => {
  const { light, sleepAid, relax } = controls(kind)
  const lamp = twin(kind)
  world.faults.set(lamp.state.deviceName, { late: 300 })
  const uses = [
    () => light?.set({ lit: true, brightness: 80 }),
    () => sleepAid?.begin(),
    () => relax?.set({ on: true }),
    () => light?.set({ lit: false }),
  ]
  // The uses follow one another on the same lamp, so each round starts from what the last one has
  // restored. The last round has a dark lamp, which must become dark again. `Promise.resolve` also
  // takes the `undefined` that comes from a missing control.
  for (const use of uses) {
    await soon(Promise.resolve(use()), 10_000)
    const before = does(lamp)
    await preview(kind, page)
    await leave()
    expect(does(lamp)).toEqual(before)
  }
})

/**
 * Ends the connection but leaves the lamp where it is, so that it can be reached again at once.
 * `carry` takes it out of reach instead.
 */
function loseConnection({ model, radio, state }: ReturnType<typeof twin>) {
  if (model.server) world.devices.server.closeNode(world.devices.find(state.deviceName))
  else radio.drop()
}

test.each(cases)('%s, %s: a lamp that has just reconnected for a preview also does that', async (kind, page) => {
  const { light, sleepAid } = controls(kind)
  const lamp = twin(kind)
  for (const use of [() => light?.set({ lit: true }), () => sleepAid?.begin()]) {
    await soon(Promise.resolve(use()), 10_000)
    const before = does(lamp)
    await openPage(kind, page)
    // Lost between opening the page and starting, so the preview needs a new connection first.
    // What the lamp did before has to be learnt from that connection, too.
    loseConnection(lamp)
    start(kind, page)
    await pass(15_000)
    expect(does(lamp)).not.toEqual(before)
    await leave()
    expect(does(lamp)).toEqual(before)
  }
})

test.each(cases)('%s, %s: once its own key has ended a preview, the lamp stays as it is', async (kind, page) => {
  const lamp = twin(kind)
  await soon(Promise.resolve(controls(kind).light?.set({ lit: true })))
  await preview(kind, page)
  lamp.pressKey()
  await pass(5000)
  // Counted before leaving, since the test also demands that leaving sends nothing. The key has
  // already ended the preview, and a further command could only change what the user wanted.
  const { length } = lamp.sent
  await leave()
  expect([does(lamp), lamp.sent.length - length]).toEqual([{ shines: 'off', plays: false }, 0])
})

test.each(cases)('%s, %s: it also does if the phone was out of reach at that time', async (kind, page) => {
  const lamp = twin(kind)
  await soon(Promise.resolve(controls(kind).light?.set({ lit: true })))
  await preview(kind, page)
  // The key is pressed while the phone can't hear of it. After reconnecting, the app must find out
  // that the preview is over, instead of bringing back the light from before it.
  carry(lamp, false)
  await pass(1000)
  lamp.pressKey()
  carry(lamp, true)
  await leave(20_000)
  expect(does(lamp)).toEqual({ shines: 'off', plays: false })
})

test.each(cases)('%s, %s: a preview ends with its page, also hours later', async (kind, page) => {
  const lamp = twin(kind)
  await soon(Promise.resolve(controls(kind).light?.set({ lit: true })))
  const before = does(lamp)
  await preview(kind, page)
  await passHours(2)
  await leave()
  expect(does(lamp)).toEqual(before)
})

test.each(cases)('%s, %s: a preview never begins hours after its tap', async (kind, page) => {
  const lamp = twin(kind)
  const { link } = controls(kind)
  world.faults.set(lamp.state.deviceName, { late: 2500 })
  await openPage(kind, page, 500)
  link.connect()
  // The link is connected before the lamp's late answer has arrived. The tap falls into this gap,
  // and the phone is locked 200 ms later, so the preview is still waiting when the two hours
  // begin.
  while (link.state !== 'connected') await pass(100)
  // Its state isn't known yet.
  start(kind, page)
  await pass(200)
  world.phone.lock(true)
  await passHours(2)
  world.phone.foreground()
  await pass(20_000)
  expect(does(lamp)).toEqual({ shines: 'off', plays: false })
})

/** Starts a preview of a lit lamp, and locks the phone before it knows that. Returns what the lamp did before. */
async function lockAtOnce(kind: Kind, page: Page) {
  await soon(Promise.resolve(controls(kind).light?.set({ lit: true })), 10_000)
  const before = does(twin(kind))
  await openPage(kind, page)
  start(kind, page)
  // Steps of 5 ms catch the moment at which the lamp changes. The texts are compared because
  // `does` returns a new object each time.
  while (JSON.stringify(does(twin(kind))) === JSON.stringify(before)) await pass(5)
  world.phone.lock(true)
  return before
}

async function unlockAndLeave() {
  world.phone.foreground()
  // Gives the app time to catch up with the lamp before the page closes.
  await pass(5000)
  await leave()
}

test.each(cases)('%s, %s: darkened by its key while the phone was locked, it stays dark', async (kind, page) => {
  await lockAtOnce(kind, page)
  twin(kind).pressKey()
  await passHours(6)
  await unlockAndLeave()
  // Not the lit state that `lockAtOnce` returns: the key was pressed after that, so it counts.
  expect(does(twin(kind))).toEqual({ shines: 'off', plays: false })
})

test.each(cases)('%s, %s: if it still shows it after a minute, it then does what it did before', async (kind, page) => {
  const before = await lockAtOnce(kind, page)
  await pass(60_000)
  await unlockAndLeave()
  expect(does(twin(kind))).toEqual(before)
})

/**
 * `Object.keys` is typed as returning plain strings, which couldn't index `pages.sound`.
 */
const soundKinds = Object.keys(pages.sound) as (keyof typeof pages.sound)[]
test.each(soundKinds)('%s: a chosen sound stays chosen if it’s too late to play it', async (kind) => {
  const alarm = { ...controls(kind).alarms?.newAlarm() }
  await open(kind, pages.sound[kind], { alarm })
  // Without a connection the sound can't be played at once, so the attempt is still pending when
  // the phone is locked.
  loseConnection(twin(kind))
  document.querySelectorAll<HTMLElement>('.choice-list button')[1].click()
  // Read right after the tap, so this is the chosen sound. Giving up the attempt to play it must
  // not undo the choice.
  const { sound } = alarm
  await pass(200)
  world.phone.lock(true)
  await passHours(2)
  world.phone.foreground()
  await pass(20_000)
  expect(alarm.sound).toBe(sound)
})

test('a pillow doesn’t try a sound hours after it was chosen', async () => {
  const pillow = world.devices.find<MusicPillow>(deviceOf('W672M').deviceName)
  await open('W672M', '/w672m_chooseMusic', { alarm: controls('W672M').alarms?.newAlarm() })
  document.querySelector<HTMLElement>('.choice-list button')?.click()
  world.phone.lock()
  await passHours(2)
  world.phone.foreground()
  await pass(20_000)
  // The choice was made two hours earlier. Somebody may be asleep on the pillow by now, so it has
  // to stay silent.
  expect(pillow.state.sound).toBe('nothing')
})

/** A clock doesn't tell of a sound that it tries out. */
const tellingSound = cases.filter(([kind, page]) => page === 'alarm' || (page === 'sound' && kind !== 'TD640B'))
test.each(tellingSound)('%s, %s: the sound also ends if somebody has switched off the light', async (kind, page) => {
  const lamp = twin(kind)
  await soon(Promise.resolve(controls(kind).light?.set({ lit: true })))
  await preview(kind, page)
  // Changed directly in the lamp and then reported, as if somebody else had done it. The sound of
  // the preview is still playing, and leaving must end it without lighting the lamp again.
  lamp.state.shines = 'off'
  lamp.changed()
  await pass(2000)
  await leave()
  expect(does(lamp)).toEqual({ shines: 'off', plays: false })
})

test.each(cases)('%s, %s: an alarm that begins meanwhile rings on', async (kind, page) => {
  const lamp = twin(kind)
  await soon(Promise.resolve(controls(kind).light?.set({ lit: true })))
  // The simulated evening is shortly before this time, so the alarm begins within the three
  // minutes that pass below.
  const times = { on: true, hour: 21, minute: 2, days: 127, since: lamp.now() }
  // With brightness 0 only the sound shows that it rings.
  lamp.setAlarms([{ id: 1, ...times, brightness: 0, volume: 9, sound: 31099 }])
  await preview(kind, page)
  await pass(3 * 60_000)
  const ringing = does(lamp)
  expect(ringing).toMatchObject({ plays: true, track: 31099 })
  await leave()
  expect(does(lamp)).toEqual(ringing)
})

test.each(cases)('%s, %s: it also rings on if the phone has missed all messages since', async (kind, page) => {
  const lamp = twin(kind)
  const times = { on: true, hour: 7, minute: 0, days: 127, since: lamp.now() }
  lamp.setAlarms([{ id: 1, ...times, brightness: 60, volume: 9, sound: 31099 }])
  await preview(kind, page)
  // From here on the lamp reports nothing by itself. The phone hears neither of the key nor of the
  // alarm, and still believes that its preview is running.
  vi.spyOn(lamp, 'changed').mockReturnValue()
  lamp.pressKey()
  // From about 21:00 this leads to a little after 7:00, when the alarm is ringing.
  await passHours(10.1)
  const ringing = does(lamp)
  expect(ringing).toMatchObject({ shines: 'alarm', plays: true })
  await leave()
  expect(does(lamp)).toEqual(ringing)
})

test.each(cases)('%s, %s: music without a light continues for the rest of its time', async (kind, page) => {
  const { sleepAid } = controls(kind)
  const lamp = twin(kind)
  // The length that the user has set. It is compared again at the end.
  const { minutes = 0 } = sleepAid?.state ?? {}
  await soon(sleepAid?.begin() as Promise<unknown>, 10_000)
  await soon(sleepAid?.set({ light: false }) as Promise<unknown>, 10_000)
  await pass(10 * 60_000)
  await preview(kind, page)
  // Samples the light every 50 ms while the page is left, to catch a short flash. After the first
  // `off` nothing else may follow. If there is no `off` at all, `indexOf` gives -1 and `slice`
  // keeps the last sample, so the check fails as it should.
  const shone: string[] = []
  const watching = setInterval(() => shone.push(lamp.state.shines), 50)
  await leave()
  clearInterval(watching)
  expect(does(lamp)).toMatchObject({ shines: 'off', plays: true })
  // Once the preview is over, it stays dark.
  expect(new Set(shone.slice(shone.indexOf('off')))).toEqual(new Set(['off']))
  // With 30 minutes, for example, 10 passed before the preview and 18 pass here. Together with the
  // seconds of the preview that is just over 28, so the music still plays; three more minutes
  // exceed the 30.
  await pass((minutes - 12) * 60_000)
  expect(lamp.state.plays).toBe(true)
  await pass(3 * 60_000)
  expect(lamp.state.plays).toBe(false)
  await soon(sleepAid?.begin() as Promise<unknown>, 10_000)
  // Continuing for the remaining time must not replace the length that the user has set.
  expect(sleepAid?.state.minutes).toBe(minutes)
})

test.each(cases)('%s, %s: a sleep aid whose time is over doesn’t begin again', async (kind, page) => {
  await soon(controls(kind).sleepAid?.begin() as Promise<unknown>, 10_000)
  await preview(kind, page)
  // Longer than the sleep aid runs. Going back to the former state would start it anew, so the
  // lamp has to be dark instead.
  await passHours(2)
  await leave()
  expect(does(twin(kind))).toEqual({ shines: 'off', plays: false })
})

/** Takes the phone into the lamp's reach, or out of it. */
function carry(lamp: ReturnType<typeof twin>, isHere: boolean) {
  // A lamp that is reached through the server loses its Wi-Fi instead, as the phone's distance
  // doesn't matter to it.
  if (lamp.model.server) lamp.wifi[isHere ? 'start' : 'leave']()
  else lamp.carry(isHere)
}

test.each(cases)('%s, %s: a preview that the phone couldn’t end is ended later', async (kind, page) => {
  const { link, light } = controls(kind)
  const lamp = twin(kind)
  await soon(Promise.resolve(light?.set({ lit: true })))
  await preview(kind, page)
  const during = does(lamp)
  carry(lamp, false)
  await leave()
  await pass(60_000)
  // The lamp goes on with the preview by itself, since no command to end it could arrive.
  expect(does(lamp)).toEqual(during)
  // Only commands sent after the lamp's return count below.
  const { length } = lamp.sent
  carry(lamp, true)
  await pass(20_000)
  await soon(link.connect(), 10_000)
  expect(does(lamp)).toMatchObject({ plays: false })
  expect(does(lamp)).not.toEqual(during)
  const ends = lamp.sent.slice(length).filter(({ operation }) => /Preview|^(clock|music|ligthSwitch)Op/.test(operation))
  // Exactly one: the end has to be made up for, but repeating it could stop something that the
  // user has started since.
  expect(ends).toHaveLength(1)
})

test.each(cases)('%s, %s: an alarm with the tried sound rings on when the phone is back', async (kind, page) => {
  const lamp = twin(kind)
  const alarm = { id: 1, on: true, hour: 7, minute: 0, days: 127, since: lamp.now(), brightness: 60, volume: 9 }
  await preview(kind, page)
  carry(lamp, false)
  await leave(60_000)
  // Ends the preview while the phone is away, so the end that the app still owes is out of date.
  lamp.pressKey()
  // The alarm uses the track that was tried. The track alone therefore can't tell the app whether
  // the preview or an alarm is playing.
  lamp.setAlarms([{ ...alarm, sound: lamp.state.track }])
  await passHours(10)
  const ringing = does(lamp)
  expect(ringing).toMatchObject({ shines: 'alarm', plays: true })
  carry(lamp, true)
  await pass(20_000)
  await soon(controls(kind).link.connect(), 10_000)
  expect(does(lamp)).toEqual(ringing)
})

test.each(cases)('%s, %s: it also does after a phone that was locked right after the preview', async (kind, page) => {
  const lamp = twin(kind)
  const alarm = { id: 1, on: true, hour: 7, minute: 0, days: 127, since: lamp.now(), brightness: 0, volume: 9 }
  await preview(kind, page)
  // Later than the short wait in `leave`, so the phone is locked while the command to end the
  // preview is still unanswered.
  world.faults.set(lamp.state.deviceName, { late: 600 })
  await leave(100)
  // The lamp's answer is lost.
  world.phone.lock(true)
  lamp.setAlarms([{ ...alarm, sound: lamp.state.track }])
  await passHours(10)
  expect(lamp.state.plays).toBe(true)
  world.phone.foreground()
  await pass(30_000)
  // After unlocking, the app may still want to finish that command. By then the sound belongs to
  // the alarm.
  expect(lamp.state.plays).toBe(true)
})

test('a clock whose messages come late doesn’t go on playing a sound that was tried', async () => {
  const clock = twin('TD640B')
  // The clock's reports lag 4000 ms behind what it does, so the app can't rely on them alone to
  // know that a sound is playing.
  world.faults.set('td640bBleApi.registerPostMsgHanlder', { late: 4000 })
  await preview('TD640B', 'sound')
  await leave()
  expect(clock.state.plays).toBe(false)
})

/**
 * The alarm pages alone, one case for each of the four kinds.
 */
const withAlarm = cases.filter(([, page]) => page === 'alarm')
test.each(withAlarm)(
  '%s, %s: when a preview has ended out of reach, the lamp’s reports count again',
  async (kind, page) => {
    const { link, light } = controls(kind)
    const lamp = twin(kind)
    await soon(Promise.resolve(light?.set({ lit: true })))
    await preview(kind, page)
    // The power cut ends the preview, not a command. The app must notice this, or it would go on
    // treating the lamp's reports as part of the preview.
    lamp.pullPlug()
    await leave()
    lamp.plugIn()
    await pass(20_000)
    await soon(link.connect(), 10_000)
    // Another brightness than before, so an old value in the app's state can't pass for the new
    // one.
    lamp.shine('light', { brightness: 40 })
    lamp.changed()
    await pass(1000)
    expect(light?.state).toMatchObject({ lit: true, brightness: 40 })
  },
)

test.each(withAlarm)(
  '%s, %s: a preview that didn’t reach the lamp never switches off its light',
  async (kind, page) => {
    const { link, light } = controls(kind)
    const lamp = twin(kind)
    const alarm = { ...controls(kind).alarms?.newAlarm() }
    const paths: Partial<Record<Kind, string>> = pages[page]
    // The page is left either before the lamp has power again or after it. Neither order may end a
    // preview that never began, as that would darken the light switched on in the meantime.
    for (const leavesFirst of [true, false]) {
      lamp.pullPlug()
      await open(kind, paths[kind] ?? '', { alarm, before: alarm })
      await tap('Preview', 20_000)
      if (leavesFirst) await leave()
      lamp.plugIn()
      lamp.shine('light', { brightness: 40 })
      await pass(20_000)
      await soon(link.connect(), 15_000)
      if (!leavesFirst) await leave()
      expect([lamp.state.shines, light?.state]).toMatchObject(['light', { lit: true, brightness: 40 }])
    }
  },
)

test.each(withAlarm)('%s, %s: a light that is switched off right after a preview stays off', async (kind, page) => {
  const lamp = twin(kind)
  await soon(Promise.resolve(controls(kind).light?.set({ lit: true })), 10_000)
  await preview(kind, page)
  // Each step back to the former light now takes a second, so it is still under way when the power
  // button is tapped.
  world.faults.set(lamp.state.deviceName, { late: 1000 })
  await leave(0)
  await open(kind, `${home[kind]}tab-light`, {}, 500)
  document.querySelector<HTMLElement>('.power-button')?.click()
  await pass(20_000)
  // Checks the lamp as well as the app's state, which could disagree if a late answer were applied
  // after the tap.
  expect([lamp.state.shines, controls(kind).light?.state.lit]).toEqual(['off', false])
})

/**
 * Each alarm page is combined with both uses, which gives eight cases.
 */
const uses = withAlarm.flatMap(([kind, page]) =>
  (['light', 'sleepAid'] as const).map((use) => [kind, page, use] as const),
)
test.each(uses)('%s, %s: the %s also goes on right after a preview', async (kind, page, use) => {
  await preview(kind, page)
  await leave(0)
  // Nothing is tapped here: opening the tab is enough to start its use. It does so while the
  // preview is still being ended, and that end must not switch it off again.
  await open(kind, `${home[kind]}tab-${use}`)
  expect(twin(kind).state.shines).toBe(use)
})

/** This lamp reports the same during a preview as during the alarm. */
const tellingPreview = withAlarm.filter(([kind]) => kind !== 'VEY2_B')
test.each(tellingPreview)('%s, %s: the alarm that was tried rings on if its page is still open', async (kind, page) => {
  const lamp = twin(kind)
  await preview(kind, page)
  // Taken from the running preview, so the alarm has the same light, volume and sound. Only the
  // lamp's report of what it is doing can tell the two apart.
  const { brightness, volume, track: sound } = lamp.state
  lamp.setAlarms([{ id: 1, on: true, hour: 7, minute: 0, days: 127, since: lamp.now(), brightness, volume, sound }])
  await passHours(10.1)
  const ringing = does(lamp)
  expect(ringing).toMatchObject({ shines: 'alarm', plays: true })
  await leave()
  expect(does(lamp)).toEqual(ringing)
})

test.each(withAlarm)('%s, %s: a lamp that is dark after a preview doesn’t light up hours later', async (kind, page) => {
  const lamp = twin(kind)
  await soon(Promise.resolve(controls(kind).light?.set({ lit: true })), 10_000)
  await preview(kind, page)
  // No time to return to the former light before the phone is locked.
  await leave(0)
  world.phone.lock(true)
  await passHours(2)
  expect(lamp.state.shines).toBe('off')
  world.phone.foreground()
  await pass(20_000)
  // The return is still owed, but too late: unlocking the phone must not light up the room.
  expect(lamp.state.shines).toBe('off')
})

/**
 * Each kind is tested twice, with and without losing the messages that come while the phone is
 * locked.
 */
const locks = withAlarm.flatMap(([kind]) => [true, false].map((loses) => [kind, loses] as const))
test.each(locks)(
  '%s: the key ends a preview whose phone was locked at once (messages lost: %s)',
  async (kind, loses) => {
    const lamp = twin(kind)
    await openPage(kind, 'alarm')
    find('Preview').click()
    // Asks the simulated lamp, not the page, so the phone is locked as soon as the preview has
    // begun.
    while (!lamp.state.previews) await pass(5)
    world.phone.lock(loses)
    await passHours(3)
    world.phone.foreground()
    await pass(15_000)
    expect(does(lamp)).toMatchObject({ plays: true })
    await tap('Stop Preview', 15_000)
    // Once it has ended, the button must read “Preview” again, not “Stop Preview”.
    expect([does(lamp), find('Preview')]).toEqual([{ shines: 'off', plays: false }, expect.anything()])
  },
)

/** Whether each preview command since then has begun one, or ended it. */
const previewsSince = (kind: Kind, length: number) =>
  twin(kind)
    .sent.slice(length)
    .filter(({ operation }) => /[pP]review|clockOperation/.test(operation))
    .map(({ record }) => record as { operationCode?: number; operation?: number })
    .map(({ operationCode, operation = operationCode ?? 0 }) => [1, 3].includes(operation))

// In the last column `true` begins a preview and `false` ends one. After a change three of the
// kinds end the old preview before they begin the new one, while `TD640B` is just sent the new
// one. If the page is left meanwhile, ending follows ending, and nothing may begin.
test.each([
  ['QL461A', 'goes on', [false, true]],
  ['VEY2_B', 'goes on', [false, true]],
  ['VEY_RVB', 'goes on', [false, true]],
  ['TD640B', 'goes on', [true]],
  ['QL461A', 'is left', [false, false]],
  ['VEY_RVB', 'is left', [false, false]],
] as const)('%s: a switch is changed during a preview, and the page %s: %j', async (kind, page, commands) => {
  const lamp = twin(kind)
  await soon(Promise.resolve(controls(kind).light?.set({ lit: true })), 10_000)
  const before = does(lamp)
  await preview(kind, 'alarm')
  // Taken after the preview has begun, so that its own command isn't counted.
  const { length } = lamp.sent
  world.faults.set(lamp.state.deviceName, { late: 500 })
  document.querySelector<HTMLElement>('[role=switch]')?.click()
  // With answers 500 ms late, 200 ms means leaving while the first command is still open.
  await pass(page === 'is left' ? 200 : 5000)
  if (page === 'is left') await leave()
  expect(previewsSince(kind, length)).toEqual(commands)
  // `previews` tells a dark preview from a lamp that is simply off.
  if (page === 'goes on') expect([lamp.state.shines, lamp.state.previews]).toEqual(['off', true])
  await leave()
  expect(does(lamp)).toEqual(before)
})

/**
 * Without the kind that gets a new preview without ending the old one, as this is about the gap
 * between the two.
 */
const endingFirst = withAlarm.filter(([kind]) => kind !== 'TD640B')
test.each(endingFirst)('%s, %s: a long preview doesn’t begin again after its page', async (kind) => {
  const lamp = twin(kind)
  await soon(Promise.resolve(controls(kind).light?.set({ lit: true })), 10_000)
  const before = does(lamp)
  await preview(kind, 'alarm')
  // The preview has been running for a minute when the switch is changed, unlike in the test
  // before.
  await pass(60_000)
  const { length } = lamp.sent
  world.faults.set(lamp.state.deviceName, { late: 500 })
  document.querySelector<HTMLElement>('[role=switch]')?.click()
  await pass(200)
  await leave()
  // The change was made before leaving, but its new preview would start only afterwards, with no
  // page left to end it.
  expect(previewsSince(kind, length)).not.toContain(true)
  expect(does(lamp)).toEqual(before)
})

test.each(endingFirst)('%s, %s: after a new connection it also ends before the next one begins', async (kind) => {
  const lamp = twin(kind)
  await preview(kind, 'alarm')
  loseConnection(lamp)
  await pass(2000)
  await soon(controls(kind).link.connect(), 15_000)
  // Counted from the new connection on. The app must still know of the preview that was begun over
  // the old one, and end it first.
  const { length } = lamp.sent
  document.querySelector<HTMLElement>('[role=switch]')?.click()
  await pass(5000)
  expect(previewsSince(kind, length)).toEqual([false, true])
})

/** The button of a lamp on Wi-Fi changes at once. */
test.each<Kind>(['VEY2_B', 'VEY_RVB'])('%s: a second tap on “Preview” also ends the first one', async (kind) => {
  await openPage(kind, 'alarm')
  const { length } = twin(kind).sent
  // Kept for both taps: after the first one its text may have changed, and it couldn't be found by
  // “Preview” any more.
  const button = find('Preview')
  for (let times = 0; times < 2; times++) {
    button.click()
    await pass(200)
  }
  await pass(5000)
  // Only the first two commands matter. If the second tap were ignored, the end would be missing.
  expect(previewsSince(kind, length).slice(0, 2)).toEqual([true, false])
})

test('a lamp that has refused a preview offers it again', async () => {
  world.faults.set('ql438bBleApi.clockOperation', { refuse: -1 })
  await soon(Promise.resolve(controls('VEY2_B').light?.set({ lit: true })))
  await openPage('VEY2_B', 'alarm')
  await tap('Preview', 15_000)
  // A page that took the tap for success would show “Stop Preview” here, with nothing to stop.
  expect(find('Preview')).toBeDefined()
})

test.each(withAlarm)('%s, %s: its preview goes on while the user looks at the sounds', async (kind) => {
  const lamp = twin(kind)
  await soon(Promise.resolve(controls(kind).light?.set({ lit: true })), 10_000)
  const before = does(lamp)
  await preview(kind, 'alarm')
  const during = does(lamp)
  const alarm = { ...controls(kind).alarms?.newAlarm() }
  await open(kind, pages.sound[kind as keyof typeof pages.sound], { alarm })
  // Opening the list of sounds doesn't end the preview, although the alarm's page is no longer
  // shown.
  expect(does(lamp)).toEqual(during)
  history.back()
  await pass(5000)
  // The returning page must also know that the preview is its own, so that it can still stop it.
  expect([does(lamp), says().includes('Stop Preview')]).toEqual([during, true])
  await leave()
  expect(does(lamp)).toEqual(before)
})

test.each(withAlarm)('%s, %s: who tries a sound, and goes back at once, gets their light', async (kind) => {
  const lamp = twin(kind)
  await soon(Promise.resolve(controls(kind).light?.set({ lit: true })), 10_000)
  const before = does(lamp)
  await preview(kind, 'alarm')
  await openPage(kind, 'sound')
  start(kind, 'sound')
  // The alarm's preview is just ending.
  await pass(400)
  // The user goes back between the end of one preview and the beginning of the other. Neither may
  // be left over, and what comes back is the light from before both.
  history.back()
  await pass(8000)
  expect(does(lamp)).toEqual(before)
})

test.each([
  ['nothing', 'music'],
  ['its key', 'nothing'],
  ['an alarm', 'alarm'],
])('a pillow tries a sound, and %s ends that: then there is %s', async (end, after) => {
  // Only the first case returns to the music that was on before. After the key there must be
  // silence, and an alarm has to go on.
  const { sleepAid, alarms } = controls('W672M')
  const pillow = world.devices.find<MusicPillow>(deviceOf('W672M').deviceName)
  await soon(sleepAid?.set({ music: true }) as Promise<unknown>, 10_000)
  if (end === 'an alarm')
    await soon(alarms?.save({ ...(alarms.newAlarm() as Alarm), hour: 21, minute: 1 }) as Promise<unknown>)
  await open('W672M', '/w672m_chooseMusic', { alarm: alarms?.newAlarm() })
  document.querySelector<HTMLElement>('.choice-list button')?.click()
  await pass(5000)
  expect(pillow.state.sound).toBe('preview')
  if (end === 'its key') pillow.holdMusicKey()
  // Long enough for the alarm at 21:01 to begin while the page is still open.
  await pass(60_000)
  await leave()
  expect(pillow.state.sound).toBe(after)
})

/** Each device that tries an alarm’s sound, and the page for that. */
const soundPages = {
  ...pages.sound,
  TD650W: '/td650wChoosemusic',
  VEY_RVB_7: '/rv22607Choosemusic',
  W672M: '/w672m_chooseMusic',
}
type Lamp = ReturnType<typeof twin>

/** What a device tells while it goes on with the preview. */
const messages: Record<string, (lamp: Lamp) => unknown> = {
  'the same again': () => {},
  'another time format': ({ state }) => Object.assign(state.config ?? state, { timeMode: 7 }),
  'an unknown field': (lamp) =>
    vi.spyOn(lamp, 'mode', 'get').mockReturnValue(Object.assign(lamp.mode, { fanStatus: 1 })),
}

/**
 * Seven kinds with three messages each, so 21 cases.
 */
const told = Object.keys(soundPages).flatMap((kind) =>
  Object.keys(messages).map((message) => [kind as keyof typeof soundPages, message] as const),
)
test.each(told)('%s: a tried sound ends with its page, also if the device has told %s', async (kind, message) => {
  const { light, alarms } = controls(kind)
  const device = twin(kind)
  // Lamps have `plays`. The pillow has `sound` instead, so for it the first part is `undefined`
  // and the second one decides.
  const isHeard = () => device.state.plays || (device.state as unknown as MusicPillow['state']).sound === 'preview'
  await soon(Promise.resolve(light?.set({ lit: true })), 10_000)
  await open(kind, soundPages[kind], { alarm: alarms?.newAlarm() })
  document.querySelector<HTMLElement>('.choice-list button')?.click()
  await pass(6000)
  expect(isHeard()).toBe(true)
  // Reports something that doesn't concern the sound. The app must not take such a message for the
  // end of the preview, or it would leave the sound playing.
  messages[message](device)
  device.changed()
  await pass(3000)
  await leave()
  // Without a light control this expects `undefined`, which is also what a device without `shines`
  // gives.
  expect([isHeard(), device.state.shines]).toEqual([false, light && 'light'])
})

test.each(cases)(
  '%s, %s: a preview in the dark also ends if somebody has switched on the light',
  async (kind, page) => {
    const lamp = twin(kind)
    await preview(kind, page)
    // The lamp was dark before the preview, and now somebody wants light. The test only demands
    // that the sound ends.
    lamp.state.shines = 'light'
    lamp.changed()
    await pass(3000)
    await leave()
    expect(lamp.state.plays).toBe(false)
  },
)

/**
 * Each case is tried with both faults, so there are twenty.
 */
const failures = cases.flatMap(([kind, page]) =>
  [{ silent: true }, { lost: true }].map((fault) => [kind, page, fault] as const),
)
test.each(failures)('%s, %s: it also ends if the first command for that fails: %j', async (kind, page, fault) => {
  const lamp = twin(kind)
  await soon(controls(kind).sleepAid?.begin() as Promise<unknown>, 10_000)
  const before = does(lamp)
  await preview(kind, page)
  // Only one command is affected, so a second attempt within the 30 seconds can succeed.
  world.faults.set(lamp.state.deviceName, fault as Fault, 1)
  await leave(30_000)
  expect(does(lamp)).toEqual(before)
})

test.each<Kind>(['QL461A', 'TD640B'])('%s: what another phone switches on ends a silent preview', async (kind) => {
  const lamp = twin(kind)
  await openPage(kind, 'alarm')
  await tap('Music Wake Up')
  await tap('Preview', 6000)
  // Makes sure that the preview is running without sound, so its end can't be recognised by the
  // music stopping.
  expect(lamp.state).toMatchObject({ previews: true, plays: false })
  // Changes the lamp from elsewhere. Leaving the page must keep this light instead of going back
  // to what was there before the preview.
  lamp.turnRed()
  await pass(3000)
  await leave()
  expect(lamp.state).toMatchObject({ shines: 'light', brightness: 40 })
})
