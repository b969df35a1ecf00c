import { ref, shallowRef, watch } from 'vue'
import type { Music } from '../../devices/capabilities/sleepAid'
import { t } from '../../i18n'
import type { MusicAlbum } from '../../platform/server/records'
import { useRoot } from '../../store/root'
import { toast } from '../../ui/components/toast'
import { useWhileOpen } from '../../ui/lifetime'

/** The albums of a device, from the server. If they don't load, it tries again when the phone is online again. */
export function useAlbums(music: Music | undefined) {
  const albums = shallowRef<MusicAlbum[]>([])
  const failed = ref(false)
  const whileOpen = useWhileOpen()
  const store = useRoot()

  async function load(from: Music) {
    failed.value = false
    const known = await whileOpen(from.albums())
    albums.value = known ?? []
    failed.value = !known
    if (!known) toast(t('login_fail'))
  }
  if (music) {
    load(music)
    watch(
      () => store.networkState,
      (isUp) => isUp && failed.value && load(music),
    )
  }
  return albums
}
