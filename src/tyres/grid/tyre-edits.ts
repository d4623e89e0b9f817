import { saveValue, saveValues, takeListed } from '../../api/edits/edits.ts';
import type { Fields } from '../../api/edits/record-path.ts';
import type { TyreChange, TyreRecord, TyreSetChange, TyreSetRecord } from '../fields/tyre-record.ts';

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

export const placeInSet = (id: string, name: keyof TyreSetChange): CellPlace => ({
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
  // What the person has seen in the list: it may be newer than what was read of the record itself.
  return saveValue(kind, record._id, [name], value, { over: record[name] });
}

/** Resolves when the server has it, which may be after the network is back, and fails when it refuses. */
export const saveTyreValues = (tyre: TyreRecord, change: TyreChange) => save('UpdateTyreMutation', tyre, change);
export const saveSetValues = (set: Pick<TyreSetRecord, '_id' | 'name' | 'number' | 'comment'>, change: TyreSetChange) =>
  save('UpdateTyreSetMutation', set, change);
