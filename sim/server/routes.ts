import { clockRoutes } from './clockRoutes'
import { deviceRoutes } from './deviceRoutes'
import { friendRoutes } from './friendRoutes'
import { lampRoutes } from './lampRoutes'
import { nightRoutes } from './nightRoutes'
import { profileRoutes } from './profileRoutes'
import { reportRoutes } from './reportRoutes'
import { sceneRoutes } from './sceneRoutes'
import type { Routes } from './server'
import { signInRoutes } from './signInRoutes'
import { textRoutes } from './textRoutes'

/** All paths of the server. */
export const routes: Routes = {
  ...signInRoutes,
  ...profileRoutes,
  ...friendRoutes,
  ...deviceRoutes,
  ...sceneRoutes,
  ...lampRoutes,
  ...clockRoutes,
  ...nightRoutes,
  ...reportRoutes,
  ...textRoutes,
}
