import { createWorld } from '../world'
import { fetchFor } from './fetch'
import { knowUser } from './knownUser'

// The simulated world within the app's own page. For a page that was opened as a file: no page around it could reach it.
// It runs before all scripts of the app, with a user who has logged in before.

const world = createWorld()
knowUser(world, 'anna@example.com')
world.phone.openPage(window)
Object.assign(window, { phone: { world }, fetch: fetchFor(window, world.phone), tallorbase: world.kit.openPage() })
