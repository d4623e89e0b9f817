/** Options that are called what they are. */
export const optionsOf = <Value extends string>(values: readonly Value[]) =>
  values.map((value) => ({ label: value, value }));
