import { onBeforeRouteLeave } from 'vue-router'
import { ask } from './alerts/ask'
import { loading } from './components/loading'
import { goBack } from './navigation'

const unsaved = { content: 'content_modify_save', confirm: 'save', cancel: 'no_save', closeOnClickModal: true }

interface EditedPage {
  /** What the page edits; nothing until it is loaded. */
  formData: () => unknown
  /** Tells whether it worked, and the user why not. */
  save: () => Promise<boolean>
}

/** Whoever leaves a page with changes is asked whether to save them. */
export function usePageSnapshot({ formData, save }: EditedPage) {
  const current = () => JSON.stringify(formData())
  let saved = current()
  let asking = false

  /** What the page shows is what the device has. */
  function saveDataSnapshot() {
    saved = current()
  }

  function leave() {
    saveDataSnapshot()
    goBack()
  }

  async function saveData() {
    loading.open()
    const done = await save()
    loading.close()
    if (done) leave()
  }

  async function askToSave() {
    asking = true
    if ((await ask(unsaved)) === 'confirm') await saveData()
    else leave()
    asking = false
  }

  onBeforeRouteLeave(() => {
    if (current() === saved) return true
    if (!asking) askToSave()
    return false
  })

  return { saveDataSnapshot, saveData }
}
