import { computed, shallowRef } from 'vue'

/** Changes of the state that screens show, by subject: `{ light: { lit: true } }`. */
export type Changes<Shown> = { [Subject in keyof Shown]?: Partial<Shown[Subject]> }

/** A copy with these changes. */
function changed<Shown extends object>(shown: Shown, ...changes: Changes<Shown>[]): Shown {
  const all = { ...shown } as Record<string, object>
  for (const change of changes) {
    for (const [subject, part] of Object.entries(change)) all[subject] = { ...all[subject], ...(part as object) }
  }
  return all as Shown
}

/** A change that the user has requested since the device's last report. */
interface Requested<Shown> {
  subject: string
  /** The wanted state. Present until the device has answered. */
  wish?: Changes<Shown>
  /** What the device has confirmed of it, even if another command has replaced it since. */
  confirmed?: Changes<Shown>
  isSent?: true
}

/** What the user has changed since the device's last report, merged into that report. */
export function requestedChanges<Shown extends object>(reported: () => Shown) {
  /** In the order in which the user has requested them, since answers may come in another order. */
  const requests = shallowRef<Requested<Shown>[]>([])

  function update(some: Requested<Shown>[], change: (request: Requested<Shown>) => Partial<Requested<Shown>>) {
    for (const request of some) Object.assign(request, change(request))
    requests.value = requests.value.filter(({ confirmed, wish }) => confirmed || wish)
  }

  return {
    /** The report with the confirmed changes. */
    confirmed: computed(() => changed(reported(), ...requests.value.map(({ confirmed = {} }) => confirmed))),
    /** The report with all changes. */
    shown: computed(() =>
      changed(reported(), ...requests.value.flatMap(({ confirmed = {}, wish = {} }) => [confirmed, wish])),
    ),

    add(subject: string, wish: Changes<Shown>) {
      const request: Requested<Shown> = { subject, wish }
      requests.value = [...requests.value, request]
      return {
        /** Notes what the device has confirmed after one of several steps. */
        confirmStep: (done: Changes<Shown>) => update([request], () => ({ confirmed: done })),
        /** The device has answered, or the command was dropped. */
        end: () => update([request], () => ({ wish: undefined })),
      }
    },

    /**
     * Call this when a command is sent. Earlier ones about the same subject were merged into it. Returns a function
     * that notes that the device has confirmed them all.
     */
    send(subject: string) {
      const sent = requests.value.filter((request) => request.subject === subject && !request.isSent)
      update(sent, () => ({ isSent: true }))
      return () => update(sent, ({ confirmed = {}, wish = {} }) => ({ confirmed: changed(confirmed as Shown, wish) }))
    },

    /** For a new report, which contains all confirmed changes, and for a lost connection, which may undo them. */
    forgetConfirmed: () => update(requests.value, () => ({ confirmed: undefined })),
  }
}
