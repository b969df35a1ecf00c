import type { World } from '../world'

/** Web addresses lead to the simulated server, as through the phone; the page's own files come from where it came from. */
export function fetchFor(page: Window & typeof globalThis, world: World): typeof fetch {
  const own = page.fetch.bind(page)
  return async (input, init) => {
    const request = new page.Request(input, init)
    const { origin, searchParams } = new URL(request.url)
    if (origin === page.location.origin) return own(request)
    const body = new URLSearchParams(await request.text())
    const fields = Object.fromEntries([...searchParams, ...body])
    return new Promise((resolve) => {
      world.server.receive(
        {
          method: request.method.toLowerCase(),
          url: request.url,
          header: Object.fromEntries(request.headers),
          param: fields,
        } as never,
        ({ status, data, header }) => resolve(new page.Response(JSON.stringify(data), { status, headers: header })),
      )
    })
  }
}
