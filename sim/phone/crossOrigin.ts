import type { Phone } from './phone'

/** The request headers that the server allows for other origins (CORS). */
const HEADERS = ['s-sid', 's-channelid', 'accept-language', 'accept']

/** The browser's check: a request with a header or method that the server doesn't allow is not sent. */
function mayAsk({ method, headers }: Request, errors: string[]): boolean {
  const forbidden = [...headers.keys()].map((name) => name.toLowerCase()).filter((name) => !HEADERS.includes(name))
  if (method !== 'GET') forbidden.push(method)
  if (forbidden.length) errors.push(`a page of another origin may not send ${forbidden.join(', ')}`)
  return !forbidden.length
}

/** A request that the page sends itself, not through the phone. The browser's cross-origin rules apply. */
export function fetchAcross({ switches, world }: Phone, request: Request): Promise<Response> {
  return new Promise((resolve, reject) => {
    const failed = () => reject(new TypeError('Failed to fetch'))
    if (!switches.network || !mayAsk(request, world.errors)) return failed()
    request.signal.addEventListener('abort', () => reject(request.signal.reason))
    const { url, headers } = request
    const param = Object.fromEntries(new URL(url).searchParams)
    const web = { method: 'get' as const, url, header: Object.fromEntries(headers), param, contentType: 1 }
    world.server.receive(web, ({ status, data }) => {
      resolve(new Response(typeof data === 'string' ? data : JSON.stringify(data), { status }))
    })
  })
}
