import type { UploadRequest } from '../../src/platform/bridge/topics'
import { env } from '../../src/platform/config'
import { Refused } from '../faults'
import type { Region } from './accounts'

const regions: Record<string, Region | undefined> = {
  [env.kelvanorHost.CN]: 'CN',
  [env.kelvanorHost.OTHER]: 'OTHER',
  [env.applogHost]: 'OTHER',
}

/** A request as the server reads it. Every field is a text, and objects are JSON. */
export interface Asked {
  region: Region
  /** Required fields: reading one that wasn't sent refuses the request. */
  fields: Record<string, string>
  /** Optional fields. */
  given: Record<string, string | undefined>
  /** By lower-case names. */
  header: Record<string, string | undefined>
  /** The headers of the answer. */
  reply: Record<string, string>
}

/** The form fields that the phone sends: `undefined` is left out, and null becomes an empty text. */
function formFields(param: object = {}): Record<string, string> {
  const given = Object.entries(param).filter(([, value]) => value !== undefined)
  const asText = (value: unknown) => (typeof value === 'object' ? JSON.stringify(value) : String(value))
  return Object.fromEntries(given.map(([name, value]) => [name, value === null ? '' : asText(value)]))
}

const needed = (given: Record<string, string>) =>
  new Proxy(given, {
    get(target, name: string) {
      if (!(name in target)) throw new Refused(1005, name)
      return target[name]
    },
  })

const smallLetters = (header: Record<string, string>) =>
  Object.fromEntries(Object.entries(header).map(([name, value]) => [name.toLowerCase(), value]))

export function readRequest({ url, header, param }: UploadRequest, errors: string[]): Asked {
  const { origin } = new URL(url)
  const region = regions[origin]
  if (!region) errors.push(`there is no server ${origin}`)
  const given = formFields(param)
  return { region: region ?? 'OTHER', given, fields: needed(given), header: smallLetters(header), reply: {} }
}

/** Reads a field that contains a list or an object. */
export function readJson<T>({ fields }: Asked, name: string): T {
  try {
    return JSON.parse(fields[name])
  } catch {
    throw new Refused(1005, name)
  }
}
