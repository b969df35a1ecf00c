import { t } from '../../i18n'
import type { WebAnswer, WebRequest } from '../bridge/topics'
import type { Failure, Result } from '../result'

const asFields = (param: object = {}) =>
  new URLSearchParams(Object.entries(param).map(([name, value]) => [name, String(value)]))

/** In a desktop browser, without a phone app, the page itself sends the request, to its own origin. */
export async function askFromPage(web: WebRequest, path: string): Promise<Result<WebAnswer, Failure>> {
  const fields = asFields(web.param)
  const { Cookie: _, 'S-userId': __, ...headers } = web.header
  try {
    const reply = await fetch(web.method === 'get' ? `${path}?${fields}` : path, {
      method: web.method,
      headers: { ...headers, 'Cache-Control': 'no-cache' },
      body: web.method === 'get' ? undefined : fields,
    })
    return { ok: true, data: { status: reply.status, data: await reply.json() } }
  } catch {
    return { ok: false, status: -4, message: t('login_fail') }
  }
}
