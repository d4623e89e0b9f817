import { type QueryKey, useQueryClient } from '@tanstack/react-query';
import { isEqual, isPlainObject } from 'es-toolkit';
import { useRef } from 'react';
import { RunOfSetupUpdatedDocument } from '../../api/generated/operations/RunOfSetupUpdated.ts';
import type { RunOfSetupUpdatedSubscription } from '../../api/generated/types.ts';
import { useSubscription } from '../../api/subscriptions.ts';

type Pushed = NonNullable<RunOfSetupUpdatedSubscription['runSheetUpdated']>;
type Run = { _id: string } & { [Name in keyof Pushed]?: unknown };

/** What a query doesn't read can't be out of date there. */
const isOutdated = (shown: unknown, now: unknown): boolean =>
  isPlainObject(shown) && isPlainObject(now)
    ? Object.entries(now).some(([name, value]) => isOutdated(shown[name], value))
    : shown !== undefined && shown !== now;

/**
 * Weather, driver and number of a run don't come with its setup when they change. Then the setup that shows them is read
 * again, and not with each lap. `setup` is its key in the cache; without it there is only the run.
 */
export function useRunOfSetup(run: Run | null | undefined, setup?: QueryKey) {
  const client = useQueryClient();
  const id = run?._id ?? '';
  // Laps may come before the answer is there, or drawn.
  const asked = useRef<{ from?: Run | null; for?: Pushed }>({});
  useSubscription({ query: RunOfSetupUpdatedDocument, variables: { id }, pause: !id }, (_, { runSheetUpdated }) => {
    if (!runSheetUpdated || !isOutdated(run, runSheetUpdated)) return;
    if (asked.current.from === run && isEqual(asked.current.for, runSheetUpdated)) return;
    asked.current = { from: run, for: runSheetUpdated };
    const keys = [['GetRunSheetDataForCarSetupById', { id }], ...(setup ? [setup] : [])];
    Promise.all(keys.map((queryKey) => client.invalidateQueries({ queryKey }, { throwOnError: true }))).catch(() => {
      asked.current = {};
    });
  });
}
