import type { Change, Follower, Store } from '../store.ts';
import { changedAt } from '../write.ts';
import { wayUp } from './assemblies.ts';
import { runSheetsOf } from './run-values.ts';

type Shown = [collection: string, id: string | undefined];

/** Records that show something of others: a change of these is sent as a change of them, too. */
const SHOWN_IN: Record<string, (change: Change, store: Store) => Shown[]> = {
  AnyAssembly: builtInto,
  Job: ({ before, after }) => [
    ['Job', (after ?? before)?.parentID],
    ...(before && after ? [] : [['RunSheet', (after ?? before)?.runSheetID] as Shown]),
  ],
  Lap: (change) => runSheetsOf(change).map((id) => ['RunSheet', id]),
  PartInstance: builtInto,
  Session: ({ before, after }) => (before?.debriefNotes === after?.debriefNotes ? [] : [['Event', after?.eventID]]),
  // A page takes the values of a finished simulation only if its run sheet has named it before.
  SimResult: ({ before, after }) =>
    before && after && after.status !== 'COMPLETE' ? [] : [['RunSheet', (after ?? before)?.runSheetID]],
};

/** A car shows all that is built into it, however deep. */
function builtInto({ before, after }: Change, store: Store): Shown[] {
  const above = [before?.parentID, after?.parentID].flatMap((id) => wayUp({ store }, id));
  return above.map(({ _id }) => ['AnyAssembly', _id]);
}

export const touchShown =
  (store: Store): Follower =>
  (changes) => {
    const shown = changes.flatMap((change) => SHOWN_IN[change.collection]?.(change, store) ?? []);
    for (const [collection, id] of new Map(shown.map((one) => [one.join(), one])).values()) {
      const record = store.get(collection, id ?? '');
      if (record) store.put(collection, { ...record, updatedAt: changedAt(record) });
    }
  };
