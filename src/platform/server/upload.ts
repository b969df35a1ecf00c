import { phone } from '../bridge/phone'
import type { UploadRequest } from '../bridge/topics'
import { env } from '../config'
import { id, nothing, type Reader, record } from '../read'
import { ownHeaders, type Reply, readReply } from './client'
import { apiHost, storedCountry } from './hosts'
import { forThisLogin } from './session'

/** Seconds. */
const PATIENCE = 60

/** The phone sends files of its own, and answers with the server's reply itself. */
async function upload<T>(
  topic: 'network/updateFile' | 'network/uploadLog',
  file: Pick<UploadRequest, 'url' | 'contentType'> & Partial<UploadRequest>,
  read: Reader<T>,
): Promise<Reply<T>> {
  const answer = await forThisLogin(() =>
    phone.ask(topic, { method: 'post', header: ownHeaders(), timeout: PATIENCE, ...file }),
  )
  return answer.ok ? readReply(answer.data, read) : answer
}

/** A new picture of the user, which the phone keeps under this path. Answers its address. */
export const uploadAvatar = (filePath: string) =>
  upload(
    'network/updateFile',
    {
      // Spelt so by the server.
      url: `${apiHost(storedCountry())}/pro/account/user/avator`,
      contentType: 'image/png',
      filePathType: '1',
      filePath,
      timeout: '0',
    },
    record({ filePath: id }),
  )

/** What the phone has written down of the app's work. */
export const uploadLog = () =>
  upload('network/uploadLog', { url: `${env.applogHost}/api/v1/log/upload`, contentType: 'application/zip' }, nothing)
