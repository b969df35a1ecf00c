import { ref } from 'vue'
import { isLogOpen, openLog } from '../../platform/log'
import { uploadLog } from '../../platform/server/upload'
import { ask } from '../../ui/alerts/ask'
import { toast } from '../../ui/components/toast'
import { useRequest } from '../../ui/useRequest'

/** Only whoever helps a user with a problem knows of this door. */
const KNOCKS = 10

/** The log for the app's makers. It is switched on by many taps, and outlives a restart. */
export function useLog() {
  const isOpen = ref(isLogOpen())
  const { request } = useRequest()
  let knocks = 0

  function turn(on: boolean) {
    openLog(on)
    isOpen.value = on
  }

  async function knock() {
    if (++knocks < KNOCKS) return
    knocks = 0
    if ((await ask({ content: 'open_log', cancel: 'no' })) === 'confirm') turn(true)
  }

  async function send() {
    const sent = await request(uploadLog())
    if (sent.ok) toast('上传成功')
  }

  return { isOpen, knock, turn, send }
}
