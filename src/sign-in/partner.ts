import { updateDeviceWifi } from '../devices/bound/wifiName'
import { updateSceneMonitorDevice4NewUser } from '../devices/scene/scene'
import { t } from '../i18n'
import { withoutPrefix } from '../people/accountName'
import type { Login, Person, WhileWanted } from '../people/signIn'
import type { Failure, Result } from '../platform/result'
import { api, type Caller } from '../platform/server/client'
import type { BoundDevice } from '../platform/server/deviceRecords'
import { storedCountry } from '../platform/server/hosts'
import { cookieText } from '../platform/server/session'
import type { Moment } from '../platform/time/moment'
import { useRoot } from '../store/root'

/**
 * The user of the other side of the mattress. Their requests don't change the login of the phone's user. `as`: the
 * sender of requests after the partner has logged in.
 */
export function newPartner(whileWanted: WhileWanted): Person & { as(login: Login): Caller } {
  /** The one of the phone's user, with whom the partner shares the bed. */
  const ownCountry = () => storedCountry() ?? ''
  let countryCode = ownCountry()
  return {
    options: () => ({ whileWanted, as: { cookie: '', userId: '', countryCode } }),
    setCountry(found) {
      countryCode = found
    },
    resetCountry() {
      countryCode = ownCountry()
    },
    objectionTo(typed) {
      const { email, mobile } = useRoot().user
      return [email, withoutPrefix(mobile)].includes(typed) ? t('cannot_bind_both_sides') : undefined
    },
    as: ({ cookie, record }) => ({ cookie: cookieText(cookie), userId: record.user.userId, countryCode }),
  }
}

/** Binds a side of the mattress to the partner's account, and makes it their main monitor. */
export async function bindSide(side: BoundDevice, as: Caller, isInTime: Moment): Promise<Result<unknown, Failure>> {
  // Don't send the firmware data, nor the snoring setting of the phone's user.
  const { upgradeInfo: _, ...bed } = side
  const bound = await api.bindDevice({ ...bed, snoreFlag: 0 }, { as, isInTime })
  if (!bound.ok) return bound
  updateSceneMonitorDevice4NewUser(side, as)
  updateDeviceWifi(side)
  return bound
}
