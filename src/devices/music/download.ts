import { t } from '../../i18n'
import { phone } from '../../platform/bridge/phone'
import type { Failure, Result } from '../../platform/result'
import { fileHeaders } from '../../platform/server/client'
import type { MusicTrack } from '../../platform/server/records'
import { useRoot } from '../../store/root'
import { trackFile, updatePlayList } from './player'

type Download = Promise<Result<unknown, Failure>>

/** The phone could not store the file. All other failures are reported as network problems. */
const NOT_STORED = -3

const running = new Map<number, Download>()

async function load({ seqid, filePath }: MusicTrack): Download {
  const { musicInfo } = useRoot()
  musicInfo.progress[seqid] = 0
  const stop = phone.on('file/download/progress', ({ id, progress }) => {
    if (id === seqid) musicInfo.progress[id] = progress
  })
  const answer = await phone.ask('file/download', {
    method: 'get',
    id: seqid,
    header: fileHeaders(filePath),
    sourceURL: filePath,
    param: {},
    contentType: '1',
    destinationPath: trackFile(seqid),
    rootPathType: '1',
    timeout: '1000',
  })
  stop()
  delete musicInfo.progress[seqid]
  if (!answer.ok) return answer.status === NOT_STORED ? answer : { ...answer, message: t('login_fail') }
  musicInfo.downloaded.push(seqid)
  updatePlayList()
  return answer
}

/** Downloads a track to the phone. Calls during a download share its answer. */
export function download(track: MusicTrack): Download {
  const { seqid } = track
  const answer = running.get(seqid) ?? load(track).finally(() => running.delete(seqid))
  running.set(seqid, answer)
  return answer
}
