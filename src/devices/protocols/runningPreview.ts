import { ref } from 'vue'
import { PREVIEW_TIME } from '../capabilities/controls'

/** What a device does, without details such as a colour. The kit names these fields "…Status". */
const activities = (reported: object) =>
  Object.entries(reported).filter(([name, value]) => name.endsWith('Status') && value)

/**
 * The preview that the app has begun on a device. What the device does then isn't the user's choice. The device's own
 * key, an alarm or another phone may end it. `tells`: whether a report says that it is the preview of an alarm.
 */
export function runningPreview<Reported extends object>(tells: (reported: Reported) => boolean) {
  /** Epoch milliseconds; 0 once it has ended. */
  const begun = ref(0)
  /** The first report since it began. */
  let first: Reported | undefined
  let tryAgain: (() => unknown) | undefined
  /** The device may have got its start. */
  let isSent = false

  /** A preview that the device doesn't tell of counts as over after ten minutes. */
  const isOn = () => begun.value > 0 && (Date.now() - begun.value < PREVIEW_TIME || (!!first && tells(first)))

  function setOver() {
    begun.value = 0
    isSent = false
  }

  return {
    /** Reactive. */
    get isOn() {
      return isOn()
    },
    /** Call this when the user starts it, and again when the command is `sent`. */
    begin(sent = false) {
      begun.value = Date.now()
      first = undefined
      isSent ||= sent
    },
    /** The device didn't get its start. An earlier preview may still be on. */
    fail() {
      if (!isSent) begun.value = 0
    },
    /** Without a preview, the command that ends it would only switch off the user's light. */
    needsEnd: (reported?: Reported) => isSent || (!!reported && tells(reported)),
    /** `again`: the device hasn't answered the command that ends it, and this repeats the command. */
    end(again?: () => unknown) {
      if (!again) setOver()
      tryAgain = again
    },
    /** Call this when the device is connected again. */
    endIfLeft() {
      if (isOn()) tryAgain?.()
    },
    /** Compares a report with the first one. */
    compare(reported: Reported) {
      first ??= reported
      if (activities(first).some(([name, value]) => reported[name as keyof Reported] !== value)) setOver()
    },
  }
}
