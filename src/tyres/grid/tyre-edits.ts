import type { Typing } from '../../api/edits/edit-queue.ts';
import { saveValue, saveValues, takeListed } from '../../api/edits/edits.ts';
import type { Fields } from '../../api/edits/record-path.ts';
import type { EnumPressureUnit } from '../../api/generated/enumerations/EnumPressureUnit.ts';
import type { WrittenKind } from '../../domain/field-text.ts';
import { readLocalStorage } from '../../frame/base/storage.ts';
import { type TyreField, type TyreFieldKey, tyreField } from '../fields/tyre-fields.ts';
import type { TyreChange, TyreRecord, TyreSetChange, TyreSetRecord } from '../fields/tyre-record.ts';

/** Where a value that saves itself stands: in a tyre or in a set. */
interface CellPlace {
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

const setLabels: Readonly<Record<string, string>> = { name: 'Name', number: 'Set #', comment: 'Comment' };

/** How a value reads in the list of what waits, where no cell says so. */
function wordsOf(kind: CellPlace['kind'], name: string): Pick<Typing, 'label' | 'format'> {
  if (kind === 'UpdateTyreSetMutation') return { label: setLabels[name] ?? name.replace('tyreID', 'Tyre ') };
  const field = Object.hasOwn(tyreField, name) ? tyreField[name as TyreFieldKey] : undefined;
  return { label: field?.label ?? 'Status', format: field && formatOf(field) };
}

function formatOf({ kind, options, suffix }: TyreField): WrittenKind {
  const pressureUnit = readLocalStorage<EnumPressureUnit>('tyres.eventTyres.pressureUnit', 'BAR');
  if (kind === 'pressure') return { typedUnit: { type: 'PRESSURE', unit: pressureUnit } };
  if (kind === 'mileage') return { typedUnit: { type: 'LENGTH', unit: 'KILOMETRES' } };
  if (suffix === 'kg') return { typedUnit: { type: 'MASS', unit: 'KILOGRAMS' } };
  if (kind === 'date') return { type: 'datetime-local' };
  return { options: Object.fromEntries((options ?? []).map(({ value, label }) => [value, label])) };
}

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
  return saveValue(kind, record._id, [name], value, { ...wordsOf(kind, name), over: record[name] });
}

/** Resolves when the server has it, which may be after the network is back, and fails when it refuses. */
export const saveTyreValues = (tyre: TyreRecord, change: TyreChange) => save('UpdateTyreMutation', tyre, change);
export const saveSetValues = (set: Pick<TyreSetRecord, '_id' | 'name' | 'number' | 'comment'>, change: TyreSetChange) =>
  save('UpdateTyreSetMutation', set, change);
