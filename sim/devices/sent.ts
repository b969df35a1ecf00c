/** A command that a device has received, for tests. Passwords are removed. */
export interface Sent {
  at: number
  /** The user whose login sent it over the device server. */
  by?: number
  operation: string
  record: object
}

export function withoutSecrets(record: object): object {
  const fields = Object.entries(record).filter(([, value]) => typeof value !== 'function')
  return Object.fromEntries(fields.map(([name, value]) => [name, name === 'password' ? '***' : value]))
}

/** A copy of a command's data, without functions. */
export const plain = <Told>(told: Told): Told => JSON.parse(JSON.stringify(told))
