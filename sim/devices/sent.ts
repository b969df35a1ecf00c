/** What a device was asked to do. A test reads it; secrets are not kept. */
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

/** What a device keeps of what it was told; the call that brought it had more. */
export const plain = <Told>(told: Told): Told => JSON.parse(JSON.stringify(told))
