type List<T> = readonly (T | null)[] | null;

/** A figure that has a name of its own to choose it by. */
export interface NamedValue {
  name: string | null;
  value: number | string | null;
}

interface Lists {
  valueNames?: List<string>;
  values?: List<number | string>;
}

type WithPairs<T extends Lists> = Omit<T, keyof Lists> & { namedValues?: NamedValue[] };

/** The server keeps names and figures apart. In a form they are pairs, which two people can change at once. */
export function withPairs<T extends Lists>({ valueNames, values, ...rest }: T): WithPairs<T> {
  const length = Math.max(valueNames?.length ?? 0, values?.length ?? 0);
  const pairAt = (place: number) => ({ name: valueNames?.[place] ?? null, value: values?.[place] ?? null });
  return { ...rest, namedValues: Array.from({ length }, (_, place) => pairAt(place)) };
}

/** The same as the server takes it. */
export const withoutPairs = <T extends { namedValues?: readonly NamedValue[] }>({ namedValues, ...rest }: T) => ({
  ...rest,
  ...(namedValues && {
    valueNames: namedValues.map(({ name }) => name),
    values: namedValues.map(({ value }) => value),
  }),
});
