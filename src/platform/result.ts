/** The answer of an operation that the phone, a device or the server may refuse. */
export type Result<T, F = object> = { ok: true; data: T } | ({ ok: false } & F)

/**
 * Why it was refused. The server's numbers are positive, the phone's negative; the message is in the user's language.
 */
export interface Failure {
  status: number
  message: string
}

export const done = <T>(data: T) => ({ ok: true, data }) as const
