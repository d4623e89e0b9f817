import { type Corner, corners } from '../../domain/corners.ts';
import { CellSelect } from '../../ui/grid/editing/CellSelect.tsx';
import { namesOfSets, setsOfTyres } from '../fields/setsOfTyres.ts';
import { getTyreName } from '../fields/tyre-names.ts';
import type { TyreRecord, TyreSetRecord } from '../fields/tyre-record.ts';
import { placeInSet } from './tyre-edits.ts';
import { type TyreSetRow, tyreOptionsFor } from './tyre-grid-row.ts';

export interface TyreCornerSelectProps {
  tyre: TyreRecord | null;
  corner: Corner;
  set: TyreSetRow;
  getOptions: () => readonly TyreRecord[];
  /** All sets of the grid. */
  getSets: () => readonly TyreSetRecord[];
  onSave: (set: TyreSetRow, corner: Corner, tyre: TyreRecord | null) => void;
}

/**
 * Which tyre is in a corner of a set. One that is in another corner of it has to leave that first; one that other sets
 * have can be in this one, too, and is told apart.
 */
export function TyreCornerSelect({ tyre, corner, set, getOptions, getSets, onSave }: TyreCornerSelectProps) {
  const elsewhere = new Map(
    corners.filter((other) => other !== corner).map((other) => [set[`tyre${other}`]?._id, other] as const),
  );
  function options() {
    const sets = setsOfTyres(getSets().filter(({ _id }) => _id !== set._id));
    return tyreOptionsFor(corner, tyre, getOptions()).map((one) => {
      const place = elsewhere.get(one._id);
      const others = namesOfSets(sets.get(one._id));
      const remarks = [place && `is ${place}`, others && `in ${others}`].filter(Boolean);
      const name = getTyreName(one).trim() || one._id;
      return { value: one._id, label: remarks.length ? `${name} (${remarks.join(', ')})` : name, isDisabled: !!place };
    });
  }
  return (
    <CellSelect
      place={placeInSet(set._id, `tyreID${corner}`)}
      value={tyre?._id}
      shown={tyre ? getTyreName(tyre).trim() || tyre._id : '–'}
      options={options}
      nullable
      label={`Tyre ${corner} ${set.name ?? ''}`}
      onSave={(id) => onSave(set, corner, getOptions().find(({ _id }) => _id === id) ?? null)}
    />
  );
}
