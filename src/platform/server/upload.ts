import { t } from '../../i18n'
import { phone } from '../bridge/phone'
import type { Failure, Result } from '../result'
import { ownHeaders } from './client'
import { apiHost, storedCountry } from './hosts'
import { forThisLogin } from './session'

/** The phone sends the picture that it keeps under this path, and answers with the server's reply itself. */
export async function uploadAvatar(filePath: string): Promise<Result<{ filePath: string }, Failure>> {
  const picture = {
    method: 'post',
    // Spelt so by the server.
    url: `${apiHost(storedCountry())}/pro/account/user/avator`,
    header: ownHeaders(),
    contentType: 'image/png',
    filePathType: '1',
    filePath,
    timeout: '0',
  } as const
  const answer = await forThisLogin(() => phone.ask('network/updateFile', picture))
  if (!answer.ok) return answer
  const { status, msg, data } = answer.data
  if (status === 0) return { ok: true, data: data as { filePath: string } }
  return { ok: false, status, message: msg || t('actionIs_fail') }
}
