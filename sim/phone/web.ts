import type { UploadRequest } from '../../src/platform/bridge/topics'
import { Refused } from '../faults'
import { sha256 } from '../sha256'
import type { Phone } from './phone'
import type { SomeAnswers } from './topics'

const TIMED_OUT = -2
const NO_NETWORK = -4

/** A web request by the phone. Without network it fails at once. */
function send(phone: Phone, request: UploadRequest) {
  if (!phone.reachesInternet) throw new Refused(NO_NETWORK)
  return new Promise<{ status: number; data: unknown; header?: Record<string, string> }>((resolve, reject) => {
    const seconds = Number(request.timeout ?? 60) || 60
    const timer = phone.world.clock.setTimeout(() => reject(new Refused(TIMED_OUT)), seconds * 1000)
    phone.world.server.receive(request, (reply) => {
      phone.world.clock.clearTimeout(timer)
      resolve(reply)
    })
  })
}

/** Uploads a file that the phone has, and returns only the body of the server's reply. */
const upload = (file: (phone: Phone) => object) => async (request: UploadRequest, phone: Phone) =>
  (await send(phone, { ...request, param: file(phone) })).data as { status: number; msg?: string; data?: unknown }

/** The signature of a request. The page only passes it on, and the server checks it. */
function sign(data: string, phone: Phone) {
  const S_MNJZI = String(Math.floor(phone.world.clock.now() / 1000))
  return { S_MNJZI, S_QJXIQ: sha256(`${data}|${S_MNJZI}`) }
}

export const web = {
  'network/status': (_, phone) => ({ status: phone.switches.network }),
  'network/data': (request, phone) => send(phone, request),
  'network/updateFile': upload(({ picture }) => ({ picture })),
  'network/uploadLog': upload(({ log }) => ({ log })),
  'other/getUUID': (_, phone) => ({ UUID: phone.memory.uuid }),
  'data/verify/login': ({ data }, phone) => sign(data, phone),
  'data/verify/securityCode': ({ data }, phone) => ({ ...sign(data, phone), S_CTXOQ: data }),
} satisfies SomeAnswers
