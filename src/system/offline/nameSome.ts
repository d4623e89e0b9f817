/** So many say enough. */
const NAMED = 10;

/** A long list, cut short. */
export const nameSome = (names: readonly string[]): string[] =>
  names.length > NAMED ? [...names.slice(0, NAMED), `and ${names.length - NAMED} more`] : [...names];
