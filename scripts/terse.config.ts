import journeys from '../playwright.config'

/** All journeys in a world whose phone, device kit and server give only the fields that they must. */
process.env.TERSE = 'on'

export default { ...journeys, testDir: '../tests', globalSetup: '../tests/server.ts' }
