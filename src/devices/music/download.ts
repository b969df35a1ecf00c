import { t } from '../../i18n'
import { onForegroundChange, phone } from '../../platform/bridge/phone'
import { done, type Failure, type Result } from '../../platform/result'
import { fileHeaders } from '../../platform/server/client'
import type { MusicTrack } from '../../platform/server/records'
import { MS_PER_SECOND } from '../../platform/time/units'
import { useRoot } from '../../store/root'
import { Attempt } from '../attempt'
import { checkFiles, trackFile, updatePlayList } from './player'
import { isOnPhone } from './tracks'

type Download = Promise<Result<unknown, Failure>>

/** The phone could not store the file. All other failures are reported as network problems. */
const NOT_STORED = -3

/** Milliseconds without progress after the user's return. After that time the download has broken off. */
const SILENCE = 60 * MS_PER_SECOND
const BROKEN_OFF = { ok: false, status: -2, message: '' } as const

const running = new Map<number, Download>()

const ask = ({ seqid, filePath }: MusicTrack) =>
  phone.ask('file/download', {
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

async function load(track: MusicTrack): Download {
  const { seqid } = track
  const { musicInfo } = useRoot()
  const attempt = new Attempt()
  const ended = new Promise<typeof BROKEN_OFF>((resolve) => attempt.onEnd(() => resolve(BROKEN_OFF)))
  function note(progress: number) {
    musicInfo.progress[seqid] = progress
    attempt.removeLimit()
  }
  note(0)
  attempt.onEnd(phone.on('file/download/progress', ({ id, progress }) => id === seqid && note(progress)))
  /** On a locked phone the answer may have been lost. Otherwise it comes, however slow the network is. */
  async function look() {
    attempt.limit(SILENCE)
    await checkFiles()
    if (isOnPhone(track)) attempt.end()
  }
  attempt.onEnd(onForegroundChange((isHere) => isHere && look()))

  const answer = await Promise.race([ask(track), ended])
  attempt.end()
  delete musicInfo.progress[seqid]
  if (isOnPhone(track)) return done(undefined)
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
