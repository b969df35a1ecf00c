/** Names that screens ask for and no catalogue holds, with the catalogue's name for the same text. */
export const otherNames = {
  connect_438B_bt: 'connect_ql438b_bt',
  battery_full: 'fully_charged',
  dowload_music_continue: 'notify_turn_on',
  fjr350_install__tips: 'confirm_ql438b_connect_power',
  device_name_wakeup: 'RV2260-7_pname',
  ql461_device_name: 'QL461_pname',
  ql461a_device_name: 'QL461A_pname',
  ql461e_device_name: 'QL461E_pname',
  ql471a_device_name: 'QL471A_pname',
}

/**
 * The keys that each row must have. Their union makes the compiler reject a row that lacks one of
 * them, while the intersection with `Record<string, string>` lets a row hold more, as the Chinese
 * ones do with `tips` or `ok`. The rows themselves have plain string keys, so the compiler doesn't
 * notice if a whole language is absent: a new catalogue needs its row added by hand. Rows go by
 * catalogue and not by locale. That is why there is `zh_hk` but no `zh_tw`: in `languages`,
 * "zh-tw" names `zh_hk` as its catalogue.
 */
type Added = 'wrong_number' | 'page_loading' | 'page_load_failed' | 'page_reload'

/** Texts beside the catalogues, by catalogue. The Chinese rows hold the best-known words until their catalogue does. */
export const supplement: Record<string, Record<Added, string> & Record<string, string>> = {
  en_us: {
    wrong_number: 'Incorrect Phone Number',
    page_loading: 'Loading…',
    page_load_failed: 'The page could not be loaded',
    page_reload: 'Reload',
  },
  zh_cn: {
    wrong_number: '手机号码格式错误',
    page_loading: '加载中...',
    page_load_failed: '页面加载失败',
    page_reload: '重新加载',
    tips: '提示',
    ok: '确定',
    give_up: '取消',
    requst_timeout: '超时',
    actionIs_fail: '操作失败',
  },
  zh_hk: {
    wrong_number: '手機號碼格式錯誤',
    page_loading: '載入中...',
    page_load_failed: '頁面載入失敗',
    page_reload: '重新載入',
    tips: '提示',
    ok: '確定',
    give_up: '取消',
    requst_timeout: '逾時',
    actionIs_fail: '操作失敗',
  },
  ja: {
    wrong_number: '電話番号が正しくありません',
    page_loading: '読み込み中…',
    page_load_failed: 'ページを読み込めませんでした',
    page_reload: '再読み込み',
  },
  ko: {
    wrong_number: '전화번호가 올바르지 않습니다',
    page_loading: '불러오는 중…',
    page_load_failed: '페이지를 불러오지 못했습니다',
    page_reload: '새로고침',
  },
  cs: {
    wrong_number: 'Nesprávné telefonní číslo',
    page_loading: 'Načítání…',
    page_load_failed: 'Stránku se nepodařilo načíst',
    page_reload: 'Načíst znovu',
  },
  de: {
    wrong_number: 'Falsche Telefonnummer',
    page_loading: 'Wird geladen…',
    page_load_failed: 'Die Seite konnte nicht geladen werden',
    page_reload: 'Neu laden',
  },
  es: {
    wrong_number: 'Número de teléfono incorrecto',
    page_loading: 'Cargando…',
    page_load_failed: 'No se pudo cargar la página',
    page_reload: 'Volver a cargar',
  },
  fr: {
    wrong_number: 'Numéro de téléphone incorrect',
    page_loading: 'Chargement…',
    page_load_failed: "La page n'a pas pu être chargée",
    page_reload: 'Recharger',
  },
  it: {
    wrong_number: 'Numero di telefono errato',
    page_loading: 'Caricamento…',
    page_load_failed: 'Impossibile caricare la pagina',
    page_reload: 'Ricarica',
  },
  nl: {
    wrong_number: 'Onjuist telefoonnummer',
    page_loading: 'Laden…',
    page_load_failed: 'De pagina kon niet worden geladen',
    page_reload: 'Opnieuw laden',
  },
  pt: {
    wrong_number: 'Número de telefone incorreto',
    page_loading: 'A carregar…',
    page_load_failed: 'Não foi possível carregar a página',
    page_reload: 'Recarregar',
  },
  ru: {
    wrong_number: 'Неверный номер телефона',
    page_loading: 'Загрузка…',
    page_load_failed: 'Не удалось загрузить страницу',
    page_reload: 'Обновить',
  },
  tr: {
    wrong_number: 'Telefon numarası hatalı',
    page_loading: 'Yükleniyor…',
    page_load_failed: 'Sayfa yüklenemedi',
    page_reload: 'Yeniden yükle',
  },
}
