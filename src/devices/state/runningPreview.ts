import { ref, shallowRef } from 'vue'

/** Milliseconds in which a device may still be starting a preview. */
const STARTING = 3000

/** The kit names the fields for what a device does "…Status". The scent has timers of its own. */
const isActivity = (name: string) => name.endsWith('Status') && name !== 'aromaStatus'

/** A preview that the app has begun. */
interface Begun {
  /** Epoch milliseconds. */
  at: number
  /** It is only a light: it doesn't matter which sound the device plays. */
  isSilent: boolean
  /** The device may have got its start. */
  isSent: boolean
  /** A report has told of it. */
  wasTold: boolean
  /** What the device did once it had started. */
  first?: string[]
  /** The number of commands for which the device's own push is still to come. Over a bad connection it is slow. */
  echoes: number
}

/** What a device does, without details such as a colour. */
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
  /** `undefined` once it has ended. */
  const begun = shallowRef<Begun>()
  /** The last report tells of one, whoever has begun it. */
  const isTold = ref(false)
  let isAlone = false
  let tryAgain: (() => unknown) | undefined

  const isOn = () => Boolean(begun.value) || isTold.value
  const isStarting = ({ at }: Begun) => Date.now() - at < STARTING

  /** Something else has happened on the device: it doesn't show the preview alone any more, or not at all. */
  function noteOther(isOver: boolean) {
    isAlone = false
    if (isOver) begun.value = undefined
  }

  /** Compares what the device does now with the preview alone. */
  function compare(preview: Begun, now: string[]) {
    if (!preview.first || (isStarting(preview) && now.length)) preview.first = now
    const { first, wasTold } = preview
    const left = now.filter((one) => first.includes(one))
    const isSame = left.length === first.length && left.length === now.length
    // Without its light, for example, it is still on. Anything new has taken its place, such as an alarm that rings.
    if (!isSame) noteOther(!wasTold && (!left.length || left.length < now.length))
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
    begin({ isSilent = false }: { isSilent?: boolean }, sent = false) {
      if (!isOn()) isAlone = true
      const { isSent = false, echoes = 0 } = begun.value ?? {}
      begun.value = {
        at: Date.now(),
        isSilent,
        isSent: isSent || sent,
        wasTold: false,
        echoes: echoes + Number(sent),
      }
      tryAgain = undefined
    },
    /** The device didn't get its start. An earlier preview may still be on. */
    fail: () => begun.value?.isSent || noteOther(true),
    /** Without a preview, the command that ends it would only switch off the user's light. */
    needsEnd: () => begun.value?.isSent || isTold.value,
    /** `again`: the device hasn't answered the command that ends it, and this repeats the command. */
    end(again?: () => unknown) {
      if (!again) begun.value = undefined
      tryAgain = again
    },
    /** Call this when the device is connected again. */
    endIfLeft() {
      if (isOn()) tryAgain?.()
    },
    /** Call this for each report. */
    read(reported: Reported) {
      isTold.value = tells(reported)
      const { value: preview } = begun
      if (!preview) return
      preview.wasTold ||= isTold.value
      compare(preview, activities(reported, preview.isSilent))
      if (preview.wasTold && !isTold.value) begun.value = undefined
    },
    /**
     * Call this for each push if the reports don't tell of a sound that is tried out. Then a push means that something
     * else has begun, unless it is about the app's own command.
     */
    hear(isOwn: boolean) {
      const { value: preview } = begun
      if (!preview) return
      const isEcho = isOwn || preview.echoes > 0
      if (preview.echoes) preview.echoes--
      if (!preview.wasTold && !isEcho && !isStarting(preview)) noteOther(true)
    },
  }
}
