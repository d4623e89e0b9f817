import type { FilterModel } from 'ag-grid-community';
import type { EnumPressureUnit } from '../../api/generated/enumerations/EnumPressureUnit.ts';
import { convertPressure } from './cell-texts.ts';
import { convertNumberFilter } from './corner-filter.ts';

const pressureColumns = ['minPressureRegulation', 'minPressureTeam'];

/** With the unit of each pressure in it: other events keep theirs while this one goes on in another unit. */
const filterToStore = (model: FilterModel, unit: EnumPressureUnit): FilterModel =>
  Object.fromEntries(
    Object.entries(model).map(([column, one]) => [column, pressureColumns.includes(column) ? { ...one, unit } : one]),
  );

/** The filter as the grid takes it, for the same pressures in the unit that is shown now. */
const filterIn = (stored: FilterModel, unit: EnumPressureUnit): FilterModel =>
  Object.fromEntries(
    Object.entries(stored).map(([column, { unit: from = unit, ...one }]) => [
      column,
      from === unit ? one : convertNumberFilter(one, (value) => convertPressure(value, from, unit)),
    ]),
  );

/** How the grid's filter is kept while pressures show in `unit`: it means the same pressures in either. */
export const filterForm = (unit: EnumPressureUnit) => ({
  write: (model: FilterModel) => filterToStore(model, unit),
  read: (stored: FilterModel) => filterIn(stored, unit),
});
