import type { UploadRequest } from '../../src/platform/bridge/topics'
import { env } from '../../src/platform/config'
import { Refused } from '../faults'
import type { Region } from './accounts'

const regions: Record<string, Region | undefined> = {
  [env.kelvanorHost.CN]: 'CN',
  [env.kelvanorHost.OTHER]: 'OTHER',
  [env.applogHost]: 'OTHER',
}

/** One request as the server reads it: every field is a text, objects are JSON. */
export interface Asked {
  region: Region
  /** What the path needs: to read a field that wasn't sent refuses the request. */
  fields: Record<string, string>
  /** What was sent, for fields that may be missing. */
  given: Record<string, string | undefined>
  /** By names in small letters. */
  header: Record<string, string | undefined>
  /** Header lines of the answer. */
  reply: Record<string, string>
}

/** Form fields, as the phone sends them: what is absent stays out, null becomes empty. */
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
  if (!region) errors.push(`nobody answers at ${origin}`)
  const given = formFields(param)
  return { region: region ?? 'OTHER', given, fields: needed(given), header: smallLetters(header), reply: {} }
}

/** A field that holds a list or an object. */
export function readJson<T>({ fields }: Asked, name: string): T {
  try {
    return JSON.parse(fields[name])
  } catch {
    throw new Refused(1005, name)
  }
}
