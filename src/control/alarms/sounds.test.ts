/*
 * Checks that a tap on a sound puts its number into the alarm and plays it on the simulated
 * device. The tests open a page with an alarm object that the page changes directly, tap places in
 * the list, let time pass and then look at `alarm.sound` and at the commands in the twin's `sent`.
 * The number and the playing are checked apart, because the number doesn't wait for the playing.
 */
import { beforeEach, expect, test } from 'vitest'
import type { Kind } from '../../../sim/models'
import type { World } from '../../../sim/world'
import { router } from '../../../tests/app'
import { controls, find, open, openBedroom, says, tap, twin } from '../../../tests/bedroom'
import { deviceOf } from '../../../tests/nearby'
import { pass, passHours } from '../../../tests/world'
import type { Alarm } from '../../devices/capabilities/alarms'

let world: World

beforeEach(async () => {
  world = await openBedroom(['W672M'])
})

/** The page for choosing a sound, the command that plays it, and the number of the first sound. */
const pages: [kind: Kind, page: string, playing: string, first: number][] = [
  ['QL461A', '/ql4n1choosemusic', 'musicPreview', 31051],
  ['VEY2_B', '/ql438Bchoosemusic', 'musicOperation', 31001],
  ['VEY_RVB', '/rv22605Choosemusic', 'musicOperation', 31001],
  ['TD650W', '/td650wChoosemusic', 'musicOperation', 31073],
  ['TD640B', '/td640bChoosemusic', 'musicOperation', 31073],
  ['W672M', '/w672m_chooseMusic', 'alarmMusicPreview', 31166],
]

/**
 * Places count from 0. With 50 milliseconds after each tap, `choose(1, 2, 1)` is quick enough to
 * end in a single command.
 */
async function choose(...places: number[]) {
  const sounds = document.querySelectorAll<HTMLElement>('.choice-list button')
  for (const place of places) {
    sounds[place].click()
    await pass(50)
  }
}

test.each(pages)(
  '%s: after several quick taps only the last sound plays, and it is chosen at once',
  async (kind, page, playing, first) => {
    const alarm = { ...controls(kind).alarms?.newAlarm() } as Alarm
    const played = () => twin(kind).sent.filter(({ operation }) => operation === playing).length
    await open(kind, page, { alarm })
    // Opening the page may already play a sound, so the count starts from here.
    const before = played()
    await choose(1, 2, 1)
    // For the QL461A place 1 gives 31051 + 1 = 31052.
    expect(alarm.sound).toBe(first + 1)
    await pass(3000)
    expect(played()).toBe(before + 1)

    // A refusal takes the choice back: `first + 2` gives way to the previous `first + 1`.
    world.faults.set(`${deviceOf(kind).deviceName}.${playing}`, { refuse: 1 }, 1)
    await choose(2)
    await pass(3000)
    expect(alarm.sound).toBe(first + 1)

    // A device that can't be reached hasn't refused, so the choice stays even after 30 seconds.
    twin(kind).pullPlug()
    await pass(1000)
    await choose(0)
    await pass(30_000)
    expect(alarm.sound).toBe(first)

    await choose(2)
    await router.push('/start')
    expect(alarm.sound).toBe(first + 2)
  },
)

test.each(pages)('%s: each tap on a sound plays it, also the second one', async (kind, page, playing, first) => {
  const alarm = { ...controls(kind).alarms?.newAlarm() } as Alarm
  await open(kind, page, { alarm })
  const { length } = twin(kind).sent
  for (const _ of ['once', 'again']) {
    await choose(1)
    await pass(3000)
  }
  // The field is found by the start of its name, so the rest of the name may differ between
  // devices. Two values of 1 mean that the second tap started the sound again and didn't stop it.
  const starts = twin(kind)
    .sent.slice(length)
    .filter(({ operation }) => operation === playing)
    .map(({ record }) => Object.entries(record).find(([name]) => name.startsWith('operation'))?.[1])
  expect([alarm.sound, starts]).toEqual([first + 1, [1, 1]])
})

test('a lamp plays the chosen sound when the page opens, but not when the sounds load hours later', async () => {
  const played = () => twin('VEY_RVB').sent.filter(({ operation }) => operation === 'musicOperation').length
  const alarm = { ...controls('VEY_RVB').alarms?.newAlarm() } as Alarm
  world.phone.change({ network: 0 })
  await open('VEY_RVB', '/rv22605Choosemusic', { alarm })
  await passHours(4)
  world.phone.change({ network: 2 })
  await pass(5000)
  expect([document.querySelectorAll('.choice-list button').length > 0, played()]).toEqual([true, 0])

  // The same page plays when the sounds are there in time, so the 0 above comes from the delay.
  await router.push('/start')
  await open('VEY_RVB', '/rv22605Choosemusic', { alarm })
  expect(played()).toBe(1)
})

test('a new alarm that was opened by its address keeps its days over a visit to the sounds', async () => {
  await router.push(`/td640bAlarmDetail?deviceType=${deviceOf('TD640B').deviceType}&mode=add`)
  await pass(3000)
  await tap('Weekend')
  const rows = [...document.querySelectorAll<HTMLElement>('.qv-cell')]
  rows.find(({ textContent }) => textContent?.startsWith('Sound'))?.click()
  await pass(3000)
  await choose(2)
  await pass(1000)
  history.back()
  await pass(3000)
  expect(find('Weekend').getAttribute('aria-pressed')).toBe('true')
  await tap('Yes', 10_000)
  // 96 is 32 + 64, the bits of Saturday and Sunday, and place 2 gives 31073 + 2 = 31075.
  expect(twin('TD640B').state.alarms.at(-1)).toMatchObject({ days: 96, sound: 31075 })
})

test('sounds that were loaded once are available in flight mode', async () => {
  const alarm = controls('QL461A').alarms?.newAlarm()
  await open('QL461A', '/ql4n1choosemusic', { alarm })
  await router.push('/start')
  // From here on the list has to come from what the first visit kept.
  world.phone.change({ network: 0 })
  await open('QL461A', '/ql4n1choosemusic', { alarm })
  expect(says()).toContain('Chirping Birds')
})
