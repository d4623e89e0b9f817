import type { ColDef, GridOptions } from 'ag-grid-community';
import { convertStringToNumber, plainText } from '../../domain/numbers.ts';
import { compareNaturally } from '../../domain/sorting.ts';

/** What a person types into a cell or a filter of numbers, by the rules of every other field. */
const readNumber = (text: unknown) => {
  const typed = String(text ?? '').trim();
  return typed ? (convertStringToNumber(typed) ?? Number.NaN) : null;
};

const numberErrors = ({ value }: { value: unknown }) => (Number.isNaN(readNumber(value)) ? ['Not a number'] : null);

// Options stay the same objects for the life of the page: a new one would make every grid do its work again.
export const standardColDef = {
  sortable: true,
  unSortIcon: true,
  filter: false,
  filterParams: { buttons: ['apply', 'reset'], closeOnApply: true },
  comparator: compareNaturally,
  // A cell may draw from other fields of its row than its own, so it is drawn again whenever the row is another.
  equals: () => false,
} satisfies ColDef;

/** What a column gets whose values are numbers. */
const numbers = {
  headerClass: 'ag-right-aligned-header',
  cellClass: 'ag-right-aligned-cell tabular-nums',
  cellEditor: 'agTextCellEditor',
  cellEditorParams: { getValidationErrors: numberErrors },
  filterParams: {
    ...standardColDef.filterParams,
    allowedCharPattern: '\\d\\-\\u2212.,',
    numberParser: (text: string | null) => readNumber(text),
    numberFormatter: (value: number | null) => (value === null ? null : plainText(value)),
  },
} satisfies ColDef;

export const columnTypes = {
  numbers,
  /** A column of numbers: they are read, filtered and aligned alike everywhere. */
  figures: { ...numbers, filter: 'agNumberColumnFilter' },
} satisfies Record<string, ColDef>;

export const dataTypeDefinitions: GridOptions['dataTypeDefinitions'] = {
  // Cells with an object, such as the handlers of `TableActions`, are drawn by renderers and have no text.
  object: { baseDataType: 'object', extendsDataType: 'object', valueFormatter: () => '' },
  number: {
    baseDataType: 'number',
    extendsDataType: 'number',
    columnTypes: 'numbers',
    valueParser: ({ newValue }: { newValue: unknown }) => readNumber(newValue),
  },
};
