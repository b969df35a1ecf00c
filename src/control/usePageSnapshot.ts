import { onBeforeRouteLeave } from 'vue-router'
import { ask } from '../ui/alerts/ask'
import { loading } from '../ui/components/loading'
import { goBack } from '../ui/navigation'

const unsaved = { content: 'content_modify_save', confirm: 'save', cancel: 'no_save', closeOnClickModal: true }

interface EditedPage {
  /** What the page edits; nothing until it is loaded. */
  formData: () => unknown
  /** Tells whether it worked, and the user why not. */
  save: () => Promise<boolean>
  /** What was there before, where the user comes back to changes that were made already. */
  before?: unknown
  /** The paths of pages from which the user comes back to go on. */
  goesOnAt?: (string | undefined)[]
}

/** Whoever leaves a page with changes is asked whether to save them. */
export function usePageSnapshot({ formData, save, before = formData(), goesOnAt = [] }: EditedPage) {
  const current = () => JSON.stringify(formData())
  let saved = JSON.stringify(before)
  let asking = false
  let busy = false

  /** What the page shows is what the device has. */
  function saveDataSnapshot() {
    saved = current()
  }

  function leave() {
    saveDataSnapshot()
    goBack()
  }

  /** Once, however often it is tapped. */
  async function leaveAfter(work: () => Promise<boolean>) {
    if (busy) return
    busy = true
    loading.open()
    const done = await work()
    loading.close()
    busy = false
    if (done) leave()
  }
  const saveData = () => leaveAfter(save)

  async function askToSave() {
    asking = true
    const answer = await ask(unsaved)
    if (answer === 'confirm') await saveData()
    if (answer === 'cancel') leave()
    asking = false
  }

  onBeforeRouteLeave((to) => {
    if (goesOnAt.includes(to.path) || current() === saved) return true
    // What is being saved needs no question.
    if (!asking && !busy) askToSave()
    return false
  })

  return { saveDataSnapshot, saveData, leaveAfter, leave }
}
