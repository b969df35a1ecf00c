import { updateDeviceWifi } from '../devices/bound/wifiName'
import type { BoundDevice } from '../devices/kinds/boundDevice'
import { updateSceneMonitorDevice4NewUser } from '../devices/scene/scene'
import { useRoot } from '../devices/store/root'
import { t } from '../i18n'
import { lastWord } from '../people/accountName'
import type { Failure, Result } from '../platform/result'
import { api, type Caller } from '../platform/server/client'
import { storedCountry } from '../platform/server/hosts'
import { cookieText } from '../platform/server/session'
import type { Hear, Login, Person } from './signIn'

/** Whoever sleeps on the other side of the mattress. Nothing that is asked for them touches the phone user's login. */
export interface Partner extends Person {
  /** Speaks for them once an account is open. */
  as(login: Login): Caller
}

export function newPartner(hear: Hear): Partner {
  let countryCode = storedCountry() ?? ''
  return {
    options: () => ({ hear, as: { cookie: '', userId: '', countryCode } }),
    liveIn(found) {
      countryCode = found
    },
    objectTo(typed) {
      const { email, mobile } = useRoot().user
      return [email, lastWord(mobile)].includes(typed) ? t('cannot_bind_both_sides') : undefined
    },
    as: ({ cookie, record }) => ({ cookie: cookieText(cookie), userId: record.user.userId, countryCode }),
  }
}

/** Gives a side of the mattress to the partner's account, where it becomes the monitor. */
export async function bindSide(side: BoundDevice, as: Caller): Promise<Result<unknown, Failure>> {
  // What the phone knows of firmware is nothing to bind, and its user's choice about snoring doesn't hold for the other side.
  const { upgradeInfo: _, ...bed } = side
  const bound = await api.bindDevice({ ...bed, snoreFlag: 0 }, { as })
  if (!bound.ok) return bound
  updateSceneMonitorDevice4NewUser(side, as)
  updateDeviceWifi(side)
  return bound
}
