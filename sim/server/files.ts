import { env } from '../../src/platform/config'
import avatar from './files/avatar.svg?no-inline'
import cat from './files/cat.svg?no-inline'
import night from './files/night.svg?no-inline'
import page from './files/page.html?url&no-inline'
import sea from './files/sea.svg?no-inline'

/** The server's hosts exist only in the simulated world, but a browser loads pictures and pages by itself. */
const here = (path: string) => new URL(path, globalThis.location.href).href

const pictures = { avatar, cat, night, sea }
export type Picture = keyof typeof pictures

/** Where the app finds a picture of the server: with the simulator's own files. */
export const pictureAddress = (picture: Picture) => here(pictures[picture])

export function pageAddress(name: string): string {
  const address = new URL(here(page))
  address.searchParams.set('page', name)
  return address.href
}

/** A file that phones and devices fetch, never a browser. Its length stands in its address. */
export const fileAddress = (name: string, length: number) => `${env.kelvanorHost.OTHER}/files/${length}/${name}`

/** Nothing where there is no such file. */
export const fileLength = (address: string) => Number(/\/files\/(\d+)\//.exec(address)?.[1] ?? 0)

/** What stands at such an address: the same bytes each time. */
export function download(address: string): Uint8Array | undefined {
  const length = fileLength(address)
  return length ? Uint8Array.from({ length }, (_, place) => (place * 31) % 251) : undefined
}
