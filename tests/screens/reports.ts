/*
 * Opens the daily report and goes through its charts, cards and dialogs. openNight is the base:
 * openAgain goes back and runs it once more, and openAll also opens the cards. The steps of a walk
 * go on from the page that the step before has left. The entries under screens first change the
 * server, the devices or the phone where they need to, and then find their own way to the page.
 */
import type { Visit } from '../../scripts/look/visit'
import { MS_PER_HOUR } from '../../sim/units'
import { back, says, tab, tap } from '../hand'
import { expect, type PhoneInHand } from '../phone'

/**
 * The exact match keeps out longer texts that merely contain these words.
 */
const openReport = ({ screen }: PhoneInHand) => screen.getByText('Daily Report', { exact: true }).tap()

async function openNight(phone: PhoneInHand) {
  await openReport(phone)
  const chart = phone.screen.locator('.report-chart').first()
  // The chart is drawn only when it is visible. With large text it is further down.
  await chart.scrollIntoViewIfNeeded()
  // Scrolling only starts the drawing. The canvas tells that the chart is there.
  await chart.locator('canvas').waitFor()
  // Goes back to the top, so that the page looks the same whether or not it had to scroll to the
  // chart.
  await phone.screen.locator('main').evaluate((page) => page.scrollTo(0, 0))
}

async function openCards(phone: PhoneInHand) {
  // The locator is looked up anew at each use. An opened card no longer matches, so first() is
  // then the next closed one, and the loop ends when none is left. This relies on each tap opening
  // its card.
  const closed = phone.screen.locator('.toggle[aria-expanded=false]')
  while (await closed.count()) await closed.first().tap()
}

/** Opens the report again, which closes all dialogs. */
async function openAgain(phone: PhoneInHand) {
  await back(phone)
  await openNight(phone)
}

async function openAll(phone: PhoneInHand) {
  await openNight(phone)
  await openCards(phone)
}

export default [
  {
    user: 'anna@example.com',
    walk: {
      'a night': openNight,
      'a tapped chart': (phone) => phone.screen.locator('.report-chart').first().tap(),
      'what cost points': (phone) => phone.screen.locator('.interpretation button').first().tap(),
      calendar: async (phone) => {
        await openAgain(phone)
        await tap(phone, 'Select Your Reports')
      },
      help: async (phone) => {
        await openAgain(phone)
        await tap(phone, 'Help')
      },
      'what a card means': async (phone) => {
        await openAgain(phone)
        await openCards(phone)
        // The cards must be open before this. nth counts from 0, so 2 is the third button.
        await phone.screen.getByRole('button', { name: 'What Is It?' }).nth(2).tap()
      },
      'bed sides': async (phone) => {
        await openAgain(phone)
        // Leaves the choice of sides open, because the next step taps 'Right' in it.
        await tap(phone, 'Left (Me)')
      },
      'a partner’s night': async (phone) => {
        await tap(phone, 'Right')
        await phone.screen.locator('.date-bar small').waitFor()
      },
      'a step without network': async (phone) => {
        // Nothing in this walk turns the network on again, so this step has to stay the last.
        await phone.world((world) => world.phone.change({ network: 0 }))
        await tap(phone, 'Previous Night')
        await says(phone, 'No Network Connection')
      },
    },
    screens: {
      'a free side': async (phone) => {
        await says(phone, /BPM|Left Bed/)
        await phone.world(({ server: { devices } }) => {
          // Side 1 is the right one. If nobody holds it there is nothing to drop, and the side is
          // free already.
          const held = devices.onSide('38000001', 1)
          if (held) devices.drop(held)
        })
        await phone.restart()
        await openNight(phone)
        await tap(phone, 'Left (Me)')
        await tap(phone, 'Unbound')
        await says(phone, /no user binding/)
      },
      'a friend without a night': async (phone) => {
        await says(phone, 'Daily Report')
        const letter = await phone.world(({ server, letters, things }) => {
          // The nights of user 1004 go before the letter is sent, so the report that the letter
          // opens has nothing to show.
          server.nights.forget(1004)
          const { controls = [] } = things.find(({ name }) => name.startsWith('Chloé')) ?? {}
          const send = controls.find(({ name }) => name === 'Sends the last night')
          if (send?.kind === 'button') send.press()
          return letters.at(-1)
        })
        await phone.restart(letter?.opens)
        await says(phone, 'No Report')
      },
      'monitor out of reach': async (phone) => {
        await says(phone, 'Daily Report')
        await tab(phone, 'Device').tap()
        await phone.world(({ devices }) => devices.find('R600000000038').move('awake'))
        await phone.pass(8 * MS_PER_HOUR)
        await tab(phone, 'Home').tap()
        // The refusal is set before the tap, as the tap is what makes the app stop the monitor.
        await phone.fault('r600TcpApi.stopCollect', { refuse: 11 })
        await tap(phone, 'View Report Now')
        await says(phone, 'Smart Mattress Is Not Connected')
      },
      'no network': async (phone) => {
        await says(phone, /BPM|Left Bed/)
        await phone.world((world) => world.phone.change({ network: 0 }))
        await openReport(phone)
        // openNight would wait for a chart. Here it is enough that the tabs are gone, which tells
        // that the report has opened.
        await tab(phone, 'Home').waitFor({ state: 'hidden' })
      },
    },
  },
  {
    user: 'anna@example.com',
    whole: true,
    screens: {
      'every card': openAll,
      sample: async (phone) => {
        // Without nights of their own, the user gets a report with sample data.
        await phone.world(({ server }) => server.nights.forget(1001))
        await says(phone, /BPM|Left Bed/)
        await openReport(phone)
        await says(phone, 'Simulation Data')
      },
    },
  },
  {
    user: 'chloe@example.com',
    whole: true,
    walk: {
      snoring: openAll,
      nap: async (phone) => {
        await tap(phone, 'Previous Night')
        await says(phone, 'Monitoring Time')
      },
      'a restless night': async (phone) => {
        // Runs for nights 1 to 5, so it goes back five times. With the one tap of the nap step,
        // this ends six nights before the first one shown.
        for (let night = 1; night < 6; night++) {
          const score = phone.screen.locator('.score-ring')
          const before = await score.innerText()
          await tap(phone, 'Previous Night')
          // Waits for the new score before the next tap, so that each tap counts as one night.
          // Neighbouring nights must therefore differ in their score.
          await expect(score).not.toHaveText(before)
        }
        await openCards(phone)
      },
    },
  },
] satisfies Visit[]
