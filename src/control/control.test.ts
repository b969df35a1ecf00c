/*
 * Vitest cases drive the control pages of simulated lamps and clocks as a user would, through
 * addresses, taps and slider events, and then compare what the page shows with what the simulated
 * device does. Each case starts with a fresh `world`, whose `faults` delay, refuse or silence
 * messages by name. A fault has to be set before the step that sends its message. Time is faked,
 * so the durations given to `open`, `tap` and `pass` decide which answers have arrived at a given
 * line. `twin(kind)` reads or changes the device behind the app's back, while `controls(kind)`
 * goes through the app's own interface.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import type { WifiLamp } from '../../sim/devices/lamps/wifiLamp'
import type { Fault } from '../../sim/faults'
import type { Kind } from '../../sim/models'
import { documents } from '../../sim/server/documents'
import type { World } from '../../sim/world'
import { router } from '../../tests/app'
import { controls, find, home, isOn, lamps, open, openBedroom, path, says, tap, twin } from '../../tests/bedroom'
import { deviceOf } from '../../tests/nearby'
import { pass, soon } from '../../tests/world'
import type { Alarm } from '../devices/capabilities/alarms'
import type { AromaTimer } from '../devices/capabilities/aroma'
import { loadFamilies } from '../devices/capabilities/controlsOf'
import { getDeviceConfig } from '../devices/kinds/registry'
import { local } from '../platform/storage/local'
import { MS_PER_MINUTE } from '../platform/time/units'
import { followNetwork, followPhone } from '../store/followPhone'
import { useRoot } from '../store/root'
import { go } from '../ui/navigation'

/**
 * Replaced before each test. The helpers below read the variable when they are called, so they
 * reach the current world and not the one of an earlier test.
 */
let world: World

beforeEach(async () => {
  world = await openBedroom()
})

test.each(lamps)('ten visits to the page of a %s leave no timers, listeners or requests', async (kind) => {
  // Puts whatever the kit counts into one object with the number of pending fake timers and of
  // open phone requests, so one comparison covers them all and a failure names the entry that
  // grew.
  const held = () => ({ ...world.kit.held(), timers: vi.getTimerCount(), asked: world.phone.open.size })
  const places = ['tab-light', 'tab-sleepAid', 'tab-alarm']
  // The number of the visit picks the tab and both pauses, so the page is left at different stages
  // of connecting. Visit 4, for example, opens the sleep aid, waits 400 ms, taps, waits 200 ms and
  // leaves.
  async function visit(count: number) {
    await open(kind, `${home[kind]}${places[count % 3]}`, {}, 100 * count)
    await tap('Sleep-Aid', 50 * (count % 7))
    await router.replace('/start')
  }
  // Three visits open each of the three tabs once before anything is counted. What is set up once
  // on first use is then part of the baseline and doesn't look like a leak.
  for (let count = 0; count < 3; count++) await visit(count)
  // By then every sleep aid has ended.
  await pass(60 * MS_PER_MINUTE)
  const before = held()
  for (let count = 0; count < 10; count++) await visit(count)
  await pass(60 * MS_PER_MINUTE)
  expect(held()).toEqual(before)
})

describe('when the user leaves the light tab before the lamp is connected', () => {
  // The last column is what the lamp should do in the end. Leaving for the sleep aid gives the
  // lamp something new to do, so there the result is 'sleepAid' and not 'off'.
  test.each([
    ['by closing the page', () => router.replace('/start'), 'off'],
    ['for the alarms', () => tap('Alarm'), 'off'],
    ['for the sleep aid', () => tap('Sleep-Aid'), 'sleepAid'],
  ] as const)('%s, the light isn’t switched on', async (_, leave, shines) => {
    const { lamp, path } = { lamp: twin('TD640B'), path: '/td640bIndex/tab-light' }
    // The first connection takes 3000 ms, but the page gets 1000 ms, so `leave` runs about two
    // seconds before the lamp is connected. A switch-on that was waiting for the connection must
    // be dropped by then.
    world.faults.set('td640bBleApi.connectDevice', { late: 3000 }, 1)
    await open('TD640B', path, {}, 1000)
    await leave()
    await pass(15_000)
    expect(controls('TD640B').link.state).toBe('connected')
    expect(lamp.state.shines).toBe(shines)
    // The log of sent operations is checked as well as the state, because a light that was
    // switched on briefly and then off again would end in the same state.
    expect(lamp.sent.map(({ operation }) => operation)).not.toContain('ligthSwitchOpertaion')
  })
})

test.each(lamps)('after quick changes between tabs a %s does what the last tab is for', async (kind) => {
  await open(kind, `${home[kind]}tab-light`)
  // With the shortest pause the five taps follow each other within about 5 ms, with the longest
  // within 300 ms. Commands of earlier tabs can therefore still be under way when the last tab is
  // tapped.
  for (const pause of [1, 15, 35, 60]) {
    for (const tab of ['Sleep-Aid', 'Lighting', 'Sleep-Aid', 'Lighting', 'Sleep-Aid']) await tap(tab, pause)
    await pass(15_000)
    // The pause is part of both arrays so that a failed comparison shows at which speed it
    // happened. The long wait before it lets superseded commands finish, as one of those could
    // still overwrite the last.
    expect([pause, twin(kind).state.shines]).toEqual([pause, 'sleepAid'])
    for (const tab of ['Lighting', 'Sleep-Aid', 'Lighting']) await tap(tab, pause)
    await pass(15_000)
    expect([pause, twin(kind).state.shines]).toEqual([pause, 'light'])
  }
})

test.each(lamps)('each tap on the light of a %s counts, even if the lamp answers late', async (kind) => {
  await open(kind, `${home[kind]}tab-light`)
  world.faults.set(deviceOf(kind).deviceName, { late: 2000 })
  const light = () => find('Lighting').getAttribute('aria-pressed')
  // The light is on at first. Two taps switch it off and on again, which gives true; three more go
  // off, on, off, which gives false. At 200 ms a tap, each series is over before the first answer,
  // which takes 2000 ms.
  for (const [taps, lit] of [
    [2, true],
    [3, false],
  ] as const) {
    for (let count = 0; count < taps; count++) await tap('Lighting', 200)
    // At this point the lamp hasn't answered yet, so the button has to show what the user wants
    // and not what the lamp last reported. After the wait, button and lamp must agree.
    expect(light()).toBe(String(lit))
    await pass(15_000)
    expect([light(), twin(kind).state.shines]).toEqual([String(lit), lit ? 'light' : 'off'])
  }
})

test.each(lamps)('music on a %s can be paused and resumed while the server is silent', async (kind) => {
  // Names that begin with a slash are paths of the server. The others still get answers, so the
  // music has to be controllable with what the app and the lamp know by themselves.
  for (const name of world.faults.names) if (name.startsWith('/')) world.faults.set(name, { silent: true })
  await open(kind, `${home[kind]}tab-light`)
  await tap('Sleep-Aid', 5000)
  // Opening the sleep aid has already started the music. The first tap therefore pauses it and the
  // second one resumes it.
  for (const plays of [false, true]) {
    await tap('Music', 5000)
    expect([twin(kind).state.plays, find('Music').getAttribute('aria-pressed')]).toEqual([plays, String(plays)])
  }
})

test.each(lamps)('the sleep aid of a %s asks the server for its music only once', async (kind) => {
  const answer = vi.spyOn(world.faults, 'answer')
  for (const path of ['/pro/config/music', '/kelvanor-discovery/musicAlbum/albumsPtoB']) {
    // A late answer leaves six seconds in which a second part of the page could ask again, because
    // there is no result yet that it could reuse.
    world.faults.set(path, { late: 6000 })
  }
  await open(kind, `${home[kind]}tab-sleepAid`)
  // The slash keeps the lamp's own music messages out of the count. Both paths are counted
  // together, so one request to each of them would fail as well.
  expect(answer.mock.calls.filter(([name]) => /music/i.test(name) && name.startsWith('/'))).toHaveLength(1)
})

test('a colour that the user has only looked at isn’t used the next evening', async () => {
  await open('QL461A', `${home.QL461A}tab-light`)
  // The value is taken out now because `state` belongs to the running lamp, and the visit to the
  // colours may change it.
  const { preset } = twin('QL461A').state
  await tap('Light Color')
  await tap('Lighting')
  await router.replace('/start')
  await open('QL461A', `${home.QL461A}tab-light`)
  expect(twin('QL461A').state).toMatchObject({ shines: 'light', preset })
})

const settings: [kind: Kind, page: string][] = [
  ['QL461A', '/ql4n1clockoff'],
  ['VEY2_B', '/ql438BGestureSetDetail'],
  ['VEY_RVB', '/v22605CenterBT'],
  ['TD650W', '/td650wclockoff'],
  ['TD640B', '/td640bclockoff'],
  ['VEY_RVB_7', '/v22607CenterBT'],
]
test.each(settings)('%s: after a return from %s its light stays off until a tab is opened', async (kind, page) => {
  await open(kind, `${home[kind]}tab-light`)
  // The light is switched off through the controls and not with a tap on the page, and only then
  // is the settings page opened. Going back shows the light tab again, which normally lights the
  // lamp, but this time mustn't.
  await soon(controls(kind).light?.set({ lit: false }) as Promise<unknown>)
  await open(kind, page)
  history.back()
  await pass(8000)
  expect(twin(kind).state.shines).toBe('off')
  await tap('Sleep-Aid', 8000)
  await tap('Lighting', 8000)
  // After the return the tabs must work as usual: the sleep aid starts, and the light tab then
  // replaces it and stops its music.
  expect(twin(kind).state).toMatchObject({ shines: 'light', plays: false })
})

test.each([
  ['QL461A', '/ql4n1clockoff'],
  ['QL461A', '/ql461NightLight'],
  ['VEY2_B', '/ql438BNightLight'],
  ['TD650W', '/td650wclockoff'],
  ['TD640B', '/td640bclockoff'],
] as [Kind, string][])('%s, %s: the page of a saved setting closes without a connection', async (kind, page) => {
  await open(kind, `${home[kind]}tab-light`)
  const { darkHours, nightLight } = controls(kind)
  // The address decides which setting is meant: '/ql461NightLight' contains “Night” and leads to
  // `nightLight`, '/td650wclockoff' doesn't and leads to `darkHours`.
  const setting = (page.includes('Night') ? nightLight : darkHours) as NonNullable<typeof nightLight>
  // Loading a setting and saving it unchanged makes sure that a saved one exists before the page
  // opens. The page then has nothing new to send.
  await soon(setting.load().then((now) => setting.save(now as NonNullable<typeof now>)))
  await open(kind, page)
  // The plug is pulled after the page has opened, so the page knows the setting but can't reach
  // the lamp any more. “Yes” must close it all the same, as nothing was changed.
  twin(kind).pullPlug()
  await pass(1000)
  await tap('Yes')
  expect(path()).not.toBe(page)
})

test.each([
  ['sleepAid', 'Sleep-Aid'],
  ['relax', 'Relax'],
  ['alarm', 'Wake Up'],
] as const)('opening the page of a lamp on Wi-Fi doesn’t end its %s', async (shines, tab) => {
  const { state } = twin('QL461A')
  // `state` is the lamp's live object. Writing to it changes the lamp without a message from the
  // app, and the expectation below reads the same object again.
  Object.assign(state, { shines, brightness: 30, plays: true })
  // The address lacks the tab name that other tests append. The page must find its tab by what the
  // lamp is doing, and mustn't send the commands that a tap on that tab would.
  await open('QL461A', home.QL461A?.split('?')[0] ?? '')
  expect(state).toMatchObject({ shines, brightness: 30, plays: true })
  expect(document.querySelector('nav [aria-current]')?.textContent).toBe(tab)
})

test.each(lamps)('from the home page a %s opens without ending its sleep aid', async (kind) => {
  // The lamp is started directly, as if by its own key or by another phone. The app has sent
  // nothing and learns of the sleep aid when it asks the lamp.
  twin(kind).shine('sleepAid')
  twin(kind).restartAidTimer()
  await open(kind, getDeviceConfig(deviceOf(kind).deviceType).controlScreen ?? '')
  expect([twin(kind).state.shines, find('Sleep-Aid').getAttribute('aria-current')]).toEqual(['sleepAid', 'page'])
})

test.each(['TD650W', 'TD640B'] as Kind[])('a new phone doesn’t interrupt the sleep aid of a %s', async (kind) => {
  twin(kind).shine('sleepAid')
  twin(kind).restartAidTimer()
  await open(kind, `${home[kind]}id`)
  expect([twin(kind).state.shines, find('Sleep-Aid').getAttribute('aria-current')]).toEqual(['sleepAid', 'page'])
  // On the first opening no tab has been used before, so the lamp's activity decides. The second
  // half uses the same address after a tap on “Alarm” and expects the tab that was used last.
  await tap('Alarm')
  await router.push('/start')
  await open(kind, `${home[kind]}id`)
  expect(find('Alarm').getAttribute('aria-current')).toBe('page')
})

test.each(['TD650W', 'TD640B'] as Kind[])('a %s last opened for its light keeps its sleep aid on', async (kind) => {
  await open(kind, `${home[kind]}tab-light`)
  await router.push('/start')
  twin(kind).shine('sleepAid')
  twin(kind).restartAidTimer()
  // Makes the lamp announce its new state while its page is closed. On the next opening the
  // running sleep aid has to outweigh the light tab that was used last.
  twin(kind).changed()
  await pass(1000)
  await open(kind, `${home[kind]}id`)
  expect([twin(kind).state.shines, find('Sleep-Aid').getAttribute('aria-current')]).toEqual(['sleepAid', 'page'])
  await router.push('/start')
  // After an hour the sleep aid has ended by itself, so nothing outweighs the last tab any longer
  // and the lamp gives its normal light again.
  await pass(60 * MS_PER_MINUTE)
  await open(kind, `${home[kind]}id`)
  expect(twin(kind).state).toMatchObject({ shines: 'light', plays: false })
})

test.each(lamps)('a %s that is switched off again before it is connected stays off', async (kind) => {
  // Answers take 1000 ms, the page gets 500 ms and the clicks are 500 ms apart. The second click
  // thus reverses the first before the lamp can have carried it out.
  world.faults.set(twin(kind).state.deviceName, { late: 1000 })
  await open(kind, `${home[kind]}tab-light`, {}, 500)
  for (let times = 0; times < 2; times++) {
    document.querySelector<HTMLElement>('.power-button')?.click()
    await pass(500)
  }
  await pass(60_000)
  // The link is compared too, since a lamp that was never reached would also be off and would
  // prove nothing.
  expect([controls(kind).link.state, twin(kind).state.shines]).toEqual(['connected', 'off'])
})

test.each(['TD650W', 'TD640B'] as Kind[])('a %s last opened for its sleep aid lets its alarm ring on', async (kind) => {
  const { alarms } = controls(kind)
  await open(kind, `${home[kind]}id`)
  await tap('Sleep-Aid')
  await router.push('/start')
  // The alarm is saved while the page is closed and the sleep aid is the tab used last. It starts
  // to ring within the 61 minutes that follow, and reopening the page must show it instead of
  // restarting the sleep aid.
  await soon(alarms?.save({ ...alarms.newAlarm(), hour: 22, minute: 0 }) as Promise<unknown>)
  await pass(61 * MS_PER_MINUTE)
  await open(kind, `${home[kind]}id`)
  expect(find('Alarm').getAttribute('aria-current')).toBe('page')
  expect(twin(kind).state).toMatchObject({ shines: 'alarm', plays: true })
})

/** Opens the page during a sleep aid that the phone doesn't know of yet. */
async function openEarly(kind: Kind, fault: Fault = { late: 1000 }, times = 1) {
  const lamp = twin(kind)
  lamp.shine('sleepAid')
  lamp.restartAidTimer()
  // By default the answers about the work mode take 1000 ms, while the page gets 500 ms, so the
  // caller acts in the gap between them. `times` limits how many questions of each name are
  // affected; later ones are answered normally.
  for (const question of ['queryWorkMode', 'getWorkMode'])
    world.faults.set(`${lamp.state.deviceName}.${question}`, fault, times)
  await open(kind, getDeviceConfig(deviceOf(kind).deviceType).controlScreen ?? '', {}, 500)
}

test.each(lamps)('a tap on the light of a %s counts before the page knows of its sleep aid', async (kind) => {
  await openEarly(kind)
  // The wait goes far beyond the delayed answer. That answer still reports the sleep aid, and
  // mustn't undo the tap or move the page back to the other tab.
  await tap('Lighting', 15_000)
  expect(twin(kind).state).toMatchObject({ shines: 'light', plays: false })
  expect(document.querySelector('nav [aria-current]')?.textContent).toBe('Lighting')
})

test.each(lamps)('a tap that changes nothing at that time doesn’t end the sleep aid of a %s', async (kind) => {
  await openEarly(kind)
  // The click hits the container of the tab and none of its controls. It counts as a touch of the
  // page, but expresses no wish that could justify ending the sleep aid.
  document.querySelector<HTMLElement>('.light-tab')?.click()
  await pass(15_000)
  expect(twin(kind).state.shines).toBe('sleepAid')
})

/** As a keyboard or a screen reader does. */
function dim() {
  const slider = document.querySelector('input[type=range]') as HTMLInputElement
  slider.value = '37'
  // Assigning `value` in a script fires no event, so both are sent by hand, in the order in which
  // a browser sends them.
  for (const event of ['input', 'change']) slider.dispatchEvent(new Event(event, { bubbles: true }))
}

test.each(['TD650W', 'TD640B', 'VEY_RVB_7'] as Kind[])(
  'a %s that is dimmed at that time goes on shining',
  async (kind) => {
    await openEarly(kind)
    dim()
    await pass(15_000)
    // Dimming is a wish for light, unlike the click without effect above. The sleep aid has to
    // give way, and the lamp must take over the 37 that was set before its mode was known.
    expect(twin(kind).state).toMatchObject({ shines: 'light', brightness: 37 })
  },
)

test.each(lamps)('a %s also does if a finger moves the slider', async (kind) => {
  // Events made in a script have no active pointer that could be captured. Without the stub the
  // slider's handler could fail before it handles the first event.
  Element.prototype.setPointerCapture = () => {}
  await openEarly(kind)
  const thumb = [...document.querySelectorAll('.light-tab .thumb')].pop()
  // The keys keep the order in which they are written, so the finger goes down at 60, moves to 40
  // and is lifted there. The tab's last thumb receives the three events.
  const finger = { pointerdown: 60, pointermove: 40, pointerup: 40 }
  for (const [type, clientX] of Object.entries(finger))
    thumb?.dispatchEvent(new PointerEvent(type, { clientX, isPrimary: true, bubbles: true }))
  await pass(15_000)
  expect(twin(kind).state).toMatchObject({ shines: 'light', brightness: 1 })
})

test.each([
  ['QL461A', 'Time Configuration'],
  ['VEY2_B', 'Gesture settings'],
  ['TD640B', 'Clock Off'],
] as [Kind, string][])('a %s already opens its settings at that time: %s', async (kind, name) => {
  await openEarly(kind)
  const before = path()
  await tap(name)
  expect(path()).not.toBe(before)
  // Going back must lead to the same address as before, and the late answer, which has arrived by
  // then, must leave the sleep aid running.
  history.back()
  await pass(15_000)
  expect([path(), twin(kind).state.shines]).toEqual([before, 'sleepAid'])
})

test.each(lamps)('the page of a %s leads to another one also if that loads slowly meanwhile', async (kind) => {
  await openEarly(kind)
  // The guard holds up each navigation for three seconds, until `stopWaiting` removes it. The
  // answer about the work mode comes about half a second into that time, and the page mustn't
  // react by navigating itself, which would cancel the way to '/start'.
  const stopWaiting = router.beforeResolve(() => new Promise((resolve) => setTimeout(resolve, 3000)))
  go('/start')
  await pass(15_000)
  stopWaiting()
  expect([path(), twin(kind).state.shines]).toEqual(['/start', 'sleepAid'])
})

test.each(lamps)('a %s that is dimmed later, after a tap that changed nothing, isn’t dark', async (kind) => {
  await openEarly(kind)
  document.querySelector<HTMLElement>('.light-tab')?.click()
  await pass(15_000)
  dim()
  await pass(5000)
  // Whether the lamp ends in its light or stays in the sleep aid is left open here. The one wrong
  // result is darkness, for instance if the earlier click were taken for a decision against the
  // light.
  expect(twin(kind).state.shines).not.toBe('off')
})

test.each(lamps)('a %s that only tells later what it does keeps its sleep aid on', async (kind) => {
  // The first two questions of each name get no answer at all. As long as the mode is unknown, the
  // page mustn't assume that the lamp is idle and light it; the 30 seconds leave room for a later
  // question.
  await openEarly(kind, { silent: true }, 2)
  await pass(30_000)
  expect(twin(kind).state.shines).toBe('sleepAid')
})

test.each(lamps)('a return from a settings page leads to the same tab of a %s', async (kind) => {
  const page = getDeviceConfig(deviceOf(kind).deviceType).controlScreen ?? ''
  await open(kind, page)
  await router.push('/start')
  twin(kind).shine('sleepAid')
  twin(kind).restartAidTimer()
  twin(kind).changed()
  await pass(1000)
  await open(kind, page)
  // The key on the lamp ends the sleep aid while its tab is open. After the return from the help
  // page that tab must be shown again, but the lamp has to stay off as its user left it.
  twin(kind).pressKey()
  await open(kind, '/helpCenter')
  history.back()
  await pass(8000)
  expect([find('Sleep-Aid').getAttribute('aria-current'), twin(kind).state.shines]).toEqual(['page', 'off'])
})

test.each([
  ['TD650W', '/pro/td650/clock/config/get'],
  ['TD640B', 'td640bBleApi.getClockConfig'],
] as const)('while the alarms of a %s are loading, one can already be switched', async (kind, reading) => {
  await open(kind, `${home[kind]}tab-alarm`)
  await tap('Lighting')
  // The first visit to the tab has loaded the alarms normally. Set only now, the delay hits the
  // second loading, so the list on the screen is the earlier one while a new one is on its way.
  world.faults.set(reading, { late: 3000 }, 1)
  await tap('Alarm', 500)
  expect(isOn('07:00 a.m.')).toBe(false)
  // The tap comes 500 ms into a loading of 3000 ms. The result that arrives afterwards may still
  // show the alarm as off and mustn't turn the switch back.
  await tap('07:00 a.m.', 5000)
  expect([isOn('07:00 a.m.'), twin(kind).state.alarms.some(({ on }) => on)]).toEqual([true, true])
})

/**
 * `fault` names the message that is refused and `says` the text that the user then reads. The
 * night light of the VEY2_B has two rows because its switch depends on the server and on the lamp,
 * and each refusal leads to another text.
 */
const refusals: [kind: Kind, screen: string, name: string, fault: string, status: number, says: string][] = [
  ['QL461A', '/ql4n1timesetting', '24-Hour Time', 'QL46A00000041.setSystemSwitch', 1, 'Failed'],
  ['QL461A', '/ql4n1timesetting', 'Auto-sync Network Time', 'QL46A00000041.setSystemSwitch', 1, 'Failed'],
  ['TD650W', '/td650wIndex/tab-light', '12-Hour Time', 'TD55W00000053.setSystemConfigInfo', 1, 'Failed'],
  ['TD650W', '/td650wIndex/tab-light', 'Auto-sync Network Time', 'TD55W00000053.setSystemConfigInfo', 1, 'Failed'],
  ['TD640B', '/td640bIndex/tab-light', '12-Hour Time', 'td640bBleApi.setSystemConfigInfo', 1, 'Failed'],
  ['QL461A', '/ql461Index/id', 'Night Light', '/pro/scene/nightlight/tcp/update', 1, 'Failed'],
  ['VEY2_B', '/ql438BIndex/', 'Night Light', '/pro/scene/nightlight/update', 1, 'No Network Connection'],
  ['VEY2_B', '/ql438BIndex/', 'Night Light', 'ql438bBleApi.lightConfig', 1, 'Failed'],
]
test.each(refusals)(
  '%s %s: the switch “%s” goes back when %s is refused',
  async (kind, screen, name, fault, refuse, reason) => {
    await open(kind, screen)
    const before = isOn(name)
    // The refusal holds for one message. The first tap must put the switch back and give the
    // reason, and the second one must succeed, which shows that a failed attempt doesn't block the
    // switch.
    world.faults.set(fault, { refuse }, 1)
    await tap(name)
    expect([isOn(name), says()]).toEqual([before, expect.stringContaining(reason)])
    await tap(name, 3000)
    expect(isOn(name)).toBe(!before)
  },
)

test.each([
  ['QL461A', '/ql461Index/id'],
  ['VEY2_B', '/ql438BIndex/'],
] as const)('the night light of a %s can be switched before its settings have loaded', async (kind, screen) => {
  // With a pause of 0 the settings can't have arrived, so the switch reads as off. The tap must
  // not get lost: it takes effect once the settings are there.
  await open(kind, screen, {}, 0)
  expect(isOn('Night Light')).toBe(false)
  await tap('Night Light', 8000)
  expect([isOn('Night Light'), says()]).toEqual([true, expect.stringContaining('Night Light Settings')])
})

test.each([
  ['QL461A', '/ql461Index/id'],
  ['VEY2_B', '/ql438BIndex/'],
] as const)(
  'the switch of the night light of a %s keeps the hours that another phone has set',
  async (kind, screen) => {
    // A function and not a constant, because the server may replace the record when it is saved.
    const stored = () => world.server.lamps.of(deviceOf(kind).deviceId).nightLight
    await open(kind, screen)
    await tap('Night Light', 8000)
    // Changes the hour on the server while the page still holds the values it loaded. The next tap
    // may change the flag alone; sending the whole loaded setting back would overwrite the 21.
    Object.assign(stored() ?? {}, { startHour: 21 })
    await tap('Night Light', 8000)
    expect(stored()).toMatchObject({ startHour: 21, nightLightFlag: 0 })
  },
)

test('when a lamp’s clock can’t be set, the page says so', async () => {
  await open('QL461A', '/ql461Index/id')
  await open('QL461A', '/ql4n1timesetting')
  // Automatic setting is switched off first, so that the tap on “Sync” is what sends the time.
  if (isOn('Auto-sync Network Time')) await tap('Auto-sync Network Time')
  world.faults.set('QL46A00000041.syncTime', { refuse: 1 }, 1)
  await tap('Sync')
  expect(says()).toContain('Sync failed, please try again later')
})

test('a lamp’s clock is set to the current time, until the user turns a wheel', async () => {
  await open('QL461A', '/ql461Index/id')
  await open('QL461A', '/ql4n1timesetting')
  if (isOn('Auto-sync Network Time')) await tap('Auto-sync Network Time')
  const wheels = () => [...document.querySelectorAll<HTMLInputElement>('.wheels input')]
  /** How far the lamp's clock is ahead, in minutes. */
  const ahead = () =>
    Math.round(world.devices.find<WifiLamp>(deviceOf('QL461A').deviceName).state.clockIsOff / MS_PER_MINUTE)
  // The timers of a locked phone stand still.
  vi.setSystemTime('2024-03-09T07:15:00')
  // `setSystemTime` moves the clock without running any timer, so the wheels may still show an old
  // time. “Sync” must take the current time and not the wheels; they follow when the app returns
  // to the foreground.
  await tap('Sync')
  expect(ahead()).toBe(0)
  world.phone.foreground()
  await pass(100)
  expect(wheels().map(({ value }) => Number(value))).toEqual([7, 15])

  // From the first turn of a wheel the wheels count. They were at 7:15, the hour becomes 8, and
  // the clock then moves on to 7:25. The lamp is set to 8:15, which is 50 minutes ahead.
  const [hour] = wheels()
  hour.value = '8'
  hour.dispatchEvent(new Event('input'))
  vi.setSystemTime('2024-03-09T07:25:00')
  await tap('Sync')
  expect(ahead()).toBe(50)
})

test.each([
  ['VEY_RVB', 'light'],
  ['VEY2_B', 'off'],
] as const)('a tap on “Retry” connects a %s. Its light is then: %s', async (kind, found) => {
  const lamp = twin(kind)
  lamp.carry(false)
  await open(kind, `${home[kind]}tab-light`, {}, 30_000)
  lamp.carry(true)
  for (const on of [false, true]) {
    // Switching Bluetooth off and on in the store makes the app look for the lamp, which is now
    // within reach. This connection comes long after the page was opened, so it mustn't light the
    // lamp.
    useRoot().bleEnable = on
    await pass(15_000)
  }
  expect([controls(kind).link.state, lamp.state.shines]).toEqual(['connected', 'off'])
  // The radio drops an existing connection, so the tap on “Retry” is what connects the lamp again.
  // For the VEY_RVB it also brings back the light, while the VEY2_B stays off.
  lamp.radio.drop()
  await pass(1000)
  await tap('Retry', 5000)
  expect([controls(kind).link.state, lamp.state.shines]).toEqual(['connected', found])
})

test.each([
  ['VEY_RVB', 'connected'],
  ['TD640B', 'offline'],
] as const)('one tap on “Retry” looks for a %s several times if that may help: %s', async (kind, state) => {
  twin(kind).carry(false)
  await open(kind, `${home[kind]}tab-alarm`, {}, 7000)
  expect(controls(kind).link.state).toBe('offline')
  // The lamp is still out of reach for 15 seconds after the tap and only then comes back. The
  // VEY_RVB must be found without another tap; for the TD640B the search has ended by then and
  // isn't repeated.
  await tap('Retry', 15_000)
  twin(kind).carry(true)
  await pass(15_000)
  expect(controls(kind).link.state).toBe(state)
})

test('beside a lamp, Bluetooth can be switched on', async () => {
  world.phone.change({ bluetooth: false })
  // The store's copy is set by hand together with the phone's switch, as this test doesn't start
  // `followPhone`.
  useRoot().bleEnable = false
  await open('TD640B', '/td640bIndex/tab-alarm')
  expect(says()).toContain('Bluetooth Off')
  await tap('turn on', 3000)
  expect(world.phone.switches.bluetooth).toBe(true)
})

test('the page of a clock’s speaker asks for Bluetooth when that goes off, but not in the background', async () => {
  const { phone } = world
  // There is no entry before the first message of that name, which counts as zero.
  const asked = () => world.faults.messages.get('ble/enable')?.times ?? 0
  followPhone()
  await open('TD640B', '/td640bBluetoothFunc')
  phone.background()
  phone.change({ bluetooth: false })
  await pass(1000)
  phone.foreground()
  await pass(1000)
  // Bluetooth went off in the background, so neither that moment nor the return may lead to a
  // question. Only the second switch-off, with the app in front, may ask, and that question turns
  // Bluetooth on again.
  expect(asked()).toBe(0)
  phone.change({ bluetooth: true })
  await pass(1000)
  phone.change({ bluetooth: false })
  await pass(1000)
  expect([asked(), phone.switches.bluetooth]).toEqual([1, true])
})

test('it asks only once if Bluetooth goes off during a command', async () => {
  followPhone()
  await open('TD640B', '/td640bBluetoothFunc')
  world.faults.set(twin('TD640B').state.deviceName, { late: 800 })
  // The phone's own question is open for some seconds.
  world.faults.set('ble/enable', { late: 8000 })
  // The command needs 800 ms and Bluetooth goes off after 200 ms. Both the failing command and the
  // phone's notice can then lead to the question, and the slow answer keeps the first one open
  // long enough for a second to show.
  document.querySelector<HTMLElement>('[role=switch]')?.click()
  await pass(200)
  world.phone.change({ bluetooth: false })
  await pass(15_000)
  expect(world.faults.messages.get('ble/enable')?.times).toBe(1)
})

/**
 * The status with which the server refuses a change although it will pass it on later. The switch
 * test below expects the change to stay in this case, unlike with status 1.
 */
const OFFLINE = 1013
/**
 * Saves through the controls and not through a page, so it works on whichever page is open. Kinds
 * with aroma timers also get one for 8:00, which lets `isListed` look for the same time on both
 * lists.
 */
async function addAlarm(kind: Kind) {
  const { alarms, aromaTimers } = controls(kind)
  await soon(alarms?.save({ ...alarms.newAlarm(), days: 127 }) as Promise<unknown>, 10_000)
  if (aromaTimers) await soon(aromaTimers.save({ on: true, hour: 8, minute: 0, lasts: 90 }))
}

/**
 * `again` is the label of the button that repeats the loading. Rows without it use “Retry”.
 */
const lists: [kind: Kind, tab: string, list: string, reason: string, again?: string][] = [
  ['QL461A', 'Wake Up', '/pro/ql461/clock/config/get', 'Operation failed'],
  ['VEY2_B', 'Alarm', '/pro/scene/clock/get', 'Operation failed'],
  ['VEY_RVB', 'Alarm', '/pro/scene/clock/config/get', 'Operation failed'],
  ['VEY_RVB', 'Aroma Timer', '/pro/device/aromaOpenSetting', 'Operation failed'],
  ['TD640B', 'Alarm', 'td640bBleApi.getClockConfig', 'Failed', 'Reacquire'],
]
/**
 * Matches the beginning of the label, as more text may follow the time, and requires the switch to
 * be on.
 */
const isListed = () => Boolean(document.querySelector('[aria-label^="08:00"][aria-checked="true"]'))
test.each(lists)(
  '%s, %s: the list stays when it can’t be loaded again',
  async (kind, tab, list, reason, again = 'Retry') => {
    await open(kind, `${home[kind]}tab-light`)
    await addAlarm(kind)
    // No number of times is given, so loading keeps failing until the faults are cleared,
    // including the attempts that the page makes by itself.
    world.faults.set(list, { refuse: 1 })
    await tap(tab)
    // Reason and button stand in a different order on different pages, so the pattern accepts
    // both. The next check makes sure that a failed loading isn't presented as an empty list.
    expect(says()).toMatch(new RegExp(`${reason}.*${again}|${again}.*${reason}`))
    expect(says()).not.toMatch(/No (Wake|Alarm|Aroma|Network)/)
    world.faults.clear()
    // It is loaded again by itself.
    await pass(5000)
    expect(isListed()).toBe(true)
    await tap('Lighting')
    // Now the list has been loaded once. When loading fails on the second visit, the known entries
    // must remain beside the reason, and a successful repeat must remove the button.
    world.faults.set(list, { refuse: 1 })
    await tap(tab)
    expect([isListed(), says()]).toEqual([true, expect.stringContaining(reason)])
    world.faults.clear()
    await tap(again)
    expect([isListed(), find(again)]).toEqual([true, undefined])
  },
)

test.each(lamps)('the alarms of a %s that are opened without network, and left open, send little', async (kind) => {
  // Adds up the messages of every name since the world was made, so two readings have to be
  // subtracted.
  const sent = () => [...world.faults.messages.values()].reduce((sum, { times }) => sum + times, 0)
  followNetwork()
  await open(kind, `${home[kind]}tab-light`)
  await addAlarm(kind)
  await router.push('/start')
  world.phone.change({ network: 0, bluetooth: false })
  const before = sent()
  await open(kind, `${home[kind]}tab-alarm`)
  await pass(8 * 60 * MS_PER_MINUTE)
  // Eight hours are 480 minutes, so even one attempt a minute would exceed the limit. The attempts
  // have to become rare, yet the page must recover within 20 seconds once network and Bluetooth
  // are back.
  expect(sent() - before).toBeLessThan(100)
  world.phone.change({ network: 2, bluetooth: true })
  await pass(20_000)
  expect([controls(kind).link.state, says()]).toEqual(['connected', expect.not.stringContaining('No Network')])
})

test.each([
  ['VEY2_B', undefined, 'QL438B_connect_fail'],
  ['VEY_RVB', undefined, 'rv2260_5_connect_fail'],
  ['TD640B', 'td640b_user_manual', 'Bluetooth_and'],
  ['VEY_RVB_7', 'RV2260-7_user_manual', 'Bluetooth_and'],
] as const)('the page of a %s offers the manual %s, and %s while Bluetooth is off', async (kind, manual, help) => {
  local.set('documents', { descriptions: documents() })
  followNetwork()
  await open(kind, `${home[kind]}tab-light`)
  // `splice(0)` empties the log while reading it. Each call therefore returns what was opened
  // since the last one, and the check of the help page doesn't see the manual again.
  const opened = () => world.phone.elsewhere.splice(0).map(({ url }) => url)
  // The first two kinds have no manual and may lack the button, hence the optional click and the
  // empty list that is expected for them.
  find('User Manual')?.click()
  await pass(100)
  expect(opened()).toEqual(manual ? [expect.stringContaining(manual)] : [])
  world.phone.change({ bluetooth: false })
  await pass(5000)
  await tap('Bluetooth Off')
  expect(opened()).toEqual([expect.stringContaining(help)])
})

test('a Wi-Fi clock also connects when its page opens at the alarms', async () => {
  await open('TD650W', '/td650wIndex/tab-alarm')
  expect(controls('TD650W').link.state).toBe('connected')
})

test.each(['VEY2_B', 'TD640B'] as Kind[])('a %s out of reach is searched for only once', async (kind) => {
  twin(kind).carry(false)
  await open(kind, home[kind] ?? '', {}, 8000)
  expect([controls(kind).link.state, says()]).toEqual(['offline', expect.stringContaining('Connection Failed')])
})

const ALERT = 'Make sure the distance'
test('when a Bluetooth clock is out of reach, its alarms page says so, and a retry explains why', async () => {
  twin('TD640B').carry(false)
  await open('TD640B', '/td640bIndex/tab-alarm', {}, 40_000)
  expect(says()).toMatch(/Device Connection Failed.*Unknown/)
  // Opening the page is not a request by the user, so the failure is shown in the page alone. The
  // longer explanation has to wait for the tap on “Reacquire”.
  expect(says()).not.toContain(ALERT)
  await tap('Reacquire', 40_000)
  expect(says()).toContain(ALERT)
})

test.each(['VEY2_B', 'TD640B'] as Kind[])(
  'with location switched off, a tap on the light of a %s explains that at once',
  async (kind) => {
    twin(kind).carry(false)
    await open(kind, `${home[kind]}tab-light`, {}, 40_000)
    // Location goes off after the first search has failed. The explanation must come within 500 ms
    // of the click, without the wait for another search, and mustn't return in the minute after
    // “No”.
    world.phone.change({ location: 0 })
    document.querySelector<HTMLElement>('.power-button')?.click()
    await pass(500)
    expect(says()).toContain('Location service is not turned on')
    await tap('No', 60_000)
    expect(says()).not.toContain('Location service is not turned on')
  },
)

test('the hint at a lamp’s Bluetooth speaker is shown once a launch, until the user declines it', async () => {
  // Goes to the start page first, so that each call opens the lamp's page anew, and tells whether
  // the hint appeared.
  const hint = async () => {
    await router.replace('/start')
    await open('VEY2_B', '/ql438BIndex/tab-sleepAid')
    return says().includes('Bluetooth speaker')
  }
  // Clearing the session's storage stands for a new launch. The hint comes back after the first
  // one, but not after the second, so the user's refusal has to be kept somewhere that outlives
  // the session.
  const closeApp = () => sessionStorage.clear()
  expect(await hint()).toBe(true)
  await tap('confirm')
  expect(await hint()).toBe(false)
  closeApp()
  expect(await hint()).toBe(true)
  await tap("Don't Remind Me Again")
  closeApp()
  expect(await hint()).toBe(false)
})

test('the alarms of an offline lamp are loaded from the server', async () => {
  await open('QL461A', '/ql461Index/id')
  await addAlarm('QL461A')
  // The tab with the alarms is opened for the first time after the plug was pulled, so its list
  // can't depend on an answer from the lamp.
  twin('QL461A').pullPlug()
  await pass(5000)
  await tap('Wake Up')
  expect(isOn('08:00')).toBe(true)
})

/** Whether the device's page offers new firmware. The bed's page must not: an alert would cover the stop key. */
test.each([
  ['QL461A', '/ql461Index/id', true],
  ['TD650W', '/td650wIndex/tab-light', false],
  ['FJR350', '/fjr350', false],
] as const)('new firmware for a %s: %s offers it no more than once', async (kind, page, tells) => {
  const root = useRoot()
  const { deviceType } = deviceOf(kind)
  // `Object.assign` changes the object that `deviceOf` returns and puts it into the store as the
  // only device. Its version 1.05 lies below the offered 9.10.
  root.deviceList = [Object.assign(deviceOf(kind), { deviceVersion: '1.05', upgradeInfo: { devVer: '9.10' } as never })]
  await loadFamilies(root.deviceList)
  root.setShowNewVersion(deviceType, true)
  await open(kind, page)
  expect(controls(kind).link.state).toBe('connected')
  expect(says().includes('Ignore')).toBe(tells)
  // What follows checks that “Ignore” still holds on the next visit. This makes sense just for the
  // row that shows the offer, which is why the address there is fixed.
  if (!tells) return
  await tap('Ignore')
  await router.push('/start')
  await open('QL461A', '/ql461Index/id')
  expect(says()).not.toContain('Ignore')
})

test('an alarm’s switch changes if the server will inform the lamp later, and goes back if the server refuses', async () => {
  await open('QL461A', '/ql461Index/id')
  await addAlarm('QL461A')
  await tap('Wake Up')
  // The alarm is on. Status 1 puts the switch back to on; `OFFLINE` lets it stay off and merely
  // tells the user that the lamp is offline.
  world.faults.set('/pro/ql461/clock/config/update', { refuse: 1 }, 1)
  await tap('08:00')
  expect([isOn('08:00'), says()]).toEqual([true, expect.stringContaining('Failed')])
  world.faults.set('/pro/ql461/clock/config/update', { refuse: OFFLINE }, 1)
  await tap('08:00')
  expect([isOn('08:00'), says()]).toEqual([false, expect.stringContaining('Device Offline')])
})

test('a gesture that has reached only the lamp, and not the server, can be saved again', async () => {
  await open('VEY2_B', '/ql438BIndex/tab-light')
  await open('VEY2_B', '/ql438BGestureSetWave')
  await tap('Switch Music')
  // Only the server's message is refused, so the gesture does reach the lamp. The page must stay
  // open with the new choice, because closing it would take away the chance to save again.
  world.faults.set('/pro/config/device/setting/update', { refuse: 1 }, 1)
  await tap('Yes')
  expect([path(), says()]).toEqual(['/ql438BGestureSetWave', expect.stringContaining('No Network Connection')])
})

test.each([
  ['/ql461CenterBtn', 'Relax Light', 'Yes'],
  ['/ql4n1timesetting', '24-Hour Time', undefined],
])('%s says that the device server is out of reach, not that the lamp is offline', async (page, choice, save) => {
  await open('QL461A', '/ql461Index/id')
  await open('QL461A', page)
  // Both steps are needed: this one refuses new connections, and `closeNode` ends the present one.
  // With either alone the app could go on through the other.
  world.faults.set('socketClient.open', { refuse: 1 })
  world.devices.server.closeNode(twin('QL461A'))
  await tap(choice, 100)
  if (save) await tap(save)
  // The global pattern collects every occurrence of both texts, so a second message or the wrong
  // one fails the comparison.
  expect(says().match(/Device (Connection Failed|Offline)/g)).toEqual(['Device Connection Failed'])
})

test.each([
  ['refuses', 'Failed', true],
  ['can’t be reached', 'No Network Connection', false],
] as const)('when the server %s, the user of an aroma light reads “%s”', async (_, reason, hasNetwork) => {
  await open('VEY_RVB', '/rv22605Index/tab-sleepAid')
  // The server refuses in the same way in both rows. The store's network state alone decides which
  // of the two texts the user reads.
  useRoot().networkState = hasNetwork
  for (const screen of ['/v22605CenterBT', '/rv22605AromaAlarmDetail']) {
    await open('VEY_RVB', screen, { mode: 'add' })
    world.faults.set('/pro/scene/clock/add', { refuse: 1 })
    world.faults.set('/pro/config/device/setting/update', { refuse: 1 })
    await tap('Yes', 500)
    expect([path(), says().match(/Failed|No Network Connection/g)]).toEqual([screen, [reason]])
    // Gives the message time to go away, as it would otherwise be counted again on the second
    // screen.
    await pass(5000)
  }
})

test.each([
  ['/ql461AlarmDetail', { mode: 'add' }, undefined],
  ['/ql4n1clockoff', {}, 'Clock Off'],
  ['/ql461NightLight', {}, undefined],
])('without network, %s of a Wi-Fi lamp asks the user to check it', async (screen, values, change) => {
  await open('QL461A', '/ql461Index/id')
  await open('QL461A', screen, values)
  // Of the three pages this one needs a change first; without one, “Yes” may have nothing to send
  // and no failure to report.
  if (change) await tap(change)
  useRoot().networkState = false
  world.phone.change({ network: 0 })
  await tap('Yes')
  expect([path(), says()]).toEqual([screen, expect.stringContaining('please check and try again')])
})

test('a changed volume also leads to the question whether to save', async () => {
  const before = controls('TD640B').alarms?.newAlarm()
  // A copy, so that writing the volume below leaves `before` as it was. The two then differ in the
  // volume alone, which must be enough to hold the navigation and ask.
  const alarm = { ...before }
  const question = () => says().includes('like to save your changes')
  await open('TD640B', '/td640bIndex/tab-alarm')
  await open('TD640B', '/td640bAlarmDetail', { alarm, before })
  alarm.volume = 3
  await router.push('/start')
  await pass(1000)
  expect([path(), question()]).toEqual(['/td640bAlarmDetail', true])
})

test.each(['VEY_RVB', 'VEY_RVB_7'] as Kind[])(
  'an aroma timer of a %s that was only looked at stays off',
  async (kind) => {
    const { aromaTimers } = controls(kind)
    await open(kind, `${home[kind]}tab-light`)
    await soon(aromaTimers?.save({ on: false, hour: 8, minute: 0, lasts: 90 }) as Promise<unknown>)
    // The timer is read back after saving, so the page gets it in the form in which the app loads
    // it. Merely showing it mustn't count as a change, even though it is switched off.
    const [timer] = (await soon(aromaTimers?.load() as Promise<AromaTimer[]>)) ?? []
    await open(kind, kind === 'VEY_RVB' ? '/rv22605AromaTimingAlarm' : '/rv22607AromaTimingAlarm', { timer })
    await router.push('/start')
    await pass(1000)
    expect([path(), says().includes('like to save your changes')]).toEqual(['/start', false])
  },
)

test('an aroma light’s alarm without a volume stays silent when it is switched, and gets one when it is edited', async () => {
  const { alarms } = controls('VEY_RVB')
  await open('VEY_RVB', '/rv22605Index/tab-light')
  await addAlarm('VEY_RVB')
  const stored = () => world.server.lamps.alarmsOf(deviceOf('VEY_RVB').deviceId).map(({ record }) => record)
  // Writes to the server's record directly, because the app's own `save` would put a volume in.
  Object.assign(stored()[0], { volum: 0 })
  const load = async () => ((await soon(alarms?.load() as Promise<Alarm[]>)) ?? [])[0]
  // `turn` may change the on state alone and must keep the 0, while `save` replaces it with 10.
  // The alarm is loaded anew before each of them, so neither works with an outdated copy.
  await soon(alarms?.turn?.({ ...(await load()), on: false }) as Promise<unknown>)
  expect(stored()).toMatchObject([{ isOpen: 0, volum: 0 }])
  await soon(alarms?.save(await load()) as Promise<unknown>)
  expect(stored()).toMatchObject([{ volum: 10 }])
})

test('another sound takes the place of an alarm’s preview, and the sleep aid continues after both', async () => {
  const { state } = twin('VEY_RVB')
  const alarm = controls('VEY_RVB').alarms?.newAlarm()
  // The sleep aid is started first, so that there is something to return to once the sounds are
  // over.
  await open('VEY_RVB', '/rv22605Index/tab-sleepAid')
  await open('VEY_RVB', '/rv22605AromaAlarmDetail', { alarm, before: alarm })
  await tap('Preview')
  expect([state.previews, state.track]).toEqual([true, alarm?.sound])
  await open('VEY_RVB', '/rv22605Choosemusic', { alarm })
  document.querySelectorAll<HTMLElement>('.choice-list button')[2].click()
  await pass(5000)
  // The chosen sound plays as an ordinary track and no longer as a preview, with the light off.
  // After the pages are left, the sleep aid must come back with its own track and volume.
  expect([state.previews, state.shines, state.plays, state.track]).toEqual([false, 'off', true, 31003])
  await router.push('/start')
  await pass(5000)
  expect(state).toMatchObject({ shines: 'sleepAid', plays: true, track: 30001, volume: 5 })
})

const keyText = ['Play Music', 'Turn On Sleep-Aid Light', 'Activate Aroma']
/**
 * Gives the three choices as booleans in the order of `keyText`: music, light, scent. The
 * arguments of `set` below follow the same order.
 */
const ticks = () => keyText.map((text) => find(text).getAttribute('aria-pressed') === 'true')

/** The setting of the centre key is stored in the lamp, or on the server. */
const keys: [
  kind: Kind,
  screen: string,
  reading: string,
  set: (music: number, light: number, scent: number) => void,
][] = [
  [
    'VEY_RVB_7',
    '/v22607CenterBT',
    'rv22607BleApi.centerFuntionGet',
    (musicSwitch, lightSwitch, fragranceSwitch) => {
      twin('VEY_RVB_7').state.key = { musicSwitch, lightSwitch, fragranceSwitch }
    },
  ],
  [
    'VEY_RVB',
    '/v22605CenterBT',
    '/pro/config/device/setting/info/v2',
    (music, light, aroma) => {
      const { items } = world.server.lamps.of(deviceOf('VEY_RVB').deviceId)
      // The server keeps the names of the active parts as one text, so entries with 0 are dropped:
      // `set(0, 1, 1)` stores 'light,aroma'.
      const words = Object.entries({ music, light, aroma }).flatMap(([word, on]) => (on ? [word] : []))
      items.centerButton = { seqid: 7, settingValue: words.join() }
    },
  ],
]

test.each(keys)(
  '%s: the page shows the latest setting of its key, but keeps what the user has already chosen',
  async (kind, screen, reading, set) => {
    set(1, 0, 0)
    await open(kind, `${home[kind]}tab-light`)
    // Changes the setting after the lamp's page has opened, so a value kept from that moment would
    // be out of date. The page of the key has to read it again.
    set(0, 1, 1)
    await open(kind, screen)
    expect(ticks()).toEqual([false, true, true])
    await router.replace('/start')
    set(1, 0, 0)
    world.faults.set(reading, { late: 3000 }, 1)
    await open(kind, screen, {}, 1000)
    // The page still shows light and scent from before. The tap at 1000 ms takes the scent away,
    // and the answer at 3000 ms brings music alone. It arrives after the user's choice and must
    // not replace it.
    await tap('Activate Aroma', 5000)
    expect(ticks()).toEqual([false, true, false])
  },
)

test.each(keys)(
  '%s: while the setting of its key is unknown, an empty one can’t be saved',
  async (kind, screen, reading) => {
    world.faults.set(reading, { refuse: -1 })
    await open(kind, screen)
    await tap('Yes', 500)
    expect(says()).toContain('Failed')
    expect(path()).toBe(screen)
    // Saving an unread setting would switch off everything that the key does. The lamp must still
    // have its old values after the refused attempt.
    expect(twin(kind).state.key).toMatchObject({ musicSwitch: 1, lightSwitch: 1 })
  },
)

test.each(keys)('%s: a key that starts nothing can be saved as it is', async (kind, screen, _, set) => {
  set(0, 0, 0)
  await open(kind, `${home[kind]}tab-sleepAid`)
  await open(kind, screen)
  await tap('Yes', 5000)
  // An empty choice is valid once it has really been read, so here “Yes” closes the page. For the
  // VEY_RVB `set` writes to the server alone, whereas this line reads the key from the lamp.
  expect([path(), twin(kind).state.key]).toEqual([
    `${home[kind]}tab-sleepAid`,
    { musicSwitch: 0, lightSwitch: 0, fragranceSwitch: 0 },
  ])
})

test('the screen of a lamp that the user doesn’t own leads to the home page', async () => {
  // The address is opened through the router itself, as someone following an old link would do.
  // The pattern accepts any first character before “index”, which covers the slash.
  await router.push('/td650wAlarmDetail?deviceType=45&mode=add')
  expect(path()).toMatch(/^.index/)
})
