import { kit } from '../../platform/kit/kit'

/** The code of a device kind, as devices, kit and server know it. */
export type DeviceKindCode = number

/** The phone itself: it stands in for a missing monitor or sleep aid. */
export const DEVICE_TYPE_PHONE = -1
/** No kind: nothing was recognised. */
export const DEVICE_TYPE_NONE = 0

export const DEVICE_TYPE_K1 = 1 // contact-free monitor
export const DEVICE_TYPE_VEY1 = 2 // first lamp of the Vey line
export const DEVICE_TYPE_PILLOW = 3 // first smart pillow
export const DEVICE_TYPE_K2 = 9 // contact-free monitor
export const DEVICE_TYPE_TULME = 10 // clip-on monitor G730
export const DEVICE_TYPE_VEY2_B = 11 // music lamp QL438B
export const DEVICE_TYPE_TULME2 = 16 // clip-on monitor G736
export const DEVICE_TYPE_TULME2T = 17 // clip-on monitor G736T
export const DEVICE_TYPE_VEY_RVW = 23 // aroma lamp RV2260 on Wi-Fi
export const DEVICE_TYPE_VEY_RVB = 24 // aroma lamp RV2260-5
export const DEVICE_TYPE_VEY_RVB_7 = 25 // aroma lamp RV2260-7 with clock
export const DEVICE_TYPE_TD640B = 29 // clock lamp on Bluetooth
export const DEVICE_TYPE_W560 = 34 // tracking pad
export const DEVICE_TYPE_K650TVS2 = 37 // under-sheet monitor on Wi-Fi
export const DEVICE_TYPE_R600 = 38 // smart mattress
export const DEVICE_TYPE_QL461 = 40 // bedside lamp
export const DEVICE_TYPE_QL461A = 41 // bedside lamp with clock
export const DEVICE_TYPE_QL461E = 44 // bedside lamp
export const DEVICE_TYPE_QL471A = 45 // bedside lamp with clock
export const DEVICE_TYPE_W540A = 46 // smart pillow
export const DEVICE_TYPE_K650T2 = 47 // under-sheet monitor on Bluetooth
export const DEVICE_TYPE_R645W = 52 // bedding module R6452W
export const DEVICE_TYPE_TD650W = 53 // clock lamp on Wi-Fi
export const DEVICE_TYPE_FJR350 = 58 // motion bed
export const DEVICE_TYPE_W319T = 60 // health pillow
export const DEVICE_TYPE_KM350 = 20482 // latex pillow
export const DEVICE_TYPE_K650TVS3 = 20489 // under-sheet monitor on Wi-Fi
export const DEVICE_TYPE_W672M = 20490 // music pillow
/** The health pillow. Only the device kit knows its code; the number stands in for tests, which have no kit yet. */
export const DEVICE_TYPE_W318T: DeviceKindCode = kit()?.DEVICE_TYPE.DEVICE_TYPE_W318T ?? 20483
/** The W319T once more: the same sensor, used under a mattress. */
export const DEVICE_TYPE_W319T_MATTRESS = 20500
