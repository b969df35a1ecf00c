const OWN = [1, 2, 3, 4]

/** The first place of a device's own that isn't taken yet. None while nobody can tell which are. */
export const freePlace = (taken: number[] | undefined, places = OWN) =>
  taken && places.find((place) => !taken.includes(place))
