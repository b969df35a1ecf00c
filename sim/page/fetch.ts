import type { World } from '../world'

/** Web addresses lead to the simulated server, as through the phone; the page's own files come from where it came from. */
export function fetchFor(page: Window & typeof globalThis, world: World): typeof fetch {
  const own = page.fetch.bind(page)
  return (input, init) => {
    const request = new page.Request(input, init)
    return new URL(request.url).origin === page.location.origin ? own(request) : world.server.fetch(request)
  }
}
