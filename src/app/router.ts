import { createRouter, createWebHashHistory, START_LOCATION } from 'vue-router'
import { routes as account } from '../account/routes'
import { routes as binding } from '../binding/routes'
import { routes as control } from '../control/routes'
import { routes as deviceAdmin } from '../device-admin/routes'
import { loadFamilies } from '../devices/capabilities/controlsOf'
import { routes as home } from '../home/routes'
import { t } from '../i18n'
import { isClosed } from '../people/formerUser'
import { forgetLaunchLogin } from '../platform/launch'
import { routes as reports } from '../reports/routes'
import { routes as signIn } from '../sign-in/routes'
import { useRoot } from '../store/root'
import { toast } from '../ui/components/toast'
import { connectRouter } from '../ui/navigation'
import { routes as app } from './routes'

export function createAppRouter() {
  const router = createRouter({
    history: createWebHashHistory(),
    routes: [...signIn, ...home, ...reports, ...account, ...binding, ...control, ...deviceAdmin, ...app],
  })
  connectRouter(router)
  // An old push message still contains a login. After a log-out, or once the password was changed on another phone, it
  // must not open the app without the password.
  router.beforeEach(({ meta }) => {
    if (!isClosed()) return true
    forgetLaunchLogin()
    return Boolean(meta.isPublic) || '/start'
  })
  // Log only the path, since the query may contain personal data.
  router.beforeEach((to, from) => console.log('router to:', to.path, 'from:', from.path))
  // A screen asks in its setup what a device can do. The code for that loads together with the screen's own.
  router.beforeEach(() => void loadFamilies(useRoot().deviceList))
  router.beforeResolve(() => loadFamilies(useRoot().deviceList))
  router.onError((error, _, from) => {
    console.error('router err', error)
    // The first screen opens as soon as its code can be loaded. Any other one needs another tap.
    if (from !== START_LOCATION) toast(t('page_load_failed'))
  })
  return router
}
