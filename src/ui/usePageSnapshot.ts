import { onBeforeRouteLeave } from 'vue-router'
import { t } from '../i18n'
import { loading } from './components/loading'
import { messageBox } from './components/messageBox'
import { goBack } from './navigation'

const askToSave = () =>
  messageBox.confirm({
    title: '',
    message: t('content_modify_save'),
    showCancelButton: true,
    cancelButtonText: t('no_save'),
    confirmButtonText: t('save'),
  })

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

  async function ask() {
    asking = true
    const answer = await askToSave()
    if (answer === 'confirm') await saveData()
    else leave()
    asking = false
  }

  onBeforeRouteLeave(() => {
    if (current() === saved) return true
    if (!asking) ask()
    return false
  })

  return { saveDataSnapshot, saveData }
}
