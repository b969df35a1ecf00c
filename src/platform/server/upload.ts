import { phone } from '../bridge/phone'
import type { UploadRequest } from '../bridge/topics'
import { env } from '../config'
import { id, noData, type Reader, record } from '../read'
import { logged, ownHeaders, type Reply, readReply } from './client'
import { apiHost, storedCountry } from './hosts'
import { withValidLogin } from './renewal'
import { forThisLogin } from './session'

/** Seconds. */
const TIMEOUT = 60

/** The phone uploads one of its files, and answers with the body of the server's reply. */
async function upload<T>(
  topic: 'network/updateFile' | 'network/uploadLog',
  file: Pick<UploadRequest, 'url' | 'contentType'> & Partial<UploadRequest>,
  read: Reader<T>,
): Promise<Reply<T>> {
  const send = async () => {
    const answer = await phone.ask(topic, { method: 'post', header: ownHeaders(), timeout: TIMEOUT, ...file })
    return logged(topic, answer.ok ? readReply(answer.data, read) : answer)
  }
  return forThisLogin(() => withValidLogin(send))
}

/** Uploads a new picture of the user from this path on the phone. Returns its address on the server. */
export const uploadAvatar = (filePath: string) =>
  upload(
    'network/updateFile',
    {
      // The spelling is the server's.
      url: `${apiHost(storedCountry())}/pro/account/user/avator`,
      contentType: 'image/png',
      filePathType: '1',
      filePath,
      timeout: '0',
    },
    record({ filePath: id }),
  )

/** Uploads the phone's log of the app. */
export const uploadLog = () =>
  upload('network/uploadLog', { url: `${env.applogHost}/api/v1/log/upload`, contentType: 'application/zip' }, noData)
