import { api } from '../../platform/server/client'
import { useRoot } from '../../store/root'
import { assistTimerManager } from './assistTimer'

/** Minutes after which the music ends if no sleep was detected. */
export const LONGEST = 45

/** The minutes that the user can choose for `sleepAidTime`. Its default is in the store. */
export const endChoices = { minutes: [15, 30, 45, 60] }

/** Restarts the timer that ends the phone's music. */
export function restartStopTimer() {
  const { sleepFlag, sleepAidTime } = useRoot().sleepConfig
  assistTimerManager.restartTimer(60 * (sleepFlag ? LONGEST : sleepAidTime), sleepFlag)
}

/** Changes when the phone's music ends. The change stays even if the server can't be reached. */
export function changeStopRule(change: { sleepFlag?: boolean; sleepAidTime?: number }) {
  const store = useRoot()
  const rule = { ...store.sleepConfig, ...change }
  store.sleepConfig = rule
  restartStopTimer()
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
