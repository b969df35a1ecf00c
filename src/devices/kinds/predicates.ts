import * as codes from './codes'

const is =
  (...kinds: codes.DeviceKindCode[]) =>
  (kind: codes.DeviceKindCode) =>
    kinds.includes(kind)

export const isPhone = is(codes.DEVICE_TYPE_PHONE)

export const isR600 = is(codes.DEVICE_TYPE_R600)
export const isR645W = is(codes.DEVICE_TYPE_R645W)
export const isFjr350 = is(codes.DEVICE_TYPE_FJR350)
export const isK650T2 = is(codes.DEVICE_TYPE_K650T2)
export const isK650TVS2 = is(codes.DEVICE_TYPE_K650TVS2)
export const isK650TVS3 = is(codes.DEVICE_TYPE_K650TVS3)
export const isW540A = is(codes.DEVICE_TYPE_W540A)
export const isKM350 = is(codes.DEVICE_TYPE_KM350)
export const isW318t = is(codes.DEVICE_TYPE_W318T)
export const isW319t = is(codes.DEVICE_TYPE_W319T, codes.DEVICE_TYPE_W319T_MATTRESS)
export const isW672m = is(codes.DEVICE_TYPE_W672M)
/** All clip-on monitors. */
export const isPinorLet = is(codes.DEVICE_TYPE_TULME, codes.DEVICE_TYPE_TULME2, codes.DEVICE_TYPE_TULME2T)

export const isQL461 = is(codes.DEVICE_TYPE_QL461)
export const isQL461A = is(codes.DEVICE_TYPE_QL461A)
export const isQL461E = is(codes.DEVICE_TYPE_QL461E)
export const isQL471A = is(codes.DEVICE_TYPE_QL471A)
/** All bedside lamps on Wi-Fi. */
export const isQL46 = is(
  codes.DEVICE_TYPE_QL461,
  codes.DEVICE_TYPE_QL461A,
  codes.DEVICE_TYPE_QL461E,
  codes.DEVICE_TYPE_QL471A,
)
export const isVey2B = is(codes.DEVICE_TYPE_VEY2_B)
export const isTd640b = is(codes.DEVICE_TYPE_TD640B)
export const isTd650w = is(codes.DEVICE_TYPE_TD650W)
export const isVeyRVB = is(codes.DEVICE_TYPE_VEY_RVB)
export const isVeyRVB7 = is(codes.DEVICE_TYPE_VEY_RVB_7)
/** All aroma lamps. */
export const isVeyRV = is(codes.DEVICE_TYPE_VEY_RVB, codes.DEVICE_TYPE_VEY_RVW, codes.DEVICE_TYPE_VEY_RVB_7)
