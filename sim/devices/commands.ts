/** The phone at the other end of a socket or a Bluetooth connection. */
export interface PhoneEnd {
  /** Its login at the device server. */
  readonly login?: { channelCode: number }
  /** Receives a push message. `name` is the registration whose callbacks get it. */
  hear(name: string, push: unknown[]): void
  /** The connection is closed. */
  down(): void
}

/**
 * The registrations of a kit object, with the arguments of their callbacks. Their names begin with `regist` or
 * `register`.
 */
export type PushesOf<Api> = {
  [Name in keyof Api as Name extends `regist${string}` ? Name : never]: Api[Name] extends (
    hear: infer Hear,
    ...more: never[]
  ) => unknown
    ? Heard<Hear>
    : never
}

type Heard<Hear> = Hear extends (...push: infer Push) => unknown
  ? Push
  : Hear extends { handler: (...push: infer Push) => unknown }
    ? Push
    : never

/**
 * Each registration with the operation that removes it. `null`: there is none, and a new callback replaces the last
 * one.
 */
export type Registrations<Api> = { [Name in keyof PushesOf<Api>]: keyof Api | null }

/** The operations of a kit object. They take one record, and answer through its `handler` or with a promise. */
type Operations<Api> = {
  [Name in Exclude<keyof Api, keyof PushesOf<Api>> as Api[Name] extends (record: infer Sent) => infer Promised
    ? [Sent, Promised] extends [{ handler: unknown }, unknown] | [unknown, Promise<unknown>]
      ? Name
      : never
    : never]: Api[Name]
}

type Does<Device, Sent, Answer, By> = (device: Device, sent: Sent, by: By) => Answer extends undefined ? void : Answer

type Work<Device, Operation, By> = Operation extends (record: infer Sent) => infer Promised
  ? Sent extends { handler: (code: number, answer: infer Answer) => void }
    ? Does<Device, Omit<Sent, 'handler'>, Answer, By>
    : Promised extends Promise<{ data: infer Answer }>
      ? Does<Device, Sent, Answer, By>
      : never
  : never

/** What a device does for each operation of its kit object. It throws `Refused` to refuse. */
export type Commands<Device, Api, By = PhoneEnd> = {
  [Name in keyof Operations<Api>]: Work<Device, Operations<Api>[Name], By>
}

/** All operations and push messages of a device through one kit object. */
export interface Family<Device, Api, Served extends keyof Api = never> {
  commands: Commands<Device, Omit<Api, Served>>
  registrations: Registrations<Api>
}

/** Answered by the device server itself, also for an offline device. */
export type ServerOperation = 'getDeviceOnlineStatus' | 'attendDeviceNetwork'
