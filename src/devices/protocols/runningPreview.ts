import { ref } from 'vue'

/** Milliseconds in which a device may still be starting a preview. */
const STARTING = 3000

/** The kit names the fields for what a device does "…Status". The scent has timers of its own. */
const isActivity = (name: string) => name.endsWith('Status') && name !== 'aromaStatus'

/** What a device does, without details such as a colour. `isSilent`: it doesn't matter which sound it plays. */
function activities(reported: { musicStatus?: number; musicId?: number }, isSilent: boolean) {
  const now = Object.entries(reported).filter(([name, value]) => value && isActivity(name))
  return [...now, ...(!isSilent && reported.musicStatus ? [reported.musicId] : [])].map(String)
}

/**
 * The preview that a device shows. What the device does then isn't the user's choice. Its own key, an alarm or another
 * phone may end it. `tells`: whether a report says that it is the preview of an alarm. Of other previews a report only
 * tells what the device does.
 */
export function runningPreview<Reported extends object>(tells: (reported: Reported) => boolean) {
  /** Epoch milliseconds at which the app has begun it; 0 once it has ended. */
  const begun = ref(0)
  /** The last report tells of one, whoever has begun it. */
  const isTold = ref(false)
  /** A report has told of this one. */
  let wasTold = false
  let isAlone = false
  let isSilent = false
  /** What the device did once it had started. */
  let first: string[] | undefined
  let tryAgain: (() => unknown) | undefined
  /** The device may have got its start. */
  let isSent = false
  /** The number of commands for which the device's own push is still to come. Over a bad connection it is slow. */
  let echoes = 0

  const isOn = () => begun.value > 0 || isTold.value
  const isStarting = () => Date.now() - begun.value < STARTING

  function setOver() {
    begun.value = 0
    isSent = false
  }

  /** Compares what the device does now with the preview alone. */
  function compare(now: string[]) {
    if (!first || (isStarting() && now.length)) first = now
    const left = now.filter((one) => first?.includes(one))
    if (left.length === first.length && left.length === now.length) return
    isAlone = false
    // Without its light, for example, it is still on. Anything new has taken its place.
    if (!wasTold && (!left.length || left.length < now.length)) setOver()
  }

  return {
    /** Reactive. */
    get isOn() {
      return isOn()
    },
    /** Nothing else has happened on the device since the app has begun it. */
    get isAlone() {
      return isAlone
    },
    /** Call this when the user starts it, and again when the command is `sent`. */
    begin(order: { isSilent?: boolean }, sent = false) {
      if (!isOn()) {
        isAlone = true
        echoes = 0
      }
      if (sent) echoes++
      begun.value = Date.now()
      isSilent = order.isSilent ?? false
      wasTold = false
      first = undefined
      tryAgain = undefined
      isSent ||= sent
    },
    /** The device didn't get its start. An earlier preview may still be on. */
    fail() {
      if (isSent) return
      begun.value = 0
      isAlone = false
    },
    /** Without a preview, the command that ends it would only switch off the user's light. */
    needsEnd: () => isSent || isTold.value,
    /** `again`: the device hasn't answered the command that ends it, and this repeats the command. */
    end(again?: () => unknown) {
      if (!again) setOver()
      tryAgain = again
    },
    /** Call this when the device is connected again. */
    endIfLeft() {
      if (isOn()) tryAgain?.()
    },
    /** Call this for each report. */
    read(reported: Reported) {
      isTold.value = tells(reported)
      if (!begun.value) return
      wasTold ||= isTold.value
      compare(activities(reported, isSilent))
      if (wasTold && !isTold.value) setOver()
    },
    /**
     * Call this for each push if the reports don't tell of a sound that is tried out. Then a push means that something
     * else has begun, unless it is about the app's own command.
     */
    hear(isOwn: boolean) {
      const isEcho = isOwn || echoes > 0
      if (echoes) echoes--
      if (wasTold || isEcho || isStarting()) return
      isAlone = false
      setOver()
    },
  }
}
