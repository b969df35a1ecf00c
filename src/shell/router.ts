import { createRouter, createWebHashHistory } from 'vue-router'
import { routes as account } from '../account/routes'
import { routes as deviceAdmin } from '../device-admin/routes'
import { routes as home } from '../home/routes'
import { routes as reports } from '../reports/routes'
import { carryLuggage } from './navigation'
import { routes as shell } from './routes'

/** Every address that no room knows leads to the start board. */
const elsewhere = { path: '/:nowhere(.*)*', redirect: '/start' }

export function createAppRouter() {
  const router = createRouter({
    history: createWebHashHistory(),
    routes: [...shell, ...home, ...reports, ...account, ...deviceAdmin, elsewhere],
  })
  carryLuggage(router)
  // Paths only: a query may carry a record of the user's.
  router.beforeEach((to, from) => console.log('router to:', to.path, 'from:', from.path))
  router.onError((error) => console.error('router err', error))
  return router
}
