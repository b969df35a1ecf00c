/*
 * Plays changes to an account, its friends and its settings, starting mostly from the Me tab. Many
 * walks use `goTo`, which pairs page headings with the step to take there, so a repeated walk can
 * go on from the page where the last try stopped. Several also ask first whether the work is done,
 * since a change may have reached the server although the try failed. The `end` steps look at the
 * page or wait for the simulated server, and `untrue` catches a page that reports a change the
 * server lacks.
 */
import type { Person } from '../../scripts/adversary/person'
import type { Scenario } from '../../scripts/adversary/scenario'
import { codeFor, demo, field, row, tab } from '../hand'

const ANNA = 1001

const home = (person: Person) => person.sees(tab(person, 'Home'))
/**
 * Reads the server's record of the user, against which the nickname, the reminder and the unit are
 * checked.
 */
const user = (person: Person) => person.world(({ server }, id) => server.accounts.user(id), ANNA)
const remind = async (person: Person) => (await user(person)).remind

/** Goes through these pages, starting from the present one. */
const goTo = (person: Person, ...steps: [page: string, next: () => Promise<unknown>][]) =>
  person.follows([
    [tab(person, 'Me'), () => person.taps(tab(person, 'Me'))],
    ...steps.map(([page, next]): [ReturnType<Person['button']>, () => Promise<unknown>] => [
      person.screen.getByRole('heading', { name: page, exact: true }),
      next,
    ]),
  ])

/**
 * One step for `goTo`: on the page headed 'Me', tap 'Friends'. `goTo` matches headings exactly, as
 * a title this short would otherwise also match a longer one such as 'Home'.
 */
const toFriends = (person: Person): [string, () => Promise<unknown>] => [
  'Me',
  () => person.taps(row(person, 'Friends')),
]

/** Accepts Noah's friend request, unless an earlier try has done it. */
async function acceptNoah(person: Person) {
  await goTo(person, toFriends(person))
  // Without this wait the next question could be asked before the list is there, and a friend who
  // was accepted earlier would seem to be missing.
  await person.sees(person.screen.getByRole('heading', { name: 'Mine Friends' }))
  if (await person.canSee(row(person, 'Noah'))) return
  await person.taps(row(person, 'New Friends'))
  await person.taps('Accept Noah')
}

async function renameChloe(person: Person) {
  // `nth` counts from zero, so this is the second cell of the friends page. A cell added before it
  // would change which entry gets the new name.
  await goTo(person, toFriends(person), ['Mine Friends', () => person.taps(person.screen.locator('.qv-cell').nth(1))])
  await person.taps('Personal Information')
  await person.fills(field(person, 'Screen Name'), 'Sister')
  await person.pressBack()
}

async function rename(person: Person) {
  await goTo(person, ['Me', () => person.taps(person.screen.locator('.me'))])
  await person.fills(field(person, 'Nickname'), 'Marianne')
  await person.taps('Back')
}

const toMessages = (person: Person) =>
  goTo(
    person,
    ['Me', () => person.taps(row(person, 'Configure'))],
    ['Configure', () => person.taps(row(person, 'Notification'))],
  )

/** Switches the reminder off, which is on by default. */
async function endReminder(person: Person) {
  await toMessages(person)
  const turner = person.screen.getByRole('switch', { name: 'Sleep Reminder' })
  // The attribute is read only once the switch is on the page.
  await person.sees(turner)
  // The attribute is a string, hence the comparison with 'true'. A tap without this test would
  // switch the reminder on again in a second try.
  if ((await turner.getAttribute('aria-checked')) === 'true') await person.taps(turner)
}

/** Sends Ben a friend request. A second one gets the same answer. */
async function askBen(person: Person) {
  await goTo(person, toFriends(person), ['Mine Friends', () => person.taps('Add New Friend')])
  await person.fills(field(person, 'Email'), 'ben@example.com')
  await field(person, 'Email').press('Enter')
  await person.taps('Add')
}

const password = (person: Person) => person.world(({ server }, id) => server.accounts.user(id).password, ANNA)

/** Changes the password. If an earlier try has changed it, the new one is the old one now. */
async function changePassword(person: Person) {
  // Taken from the server at the start of each try, so the form gets the password that is valid
  // now, whether or not an earlier try was saved.
  const old = await password(person)
  await goTo(
    person,
    ['Me', () => person.taps(row(person, 'Account'))],
    ['Account', () => person.taps(row(person, 'Change Password'))],
  )
  await person.fills(person.screen.getByLabel('Old Password'), old)
  await person.fills(person.screen.getByLabel('New Password'), 'sunrise77')
  await person.screen.getByLabel('New Password').press('Enter')
}

const hasNewPassword = async (person: Person) => (await password(person)) === 'sunrise77'

/**
 * Sign-in names the account has at the start; `NEW` holds those to be added. Phone numbers carry
 * the prefix '+86 ' here, while the page shows and takes them without it.
 */
const MEI = { email: 'mei@example.com', phone: '+86 13800001111' }
const NEW = { email: 'new@example.com', phone: '+86 13900002222' }
/**
 * Either 'email' or 'phone'. `MEI`, `NEW` and `titles` share these keys, so one helper serves both
 * scenarios.
 */
type Name = keyof typeof NEW

const titles = { email: 'Email', phone: 'Phone Number' }

/** Removes this name from Mei's account, so that it has only one. */
const lacksName = (name: Name) => async (person: Person) => {
  // Inside the callback `name` is the address or number itself, not the kind. `splice` edits the
  // server's own list in place and relies on `indexOf` finding the name by which the account was
  // just looked up.
  await person.world(({ server }, name) => {
    const names = server.accounts.named(name)?.names
    names?.splice(names.indexOf(name), 1)
  }, MEI[name])
  // Starts the page again, so that it does not go on with names it loaded before the removal.
  await person.restart()
  await home(person)
}

/** Adds a name to the account, unless an earlier try has done it. */
const addName = (name: Name) => async (person: Person) => {
  // '+86 13900002222' becomes '13900002222'. An e-mail address has no such prefix and stays as it
  // is.
  const typed = NEW[name].replace('+86 ', '')
  const title = titles[name]
  await goTo(
    person,
    ['Me', () => person.taps(row(person, 'Account'))],
    ['Account', async () => (await person.canSee(row(person, typed))) || person.taps(row(person, title))],
  )
  // The Account step above taps nothing when the new name is already listed. Going on would mean
  // waiting for a field that was never opened.
  if (await person.canSee(row(person, typed))) return
  await person.fills(field(person, title), typed)
  // Keeps the code that was there before the request. The wait below ends when it changes, so a
  // code from an earlier try is not typed by mistake.
  const before = await codeFor(person, NEW[name])
  // Accepts both labels, since the button may read 'Resend' after an earlier request. The anchors
  // exclude longer names.
  await person.taps(person.button(/^(Send|Resend)$/))
  await person.until('a code', async () => (await codeFor(person, NEW[name])) !== before)
  await person.fills(field(person, 'Verification Code'), await codeFor(person, NEW[name]))
  await person.taps('Done')
}

const showsName = (name: Name) => (person: Person) => person.sees(row(person, NEW[name].replace('+86 ', '')))

async function chooseFahrenheit(person: Person) {
  await goTo(person, ['Me', () => person.taps(row(person, 'Configure'))])
  await person.taps(person.screen.getByText('℉'))
  await person.taps('Back')
}

async function takePicture(person: Person) {
  await goTo(person, ['Me', () => person.taps(person.screen.locator('.me'))])
  // The first 'Camera' button opens the dialog. The next tap is confined to that dialog, because
  // the page behind it has a button of the same name.
  await person.taps(person.button('Camera').first())
  await person.taps(person.screen.getByRole('dialog').getByRole('button', { name: 'Camera' }))
}

/** Opens the page by its address, since no screen links to it yet. */
async function stopSharing(person: Person) {
  await person.screen.locator('html').evaluate(() => {
    // Changing the hash moves to another page without loading the document again.
    location.hash = '#/sharemanager?deviceType=38'
  })
  await person.taps(row(person, 'Data Sharing'))
  const turner = person.screen.getByRole('switch', { name: 'Data Sharing' })
  await person.sees(turner)
  // Here off is the goal, so 'false' means that it is done. A tap would turn sharing on, and the
  // confirmation below might never appear.
  if ((await turner.getAttribute('aria-checked')) === 'false') return
  await person.taps(turner)
  await person.taps(person.screen.getByRole('dialog').getByRole('button', { name: 'confirm' }))
}

/**
 * A `dataShareFlag` of 1 means hidden. If no device is found on that side, the comparison with
 * undefined gives false.
 */
const isHidden = (person: Person) =>
  person.world(({ server }) => server.devices.onSide('38000001', 0)?.dataShareFlag === 1)

export default {
  'accept a friend': {
    user: demo.name,
    async begin(person) {
      await home(person)
      // The request is made after the home page is open, so the app has to learn of it while
      // running.
      await person.world(({ server }) => server.friends.ask(1005, 1001))
    },
    walk: acceptNoah,
    end: (person) => person.sees(row(person, 'Noah')),
  },
  'name a friend': {
    user: demo.name,
    begin: home,
    walk: renameChloe,
    end: (person) => person.sees(person.screen.getByText('Sister’s report')),
  },
  'change the nickname': {
    user: demo.name,
    begin: home,
    walk: rename,
    end: (person) => person.sees(person.screen.locator('.me', { hasText: 'Marianne' })),
    untrue: {
      'a name that the server does not have': async (person) =>
        (await person.screen.locator('.me', { hasText: 'Marianne' }).isVisible()) &&
        (await user(person)).user.nickname !== 'Marianne',
    },
  },
  'end the reminder': {
    user: demo.name,
    begin: home,
    walk: endReminder,
    end: (person) => person.until('a phone that stays quiet', async () => !(await remind(person)).flag),
  },
  'send a friend request': {
    user: demo.name,
    begin: home,
    walk: askBen,
    end: (person) => person.sees(person.screen.getByText('Request sent.')),
  },
  'change the password': {
    user: demo.name,
    begin: home,
    walk: changePassword,
    end: (person) => person.until('the new password', () => hasNewPassword(person)),
    // If the server has the new password already, `||` stops there and the form is not opened
    // again.
    again: async (person) => (await hasNewPassword(person)) || changePassword(person),
    untrue: {
      'that it was changed': async (person) =>
        (await person.screen.getByText('Successful!').isVisible()) && !(await hasNewPassword(person)),
    },
  },
  'add a phone number': {
    user: MEI.email,
    begin: lacksName('phone'),
    walk: addName('phone'),
    end: showsName('phone'),
  },
  'add an e-mail address': {
    user: MEI.phone,
    like: 'people: add a phone number',
    begin: lacksName('email'),
    walk: addName('email'),
    end: showsName('email'),
  },
  'choose another unit': {
    user: demo.name,
    begin: home,
    walk: chooseFahrenheit,
    // The server stores the unit as a number, and 2 is the one expected after choosing ℉.
    end: (person) => person.until('℉', async () => (await user(person)).userExt.temperatureType === 2),
  },
  'take a picture': {
    user: demo.name,
    begin: home,
    walk: takePicture,
    end: (person) => person.sees(person.screen.locator('.person img')),
  },
  'stop sharing': {
    user: demo.name,
    begin: home,
    walk: stopSharing,
    end: (person) => person.until('data that is hidden from the other side', () => isHidden(person)),
    untrue: {
      'that data is hidden': async (person) =>
        (await person.screen.getByText('Data sharing is off').isVisible()) && !(await isHidden(person)),
    },
  },
} satisfies Record<string, Scenario>
