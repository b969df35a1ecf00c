/** The code of a device kind, as devices, kit and server know it. */
export type DeviceKindCode = number

/** The phone itself: it stands in for a missing monitor or sleep aid. */
export const DEVICE_TYPE_PHONE = -1
/** No kind: nothing was recognised. */
export const DEVICE_TYPE_NONE = 0

export const DEVICE_TYPE_K1 = 1
export const DEVICE_TYPE_VEY1 = 2
export const DEVICE_TYPE_PILLOW = 3
export const DEVICE_TYPE_K2 = 9
export const DEVICE_TYPE_TULME = 10
export const DEVICE_TYPE_VEY2_B = 11
export const DEVICE_TYPE_TULME2 = 16
export const DEVICE_TYPE_TULME2T = 17
export const DEVICE_TYPE_VEY_RVW = 23
export const DEVICE_TYPE_VEY_RVB = 24
export const DEVICE_TYPE_VEY_RVB_7 = 25
export const DEVICE_TYPE_TD640B = 29
export const DEVICE_TYPE_W560 = 34
export const DEVICE_TYPE_K650TVS2 = 37
export const DEVICE_TYPE_R600 = 38
export const DEVICE_TYPE_QL461 = 40
export const DEVICE_TYPE_QL461A = 41
export const DEVICE_TYPE_QL461E = 44
export const DEVICE_TYPE_QL471A = 45
export const DEVICE_TYPE_W540A = 46
export const DEVICE_TYPE_K650T2 = 47
export const DEVICE_TYPE_R645W = 52
export const DEVICE_TYPE_TD650W = 53
export const DEVICE_TYPE_FJR350 = 58
export const DEVICE_TYPE_W319T = 60
export const DEVICE_TYPE_KM350 = 20482
export const DEVICE_TYPE_W318T = 20483
export const DEVICE_TYPE_K650TVS3 = 20489
export const DEVICE_TYPE_W672M = 20490
/** The W319T once more: the same sensor, used under a mattress. */
export const DEVICE_TYPE_W319T_MATTRESS = 20500
