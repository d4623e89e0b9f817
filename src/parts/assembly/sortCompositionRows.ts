/*
 * Orders grid rows by one column and returns a new array, so the rows passed in keep their order.
 * A column id that is a key of `numbers` is sorted by the numeric field that the map gives for it;
 * the other ids are compared as text.
 */
import type { CompositionRow } from './composition-rows.ts';

const numbers = {
  currentMileage: 'currentMileageValue',
  referenceMileage: 'referenceMileageValue',
  mileageToWarning: 'mileageToWarningValue',
  mileageToCritical: 'mileageToCriticalValue',
} as const;

export type SortedColumn = 'name' | 'specName' | 'readingLocation' | keyof typeof numbers;

export interface CompositionSort {
  colId: SortedColumn;
  dir: 'asc' | 'desc';
}

export const sortedColumns: readonly string[] = ['name', 'specName', 'readingLocation', ...Object.keys(numbers)];

/**
 * `numeric` puts "Arm 2" before "Arm 10", and "base" treats "arm" and "Arm" as equal; equal rows
 * keep their order, since toSorted is stable.
 */
const names = new Intl.Collator(undefined, { numeric: true, sensitivity: 'base' });

/** A row without a mileage stands behind all others in both directions. */
export function sortCompositionRows<Row extends Partial<CompositionRow>>(
  rows: readonly Row[],
  sort: CompositionSort | undefined,
): Row[] {
  if (!sort) return [...rows];
  const { colId, dir } = sort;
  const sign = dir === 'asc' ? 1 : -1;
  if (!(colId in numbers)) {
    const textOf = (row: Row) => String(row[colId] ?? '');
    return rows.toSorted((a, b) => sign * names.compare(textOf(a), textOf(b)));
  }
  const numberOf = (row: Row) => row[numbers[colId as keyof typeof numbers]];
  return rows.toSorted((a, b) => {
    const [one, other] = [numberOf(a), numberOf(b)];
    // Missing in `a` only gives 1 - 0 = 1, so `a` goes behind; missing in both gives 0. `sign`
    // stays out of it, or "desc" would bring these rows to the front.
    if (one === undefined || other === undefined) return Number(one === undefined) - Number(other === undefined);
    return sign * (one - other);
  });
}
