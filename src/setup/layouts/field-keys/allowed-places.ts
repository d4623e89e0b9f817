type List<T> = readonly (T | null)[] | null;

/** Where springs, stops, dampers and the like may stand. */
export interface Placeable {
  allowableSockets?: List<string>;
  readingsAllowable?: List<string>;
}

/** Does a specification of the list fit here? A place is named as its socket: "Front Left". */
export const isAllowedAt = (specs: List<Placeable> | undefined, place: string) =>
  !!specs?.some(
    (spec) =>
      spec?.allowableSockets?.includes(place) ||
      spec?.readingsAllowable?.includes(place.replaceAll(' ', '_').toUpperCase()),
  );
