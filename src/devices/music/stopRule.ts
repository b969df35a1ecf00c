import { api } from '../../platform/server/client'
import { useRoot } from '../store/root'
import { assistTimerManager } from './assistTimer'

/** Minutes after which the music ends if nobody was found asleep. */
export const LONGEST = 45

/** From now on the music of the phone has its time. */
export function keepTime() {
  const { sleepFlag, sleepAidTime } = useRoot().sleepConfig
  assistTimerManager.restartTimer(60 * (sleepFlag ? LONGEST : sleepAidTime), sleepFlag)
}

/** How the phone ends its music from now on, whether or not the server hears of it. */
export function changeStopRule(change: { sleepFlag?: boolean; sleepAidTime?: number }) {
  const store = useRoot()
  const rule = { ...store.sleepConfig, ...change }
  store.sleepConfig = rule
  keepTime()
  const flag = rule.sleepFlag ? 1 : 0
  api.configurePhone({
    deviceId: store.user.userId,
    sleepAidingflag: flag,
    musicFlag: flag,
    smartStopFlag: flag,
    musicSeqid: store.musicInfo.musicId,
    aidingTime: rule.sleepAidTime,
  })
}
