import { fetchAcross } from '../phone/crossOrigin'
import type { Phone } from '../phone/phone'

/** Web addresses lead to the simulated server, as through the phone; the page's own files come from where it came from. */
export function fetchFor(page: Window & typeof globalThis, phone: Phone): typeof fetch {
  const own = page.fetch.bind(page)
  return async (input, init) => {
    const request = new page.Request(input, init)
    return new URL(request.url).origin === page.location.origin ? own(request) : fetchAcross(phone, request)
  }
}
