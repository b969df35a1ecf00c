import type { MonitorTcpApi } from '../../src/platform/kit/monitorTcpApi'
import type { Registration } from '../../src/platform/kit/tcpApi'

/** The operations of a kit object: they take one record and answer through its `handler`. */
export type Operations<Api> = {
  [Name in keyof Api as Api[Name] extends (record: infer Sent) => void
    ? Sent extends { handler: unknown }
      ? Name
      : never
    : never]: Api[Name]
}

type Work<Device, Operation, By> = Operation extends (record: infer Sent) => void
  ? Sent extends { handler: (code: number, answer: infer Answer) => void }
    ? (device: Device, sent: Omit<Sent, 'handler'>, by: By) => Answer extends undefined ? void : Answer
    : never
  : never

/** What a device does for each operation of its kit object. It refuses by throwing. */
export type Commands<Device, Api, By = undefined> = {
  [Name in keyof Operations<Api>]: Work<Device, Operations<Api>[Name], By>
}

/** What devices tell by themselves, by the name of the registration that hears it. */
export type PushesOf<Api> = {
  [Name in keyof Api as Api[Name] extends Registration<infer _> ? Name : never]: Api[Name] extends Registration<
    infer Push
  >
    ? Push
    : never
}
export type Pushes = PushesOf<MonitorTcpApi>

/** Each registration of a kit object, with the operation that removes it. */
export type Registrations<Api> = { [Name in keyof PushesOf<Api>]: keyof Api }

/** Answered by the device server itself, also for a device that is away. */
export type ServerOperation = 'getDeviceOnlineStatus' | 'attendDeviceNetwork'
