import { locale } from '../../i18n'
import { ask } from '../../platform/kit/ask'
import type { GreetedApi } from '../../platform/kit/lampsNearby'
import { secondsEastOfUtc, timestamp } from '../../platform/time/clock'
import { useRoot } from '../../store/root'
import type { MakeOnboarding } from '../onboarding/onboarding'

/** Tells a Bluetooth lamp its user. Returns whether the lamp has confirmed it. */
async function tellUser(api: GreetedApi): Promise<boolean> {
  const language = locale() === 'zh-cn' ? 0 : 1
  return (await ask(api, 'userInfo', { userId: Number(useRoot().userAccount.userId), language })).ok
}

/** Sets the lamp's clock, on which its alarms depend. */
export async function tellTime(api: Pick<GreetedApi, 'checkTime'>): Promise<boolean> {
  const clock = { timestamp: timestamp(), timezoneOffset: secondsEastOfUtc(), season: 0, seasonOffset: 0 } as const
  return (await ask(api, 'checkTime', { ...clock, _retryTimes: 2 })).ok
}

/** A new lamp needs both before it can be added. */
export const tellUserAndTime = async (api: GreetedApi) => (await tellUser(api)) && (await tellTime(api))

/** How a Bluetooth lamp is added. */
export const onboardingNearby =
  (api: () => GreetedApi): MakeOnboarding =>
  () => ({ api, infoCall: 'getSystemInfo', hasAddress: true, tellUser: () => tellUserAndTime(api()) })
