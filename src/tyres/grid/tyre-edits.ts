import type { Edit } from '../../api/edits/edit.ts';
import { editQueue, saveValue, saveValues, takeListed } from '../../api/edits/edits.ts';
import type { Fields } from '../../api/edits/record-path.ts';
import type { TyreChange, TyreRecord, TyreSetRecord } from '../fields/tyre-record.ts';
import { showSavedTyre } from '../invalidateTyreQueries.ts';

/** Where a value that saves itself stands: in a tyre or in a set. */
export interface CellPlace {
  kind: 'UpdateTyreMutation' | 'UpdateTyreSetMutation';
  id: string;
  name: string;
}

export const placeInTyre = ({ _id }: TyreRecord, name: keyof TyreChange): CellPlace => ({
  kind: 'UpdateTyreMutation',
  id: _id,
  name,
});

export const placeInSet = (id: string, name: 'name' | 'number' | 'comment'): CellPlace => ({
  kind: 'UpdateTyreSetMutation',
  id,
  name,
});

function save(kind: CellPlace['kind'], record: Fields & { _id: string }, change: Fields): Promise<void> {
  const values = Object.entries(change);
  for (const [name] of values) takeListed(kind, record, name);
  if (values.length !== 1)
    return saveValues(
      kind,
      record._id,
      values.map(([name, value]) => [[name], value]),
    );
  const [[name, value]] = values;
  return saveValue(kind, record._id, [name], value);
}

/** Resolves when the server has it, which may be after the network is back, and fails when it refuses. */
export const saveTyreValues = (tyre: TyreRecord, change: TyreChange) => save('UpdateTyreMutation', tyre, change);
export const saveSetValues = (
  set: Pick<TyreSetRecord, '_id' | 'name' | 'number' | 'comment'>,
  change: Partial<Pick<TyreSetRecord, 'name' | 'number' | 'comment'>>,
) => save('UpdateTyreSetMutation', set, change);

/** What was typed and isn't saved yet, in this window or in one that is closed. */
const open = new Set<Edit>();
const changes = new Map<string, Fields & { _id: string }>();

function showLater({ id }: Edit, values: Fields) {
  // The next field comes first: finding the records in long lists takes some milliseconds.
  if (!changes.size)
    setTimeout(() => {
      const all = [...changes.values()];
      changes.clear();
      all.forEach(showSavedTyre);
    });
  changes.set(id, { ...changes.get(id), ...values, _id: id });
}

/** The lists show what was typed at once, and again when the server has it: what they read in between may be older. */
editQueue.subscribe(() => {
  for (const edit of editQueue.edits) {
    if (edit.kind !== 'UpdateTyreMutation' && edit.kind !== 'UpdateTyreSetMutation') continue;
    const state = editQueue.stateOf(edit);
    const isOpen = state === 'saving' || state === 'waiting';
    if (isOpen === open.has(edit)) continue;
    if (isOpen) open.add(edit);
    else open.delete(edit);
    // What was refused is none of the record's values. The next reading brings back the right one.
    showLater(edit, state === 'refused' ? {} : { [edit.path[0]]: edit.value });
  }
  for (const edit of open)
    if (!editQueue.edits.includes(edit)) {
      open.delete(edit);
      showLater(edit, {});
    }
});
