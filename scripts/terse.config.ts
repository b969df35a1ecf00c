import journeys from '../playwright.config'

/** All journeys in a world whose device kit and server answer only what they must. */
process.env.TERSE = 'on'

export default { ...journeys, testDir: '../tests', globalSetup: '../tests/server.ts' }
