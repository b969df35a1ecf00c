const codes = {
  VEY1: 2,
  PILLOW: 3,
  TULME: 10,
  VEY2_B: 11,
  TULME2: 16,
  TULME2T: 17,
  VEY_RVW: 23,
  VEY_RVB: 24,
  VEY_RVB_7: 25,
  TD640B: 29,
  K650TVS2: 37,
  R600: 38,
  QL461: 40,
  QL461A: 41,
  QL461E: 44,
  QL471A: 45,
  W540A: 46,
  K650T2: 47,
  R645W: 52,
  TD650W: 53,
  FJR350: 58,
  W319T: 60,
  KM350: 20482,
  W318T: 20483,
  K650TVS3: 20489,
  W672M: 20490,
  W319T_MATTRESS: 20500,
}

/** The codes of the kinds, each by its name with and without the prefix. */
export const DEVICE_TYPE: Record<string, number> = Object.fromEntries(
  Object.entries(codes).flatMap(([name, code]) => [
    [name, code],
    [`DEVICE_TYPE_${name}`, code],
  ]),
)
