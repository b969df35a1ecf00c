import { ref } from 'vue'
import { isLogOpen, openLog } from '../../platform/log'
import { uploadLog } from '../../platform/server/upload'
import { ask } from '../../ui/alerts/ask'
import { toast } from '../../ui/components/toast'
import { useRequest } from '../../ui/useRequest'

/** So many taps open the log. Only the maker's support tells users about it. */
const TAPS = 10

/** The click of a tap comes after its `pointerup`. A question that opened before it would be answered by it. */
const clicked = () => new Promise((resolve) => window.addEventListener('click', resolve, { capture: true, once: true }))

/** The log for the app's maker. It is switched on with many taps, and stays on after a restart. */
export function useLog() {
  const isOpen = ref(isLogOpen())
  const { request } = useRequest()
  let taps = 0

  function turn(on: boolean) {
    openLog(on)
    isOpen.value = on
  }

  async function countTap() {
    if (++taps < TAPS) return
    taps = 0
    await clicked()
    if ((await ask({ content: 'open_log', cancel: 'no' })) === 'confirm') turn(true)
  }

  async function send() {
    const sent = await request(uploadLog())
    if (sent.ok) toast('上传成功')
  }

  return { isOpen, countTap, turn, send }
}
