/** Keys that screens use but no catalogue has, with the catalogue's key of the same text. */
export const otherNames = {
  connect_438B_bt: 'connect_ql438b_bt',
  battery_full: 'fully_charged',
  dowload_music_continue: 'notify_turn_on',
  fjr350_install__tips: 'confirm_ql438b_connect_power',
  Sleeping_music_06: 'default_sleephelp_music_name',
  device_name_wakeup: 'RV2260-7_pname',
  ql461_device_name: 'QL461_pname',
  ql461a_device_name: 'QL461A_pname',
  ql461e_device_name: 'QL461E_pname',
  ql471a_device_name: 'QL471A_pname',
}
