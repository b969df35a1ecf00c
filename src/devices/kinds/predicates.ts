/*
 * Builds a yes-or-no check for single device kinds by fixing one code and comparing others with
 * it.
 */
import * as codes from './codes'

const is = (kind: codes.DeviceKindCode) => (other: codes.DeviceKindCode) => other === kind

export const isPhone = is(codes.DEVICE_TYPE_PHONE)
export const isR600 = is(codes.DEVICE_TYPE_R600)
export const isR645W = is(codes.DEVICE_TYPE_R645W)
export const isFjr350 = is(codes.DEVICE_TYPE_FJR350)
export const isW672m = is(codes.DEVICE_TYPE_W672M)
