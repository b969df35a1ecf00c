/** @type {Record<string, string | undefined>} */
const keys = {
  zh_hk: `
    wed_ thu_ fri_ sat_ sun_ mon_ tue_ min noise_unit heartrate_unit breathrate_unit humidity_unit temperature_unit
    seconds report_daily days pm report_weekly ok login loading hour light agree_conpany footin am report_monthly
    today yesterday jan general wake hrv stop_monitor start_monitor mon superb good bad deep hotspot_vey1
    sleep_score device_name_phone feb mar apr may jun jul aug sep oct nov dec bright_unit tips_reboot_title_
    last_week current_week best_sleep_Day average_waking_hours refreshing rv2260_5 velorenta temperature_unit_1
    bt_pin_code ble_name_rv2260 firmware_v FLAT alexa M2 Sleep_Tracking_Pad Velorenta td650w_ble_name vey_guide1
    firmwar_new_version forget_password td640b_ble_name tue wed thu fri sat sun M1 W540A_pname G730_pname
    QL438B_pname K650TVS-2_pname
  `,
  zh_cn: `
    wed_ thu_ fri_ sat_ sun_ mon_ tue_ min noise_unit heartrate_unit breathrate_unit humidity_unit temperature_unit
    seconds report_daily days pm report_weekly ok login loading hour light agree_conpany footin am report_monthly
    today yesterday jan general wake stop_monitor start_monitor mon superb good bad deep hotspot_vey1 sleep_score
    device_name_phone feb mar apr may jun jul aug sep oct nov dec bright_unit tue wed thu fri sat sun
  `,
  ja: `
    wed_ thu_ fri_ sat_ sun_ mon_ tue_ min noise_unit heartrate_unit breathrate_unit humidity_unit temperature_unit
    seconds report_daily days pm report_weekly ok login loading hour light agree_conpany footin am report_monthly
    today yesterday jan general wake hrv stop_monitor start_monitor mon superb good bad deep hotspot_vey1
    sleep_score device_name_phone feb mar apr may jun jul aug common_problem sep oct nov dec bright_unit
    tallor_copyright Producer_name bt_pin Install_Norvel rv2260_5 kg velorenta cm temperature_unit_1 pound
    bt_pin_code tue wed thu fri sat sun
  `,
  ko: `
    sun_ mon_ min noise_unit heartrate_unit breathrate_unit humidity_unit temperature_unit seconds report_daily days
    pm report_weekly ok login loading hour light agree_conpany footin am report_monthly today yesterday jan general
    wake hrv stop_monitor start_monitor mon superb good bad deep hotspot_vey1 sleep_score device_name_phone feb mar
    apr may jun jul aug sep oct nov dec bright_unit tallor_copyright sleep_period
  `,
  de: `
    sun_ mon_ min normal noise_unit heartrate_unit breathrate_unit humidity_unit temperature_unit low_risk seconds
    mild report_daily days pm abnormal report_weekly baseline_bad ok login loading hour light agree_conpany footin
    am report_monthly today yesterday jan general wake hrv stop_monitor start_monitor mon superb good bad deep
    hotspot_vey1 sleep_score device_name_phone common_problem bright_unit tallor_copyright update_v
  `,
  fr: `
    sun_ mon_ min normal noise_unit heartrate_unit breathrate_unit humidity_unit temperature_unit seconds excellent
    report_daily days pm unit_score register_email report_weekly baseline_levels ok login loading hour light
    agree_conpany footin am report_monthly today yesterday jan general wake hrv stop_monitor start_monitor mon
    superb good bad deep hotspot_vey1 sleep_score device_name_phone common_problem bright_unit tallor_copyright
    no_report
  `,
  it: `
    sun_ mon_ min noise_unit heartrate_unit breathrate_unit humidity_unit temperature_unit login_password seconds
    report_daily days pm user_account register_email report_weekly ok login loading hour light agree_conpany footin
    am report_monthly today yesterday jan general wake hrv stop_monitor start_monitor mon superb good bad deep
    hotspot_vey1 sleep_score device_name_phone bright_unit tallor_copyright sleep_aid take_photo tips_load_password
    temperqture no_set
  `,
  ru: `
    sun_ mon_ min heartrate_unit breathrate_unit humidity_unit temperature_unit seconds report_daily days pm
    report_weekly ok login loading hour light agree_conpany footin am report_monthly today yesterday jan
    respiratory_hypoventilation_risk general wake hrv stop_monitor start_monitor mon superb good bad deep
    hotspot_vey1 sleep_score device_name_phone
  `,
  nl: `
    fri_ sat_ sun_ mon_ min noise_unit heartrate_unit times breathrate_unit humidity_unit temperature_unit seconds
    apnea_frequency report_daily days pm unit_score in user_account report_weekly advices help ok login loading hour
    light agree_conpany footin am report_monthly today yesterday jan general wake hrv stop_monitor start_monitor mon
    superb good bad deep hotspot_vey1 sleep_score device_name_phone common_problem get_power_fail bright_unit
    tallor_copyright help_center update_v take_photo aroma_time minu_unit bt_pin sleepaid_sa firmware_version
    sync_report rv2260_5 kg cm temperature_unit_1 pound bt_pin_code sa ble_name_rv2260 Countdown_start weekend
    scene_addclock_preview amart_bed ack_notice_nologin firmware_version_ firmware_v FLAT alexa M2 bed_light week
    Sleep_Tracking_Pad bpm sync td650w_ble_name rpm mins td640b_ble_name W319T_mattress tue wed thu fri sat sun
    Play_Pause_Music M1 QL461_pname QL461A_pname QL461E_pname QL471A_pname W540A_pname G730_pname QL438B_pname
    RV2260-5_pname K650TVS-2_pname K650T-2_pname G736T_pname R6452W_pname td640b_pname td650w_pname RV2260-7_pname
    km350_pname W318T_pname W783H_pname W672M_pname K650TVS-3_pname RV2260-5_pnameA FJR350_pname R600_pname
    scene_sleephelper_music_config_tips_auto_start
  `,
  es: `
    sun_ mon_ min normal noise_unit heartrate_unit sleep_pattern_regular breathrate_unit humidity_unit
    sleep_pattern_irregular temperature_unit seconds report_daily days pm report_weekly baseline_levels ok login
    loading hour light agree_conpany footin am report_monthly today yesterday jan general wake hrv stop_monitor
    start_monitor mon superb good bad deep hotspot_vey1 sleep_score device_name_phone bright_unit tallor_copyright
    colorful minu_unit bt_pin more_graph firmware_version content_more rv2260_5 kg cm temperature_unit_1 pound
    bt_pin_code sa ble_name_rv2260 amart_bed firmware_version_ firmware_v unit_hour more_settings FLAT alexa M2
    bed_light Sleep_Tracking_Pad with_no bpm sync no td650w_ble_name rpm tips_updating_load td640b_ble_name
    device_change_no W319T_mattress word waiting control M1 QL461_pname QL461A_pname QL461E_pname QL471A_pname
    W540A_pname G730_pname QL438B_pname RV2260-5_pname K650TVS-2_pname K650T-2_pname G736T_pname R6452W_pname
    td640b_pname td650w_pname RV2260-7_pname km350_pname W318T_pname W783H_pname W672M_pname K650TVS-3_pname
    RV2260-5_pnameA FJR350_pname R600_pname
  `,
  pt: `
    sun_ mon_ min normal noise_unit heartrate_unit sleep_pattern_regular breathrate_unit humidity_unit
    sleep_pattern_irregular temperature_unit seconds days pm unit_score register_email report_weekly ok login
    loading hour light agree_conpany footin am report_monthly today yesterday jan general wake hrv stop_monitor
    start_monitor mon superb good bad deep hotspot_vey1 sleep_score device_name_phone mar jun jul common_problem
    fireware_mac nov dec bright_unit update_v download_upgrade_package sleep_aid take_photo jw240_iknow minu_unit
    bt_pin firmware_version sync_report rv2260_5 kg cm temperature_unit_1 pound bt_pin_code sa ble_name_rv2260
    amart_bed firmware_version_ firmware_v FLAT alexa M2 hardware_update bed_light time_format_24 Sleep_Tracking_Pad
    bpm sync td650w_ble_name rpm next td640b_ble_name W319T_mattress M1 logout QL461_pname QL461A_pname QL461E_pname
    QL471A_pname W540A_pname G730_pname QL438B_pname RV2260-5_pname K650TVS-2_pname K650T-2_pname G736T_pname
    W560-7_pname R6452W_pname td640b_pname td650w_pname RV2260-7_pname km350_pname W318T_pname W783H_pname
    W672M_pname K650TVS-3_pname RV2260-5_pnameA FJR350_pname R600_pname
  `,
  tr: `
    sun_ mon_ min normal noise_unit heartrate_unit times breathrate_unit humidity_unit temperature_unit seconds
    report_daily days pm report_weekly ok login loading hour light agree_conpany footin am report_monthly today
    yesterday jan general wake hrv stop_monitor start_monitor mon superb good bad deep hotspot_vey1 sleep_score
    device_name_phone title_select_wifi bright_unit tallor_copyright bt_pin actionIs_fail rv2260_5 kg cm
    temperature_unit_1 pound bt_pin_code sa ble_name_rv2260 amart_bed firmware_v more_settings FLAT alexa M2
    bed_light smart_clock ack_notice_request_data_no_exit Sleep_Tracking_Pad bpm ack_notice_no_permission
    td650w_ble_name rpm tips_updating_load td640b_ble_name W319T_mattress mean_ahi M1 QL461_pname QL461A_pname
    QL461E_pname QL471A_pname W540A_pname G730_pname QL438B_pname RV2260-5_pname K650TVS-2_pname K650T-2_pname
    G736T_pname W560-7_pname R6452W_pname td640b_pname td650w_pname RV2260-7_pname km350_pname W318T_pname
    W783H_pname W672M_pname K650TVS-3_pname RV2260-5_pnameA FJR350_pname R600_pname
  `,
  cs: `
    sun_ mon_ min noise_unit heartrate_unit times breathrate_unit humidity_unit temperature_unit times_left_bed
    seconds bind_failed apnea_frequency report_daily days pm report_weekly ok login loading hour light agree_conpany
    footin am report_monthly today yesterday jan respiratory_hypoventilation_risk general wake hrv stop_monitor
    start_monitor mon superb good bad deep hotspot_vey1 sleep_score device_name_phone dec bright_unit
    tallor_copyright exit bluetooth_audio reroot tue wed thu fri sat sun
  `,
}

/**
 * The keys of the texts that must stay as they are in the catalogue, since manuals and help pages use them.
 * @param {string} language
 */
export const fixedKeys = (language) => keys[language]?.trim().split(/\s+/) ?? []
