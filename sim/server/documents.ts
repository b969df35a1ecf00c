/*
 * Lists the help pages by key, each with the address that `pageAddress` makes for it. The keys are
 * kept as plain texts, which are split into words and joined into one list when the module loads.
 * The addresses are made at each call of `documents`.
 */
import { pageAddress } from './files'

const general = `terms privacy pro_faqs noreport snore_privacy_agreement main_monitoring_device wifi_configure_guide
  Bluetooth_ios Bluetooth_and position_ios position_and`

const connectFailed = `g730_connect_fail pinorlet2_connect_fail G736T_connect_fail pillow_connect_fail w540a_connect_fail
  vey_connect_fail fragrance2260_connect_fail r600_connect_fail QL438B_connect_fail K650T-2_connect_fail
  K650TVS-2_connect_fail K650TVS-3_connect_fail R6452W_connect_fail rv2260_5_connect_fail RV2260_7_connect_fail
  wakeup_td6b_connect_fail td650w_connect_fail ql461_connect_fail ql471_connect_fail KM350_connect_fail
  W672M_connect_fail w318t_connect_fail w319t_connect_fail fjr_connect_fail fjr_connect_fail2`

const addFailed = `ql461_add_fail ql461e_add_fail K650TVS-2_add_fail K650TVS-3_add_fail td650w_add_fail R6452W_add_fail
  r600_add_fail fragrance2260_add_fail`

const redLight = 'g730_redled pillow_redled K650T-2_redled'

const manuals = `G730 K650T-2 K650TVS-2 K650TVS-3 KM350 QL438B QL461 QL471 R600 R6452W RV2260-5 RV2260-7 W318T W319T W540A
  W672M td640b td650w`

/**
 * Splits at any run of white space, so a line break with its indentation counts as one gap. A
 * blank at the start or end of a list would add an empty key.
 */
const words = (text: string) => text.split(/\s+/)

/**
 * Manuals are listed by model and get their ending here: "G730" becomes "G730_user_manual".
 */
const keys = [
  ...[general, connectFailed, addFailed, redLight].flatMap(words),
  ...words(manuals).map((model) => `${model}_user_manual`),
  'fjr350_help',
]

/** The addresses of all help pages. `type` is the page's key. */
export const documents = () => keys.map((type) => ({ type, content: pageAddress(type) }))
