import { ref } from 'vue'
import { t } from '../../i18n'
import { isIOS } from '../../platform/launch'
import { useRoot } from '../../store/root'
import { ask } from '../../ui/alerts/ask'
import { toast } from '../../ui/components/toast'
import { openAppSettings } from '../appSettings'
import { type ALBUM, type CAMERA, setPersonIcon } from './avatar'

/** For iPhones: they don't ask again for a permission that was refused, so the user has to change the settings. */
async function offerSettings() {
  const answer = await ask({
    content: 'photo_no_detail',
    values: { value: t('Velorenta') },
    confirm: 'dowload_music_continue',
    cancel: 'give_up',
  })
  if (answer === 'confirm') openAppSettings()
}

/** Changes the user's picture, from the camera or the album. */
export function usePicture() {
  const choosing = ref(false)

  async function take(source: typeof CAMERA | typeof ALBUM) {
    choosing.value = false
    const picture = await setPersonIcon(source)
    if (picture === 'refused') {
      if (isIOS) offerSettings()
    } else if (picture?.ok) useRoot().user.avatar = picture.data.filePath
    else if (picture) toast(picture.message)
  }

  return { choosing, take }
}
