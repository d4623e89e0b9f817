/*
 * Defines the rows of the lap table's two lists, its columns and its KPIs, as the inputs each row
 * offers and the values a new row starts with. Column fields are picked from a grouped list built
 * from the enumeration, while a KPI's field is free text. A KPI's two limits are checked against
 * each other through rules that are given the row's path.
 */
import { groupBy } from 'es-toolkit';
import { EnumLapColumnField } from '../../../api/generated/enumerations/EnumLapColumnField.ts';
import { pathReader } from '../../../domain/paths.ts';
import { ownOptions } from '../../../ui/form/ownOptions.ts';
import type { SelectOption } from '../../../ui/form/selectOptions.ts';
import type { BlockOf } from '../../blocks/run-sheet-style.ts';
import type { Rows } from './RowList.tsx';
import { type Setting, wholeNumber } from './setting.ts';

type LapTable = BlockOf<'LapTableBlock'>;
type Column = NonNullable<NonNullable<LapTable['lapColumns']>[number]>;
type Kpi = NonNullable<NonNullable<LapTable['lapKPIs']>[number]>;

/**
 * TIME anywhere in the name wins over the first part. A group's own name gives itself back, so the
 * sort below can use this on groups and single fields alike.
 */
const groupOf = (field: string) => (field.includes('TIME') ? 'TIME' : field.split('_')[0]);

/** The values that a lap has, by what they are about. */
export const lapColumnFieldOptions: readonly SelectOption[] = Object.entries(
  groupBy(Object.keys(EnumLapColumnField), groupOf),
)
  .map(([group, fields]) =>
    fields.length === 1 ? ownOptions(fields)[0] : { label: group, value: group, children: ownOptions(fields) },
  )
  .sort((one, other) => groupOf(one.value).localeCompare(groupOf(other.value)));

const colour = <Name extends string>(name: Name): Setting<Name> => ({
  name,
  label: 'Colour',
  as: 'colour',
  width: '5rem',
});

export const lapColumns: Rows<Column> = {
  item: 'column',
  columns: [
    { name: 'field', label: 'Field', as: 'choice', options: lapColumnFieldOptions, rules: { required: true } },
    { name: 'label', label: 'Label', as: 'text' },
    colour('backgroundColor'),
  ],
  newRow: { field: null, label: '', backgroundColor: null },
};

/**
 * Passes while either limit is empty, and when both are equal. With a lower limit of 4, an upper
 * one of 3 gets the message.
 */
const notBelow = (path: string) => {
  const read = pathReader(path);
  return (upper: unknown, values: object) => {
    const lower = read(values);
    return (
      typeof upper !== 'number' || typeof lower !== 'number' || upper >= lower || 'Must not be below the lower limit'
    );
  };
};

export const lapKpis: Rows<Kpi> = {
  item: 'KPI',
  columns: [
    { name: 'field', label: 'Field', as: 'text', rules: { required: true } },
    { name: 'label', label: 'Label', as: 'text', rules: { required: true } },
    colour('backgroundColor'),
    { name: 'decimals', label: 'Decimals', as: 'number', width: '4.5rem', rules: wholeNumber(0, 10) },
    {
      name: 'lowerLimit.limit',
      label: 'Lower ≤',
      as: 'number',
      width: '5rem',
      // The rule stands on the upper limit only, so a change here must have that field checked
      // again.
      rules: (row) => ({ deps: `${row}.upperLimit.limit` }),
    },
    colour('lowerLimit.backgroundColor'),
    {
      name: 'upperLimit.limit',
      label: 'Upper ≥',
      as: 'number',
      width: '5rem',
      rules: (row) => ({ validate: notBelow(`${row}.lowerLimit.limit`) }),
    },
    colour('upperLimit.backgroundColor'),
  ],
  newRow: { field: '', label: '', backgroundColor: null },
};
