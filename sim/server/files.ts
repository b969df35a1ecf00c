import { env } from '../../src/platform/config'
import avatar from './files/avatar.svg?no-inline'
import cat from './files/cat.svg?no-inline'
import night from './files/night.svg?no-inline'
import page from './files/page.html?url&no-inline'
import sea from './files/sea.svg?no-inline'

/** The browser loads pictures and pages itself, not from the simulated server. So they need real addresses. */
const here = (path: string) => new URL(path, globalThis.location.href).href

const pictures = { avatar, cat, night, sea }
export type Picture = keyof typeof pictures

/** The address of a picture, among the simulator's own files. */
export const pictureAddress = (picture: Picture) => here(pictures[picture])

export function pageAddress(name: string): string {
  const address = new URL(here(page))
  address.searchParams.set('page', name)
  return address.href
}

/** The address of a file that only phones and devices download. It contains the file's length. */
export const fileAddress = (name: string, length: number) => `${env.kelvanorHost.OTHER}/files/${length}/${name}`

/** 0 when there is no such file. */
export const fileLength = (address: string) => Number(/\/files\/(\d+)\//.exec(address)?.[1] ?? 0)

/** The content of such a file. It is the same each time. */
export function download(address: string): Uint8Array | undefined {
  const length = fileLength(address)
  return length ? new Uint8Array(length).map((_, place) => (place * 31) % 251) : undefined
}
