import { present } from './guards.ts';

interface Alias {
  _id: string | null;
  priority?: number | null;
}
interface Said {
  trackingSourceAliasID: string | null;
  value: number | null;
}
type List<One> = readonly (One | null)[] | null | undefined;

/** What each alias of a tracking source says of a run, the most trusted first. */
export function aliasValues<One extends Alias>(source: { sources?: List<One> } | null | undefined, said: List<Said>) {
  const values = new Map(present(said).map(({ trackingSourceAliasID, value }) => [trackingSourceAliasID, value]));
  return present(source?.sources)
    .filter(({ _id }) => values.has(_id))
    .toSorted((a, b) => (a.priority ?? 0) - (b.priority ?? 0))
    .map((alias) => ({ alias, value: values.get(alias._id) }));
}

/** The first that has a value counts. */
export const inForce = <One extends { value?: number | null }>(values: readonly One[]) =>
  values.find(({ value }) => value != null);
