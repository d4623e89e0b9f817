/** Options of which each is called what it is. */
export const ownOptions = <Value extends string>(values: readonly Value[]) =>
  values.map((value) => ({ label: value, value }));
