/*
 * Lists the changes a user made to the tyres of a set, as text before and after. It goes field by
 * field and, within each field, corner by corner, merging equal changes.
 */
import { type Corner, corners } from '../../domain/corners.ts';
import { formatEditValue, type TyreUnits } from './formatEditValue.ts';
import { TYRE_FIELDS, type TyreField } from './tyre-fields.ts';
import type { DirtyFlags, TyreSetEditValues } from './tyre-form-values.ts';

export interface TyreSetChange {
  field: TyreField;
  corners: Corner[];
  from: string;
  to: string;
}

type ByCorner<Value> = { readonly [C in Corner]?: Value };

/** What the user is about to save, the same change of several corners as one. */
export function tyreSetChanges(
  initial: ByCorner<Partial<TyreSetEditValues>>,
  current: ByCorner<Partial<TyreSetEditValues>>,
  dirtyFlags: ByCorner<DirtyFlags>,
  units: TyreUnits,
  fields: readonly TyreField[] = TYRE_FIELDS,
): TyreSetChange[] {
  return fields.flatMap((field) => {
    const changes: TyreSetChange[] = [];
    for (const corner of corners) {
      // Only flagged fields count; the values themselves aren't compared to find a change.
      if (!dirtyFlags[corner]?.[field.key]) continue;
      const from = formatEditValue(field, initial[corner]?.[field.key], units);
      const to = formatEditValue(field, current[corner]?.[field.key], units);
      // Compares the formatted texts, so values that read alike are merged. Soft to Hard on FL and
      // FR gives one entry with both corners.
      const same = changes.find((change) => change.from === from && change.to === to);
      if (same) same.corners.push(corner);
      else changes.push({ field, corners: [corner], from, to });
    }
    return changes;
  });
}
