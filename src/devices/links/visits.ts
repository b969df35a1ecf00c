type Visit<Client> = (client: Client) => () => void

/** What goes on between the page and a device for as long as the device is within reach. */
export function visits<Client>() {
  const planned = new Set<{ visit: Visit<Client>; leave?: () => void }>()
  let host: Client | undefined

  function leaveAll() {
    host = undefined
    for (const entry of planned) {
      entry.leave?.()
      entry.leave = undefined
    }
  }

  return {
    begin(client: Client) {
      host = client
      for (const entry of planned) entry.leave = entry.visit(client)
    },
    end: leaveAll,
    /** Begins now if the device is there, and anew each time that it comes back. Answers the undo. */
    whileConnected(visit: Visit<Client>) {
      const entry = { visit, leave: host && visit(host) }
      planned.add(entry)
      return () => {
        planned.delete(entry)
        entry.leave?.()
      }
    },
  }
}
