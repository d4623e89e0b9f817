/*
 * Edits tracking sources and their aliases, but refuses what would take from a run the value it
 * has through an alias. The check throws, so it has to come before the write.
 */
import type { Context, Operations } from '../context.ts';
import { nameOf } from '../removal.ts';
import type { Stored } from '../store.ts';
import { find, remove, update } from '../write.ts';
import { runsOf, sourceRecord } from './runs-of-assembly.ts';

export const operations: Operations = {
  updateTrackingSource({ _id, record }, context) {
    const { sourceIDs = [] } = find(context, 'TrackingSource', _id);
    // Only dropped links are checked: going from [a, b] to [b, c] checks a. A record without
    // `sourceIDs` leaves the links alone.
    for (const id of record.sourceIDs ? sourceIDs : []) if (!record.sourceIDs.includes(id)) checkUnused(context, id);
    return { recordId: update(context, 'TrackingSource', _id, record)._id };
  },

  /** With another type, or the name of another KPI, it stands for another value. */
  updateTrackingSourceAlias({ _id, record }, context) {
    const before = find(context, 'TrackingSourceAlias', _id);
    // A field that was not sent is no change, and null is the same as missing.
    const isOther = (name: string) => name in record && (record[name] ?? null) !== (before[name] ?? null);
    if (isOther('aliasType') || (before.aliasType === 'CarDataKPI' && isOther('aliasString')))
      checkUnused(context, _id);
    return { recordId: _id, record: update(context, 'TrackingSourceAlias', _id, record) };
  },

  removeTrackingSourceAlias({ _id }, context) {
    find(context, 'TrackingSourceAlias', _id);
    checkUnused(context, _id);
    return { recordId: remove(context, 'TrackingSourceAlias', _id)._id };
  },
};

/** Without it the parts would lose what these runs have added to them. */
function checkUnused(context: Context, aliasID: string) {
  const { store } = context;
  const sources = store.all('TrackingSource').filter(({ sourceIDs }) => sourceIDs?.includes(aliasID));
  const cars = sources.length ? store.all('AnyAssembly').filter(({ parentID }) => !parentID) : [];
  // An alias matters to a run only if it is the first source with a value there. One that is
  // listed behind it does not block the change.
  const isFrom = (source: Stored, assembly: Stored, run: Stored) =>
    sourceRecord(store, source, assembly, run).sources.find(({ value }) => value)?.trackingSourceAliasID === aliasID;
  const runs = cars.flatMap((car) =>
    runsOf(store, car).filter((run) => sources.some((source) => isFrom(source, car, run))),
  );
  // Without such a run the caller may go on. The error below is the only other way out.
  if (!runs.length) return;
  const { aliasString } = find(context, 'TrackingSourceAlias', aliasID);
  const [first] = runs.map((run) => nameOf(store, 'RunSheet', run));
  // With three runs, this names the first "and 2 more runs".
  const all = runs.length === 1 ? `${first} has its` : `${first} and ${runs.length - 1} more runs have their`;
  throw new Error(`${all} value from "${aliasString}". Without it, the parts would lose what they ran there.`);
}
