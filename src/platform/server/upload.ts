import { phone } from '../bridge/phone'
import { id, record } from '../read'
import type { Failure, Result } from '../result'
import { ownHeaders, readReply } from './client'
import { apiHost, storedCountry } from './hosts'
import { forThisLogin } from './session'

const picture = record({ filePath: id })

/** The phone sends the picture that it keeps under this path, and answers with the server's reply itself. */
export async function uploadAvatar(filePath: string): Promise<Result<{ filePath: string }, Failure>> {
  const upload = {
    method: 'post',
    // Spelt so by the server.
    url: `${apiHost(storedCountry())}/pro/account/user/avator`,
    header: ownHeaders(),
    contentType: 'image/png',
    filePathType: '1',
    filePath,
    timeout: '0',
  } as const
  const answer = await forThisLogin(() => phone.ask('network/updateFile', upload))
  return answer.ok ? readReply(answer.data, picture) : answer
}
