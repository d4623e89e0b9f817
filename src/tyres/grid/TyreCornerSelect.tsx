import { type Corner, corners } from '../../domain/corners.ts';
import { getTyreName } from '../fields/tyre-names.ts';
import type { TyreRecord } from '../fields/tyre-record.ts';
import { TyreSelectInput } from './TyreSelectInput.tsx';
import { type TyreSetRow, tyreOptionsFor } from './tyre-grid-row.ts';

export interface TyreCornerSelectProps {
  tyre: TyreRecord | null;
  corner: Corner;
  set: TyreSetRow;
  getOptions: () => readonly TyreRecord[];
  onSave: (set: TyreSetRow, corner: Corner, tyre: TyreRecord | null) => void;
}

/** Which tyre is in a corner of a set. One that is in another corner of it has to leave that first. */
export function TyreCornerSelect({ tyre, corner, set, getOptions, onSave }: TyreCornerSelectProps) {
  const elsewhere = new Map(
    corners.filter((other) => other !== corner).map((other) => [set[`tyre${other}`]?._id, other] as const),
  );
  const options = () =>
    tyreOptionsFor(corner, tyre, getOptions()).map((one) => {
      const place = elsewhere.get(one._id);
      const name = getTyreName(one).trim() || one._id;
      return { value: one._id, label: place ? `${name} (is ${place})` : name, isDisabled: !!place };
    });
  return (
    <TyreSelectInput
      value={tyre?._id}
      shown={tyre ? getTyreName(tyre).trim() || tyre._id : '–'}
      options={options}
      nullable
      label={`Tyre ${corner} ${set.name ?? ''}`}
      onSave={(id) => onSave(set, corner, getOptions().find(({ _id }) => _id === id) ?? null)}
    />
  );
}
