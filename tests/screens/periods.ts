/*
 * Scripted visits show the weekly and monthly reports, their selection pages and all their cards.
 * The walk moves from a week to a month by going back to the page that links both, while the
 * visits marked `whole` open every card of one report.
 */
import type { Visit } from '../../scripts/look/visit'
import { back, says, tap } from '../hand'
import type { PhoneInHand } from '../phone'

/**
 * The wait for the sleep duration makes sure that the report is there before its cards are counted
 * or other buttons are tapped.
 */
const open = async (phone: PhoneInHand, report: 'Weekly Report' | 'Monthly Report') => {
  await phone.screen.getByText(report, { exact: true }).tap()
  await says(phone, 'Sleep Duration')
}

async function openCards({ screen }: PhoneInHand) {
  const closed = screen.locator('.toggle[aria-expanded=false]')
  // An opened card no longer fits the locator, so the first match is always the next closed one:
  // with three closed cards the count goes 3, 2, 1, 0. This needs every tap to open its card, and
  // none to close another.
  while (await closed.count()) await closed.first().tap()
}

export default [
  {
    user: 'anna@example.com',
    walk: {
      'a week': (phone) => open(phone, 'Weekly Report'),
      'this week': async (phone) => {
        await tap(phone, 'Next Week')
        await says(phone, 'This Week')
      },
      'all weeks': (phone) => tap(phone, 'Select Your Reports'),
      'a month': async (phone) => {
        // Leaves the selection page first, since the links to both reports are on the page before.
        await back(phone)
        await open(phone, 'Monthly Report')
      },
    },
  },
  {
    user: 'otto@example.com',
    screens: {
      'all months': async (phone) => {
        await open(phone, 'Monthly Report')
        await tap(phone, 'Select Your Reports')
      },
    },
  },
  {
    user: 'anna@example.com',
    whole: true,
    screens: {
      'every card of a week': async (phone) => {
        await open(phone, 'Weekly Report')
        await openCards(phone)
      },
    },
  },
  {
    user: 'chloe@example.com',
    whole: true,
    screens: {
      'every card of a bad week': async (phone) => {
        await open(phone, 'Weekly Report')
        await openCards(phone)
      },
    },
  },
  {
    user: 'otto@example.com',
    whole: true,
    screens: {
      'every card of a month': async (phone) => {
        await open(phone, 'Monthly Report')
        await openCards(phone)
      },
    },
  },
] satisfies Visit[]
