import { fetchAcross } from '../phone/crossOrigin'
import type { Phone } from '../phone/phone'

/**
 * The page's `fetch`: requests to other origins go to the simulated server, and the page's own files to the real one.
 */
export function fetchFor(page: Window & typeof globalThis, phone: Phone): typeof fetch {
  const own = page.fetch.bind(page)
  return async (input, init) => {
    const request = new page.Request(input, init)
    return new URL(request.url).origin === page.location.origin ? own(request) : fetchAcross(phone, request)
  }
}
