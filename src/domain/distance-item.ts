import { present } from './guards.ts';

/** The name of the source that counts how far a car has run, and of what parts are tracked by. */
export const RUN_DISTANCE = 'RunDistance';

interface Item {
  name?: string | null;
  cumulativeCalculation?: boolean | null;
  trackingSource?: { name?: string | null } | null;
}

/** Whether the runs of a part's cars feed it. Older items may only be called like that. */
export const isRunDistance = ({ name, trackingSource }: Item) => [name, trackingSource?.name].includes(RUN_DISTANCE);

/** What tells how far a part has run, of all that it is tracked by. */
export function distanceItem<Tracked extends Item>(items: readonly Tracked[]): Tracked | undefined {
  const fed = items.filter(({ trackingSource }) => trackingSource?.name === RUN_DISTANCE);
  const named = ({ name }: Item) => name === RUN_DISTANCE;
  return fed.find(named) ?? fed.find(({ cumulativeCalculation }) => cumulativeCalculation) ?? items.find(named);
}

/** The same of what a part stands at. */
export function distanceEntry<Entry extends { trackingItem: Item | null }>(
  tracking: readonly (Entry | null)[] | null | undefined,
): Entry | undefined {
  const entries = present(tracking);
  const item = distanceItem(entries.flatMap(({ trackingItem }) => trackingItem ?? []));
  return item && entries.find(({ trackingItem }) => trackingItem === item);
}
