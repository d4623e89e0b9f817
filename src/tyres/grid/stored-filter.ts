import type { FilterModel } from 'ag-grid-community';
import type { EnumPressureUnit } from '../../api/generated/enumerations/EnumPressureUnit.ts';
import { convertPressure } from './cell-texts.ts';
import { convertNumberFilter } from './corner-filter.ts';

const pressureColumns = ['minPressureRegulation', 'minPressureTeam'];

/** With the unit of each pressure in it: other events keep theirs while this one goes on in another unit. */
export const filterToStore = (model: FilterModel, unit: EnumPressureUnit): FilterModel =>
  Object.fromEntries(
    Object.entries(model).map(([column, one]) => [column, pressureColumns.includes(column) ? { ...one, unit } : one]),
  );

/** The filter as the grid takes it, for the same pressures in the unit that is shown now. */
export const filterIn = (stored: FilterModel, unit: EnumPressureUnit): FilterModel =>
  Object.fromEntries(
    Object.entries(stored).map(([column, { unit: from = unit, ...one }]) => [
      column,
      from === unit ? one : convertNumberFilter(one, (value) => convertPressure(value, from, unit)),
    ]),
  );
