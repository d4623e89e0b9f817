/*
 * Number filters for cells that hold several figures at once, one for each tyre of the row, with
 * null for a tyre without a figure. ag-grid gives a predicate the typed bounds and the array that
 * the column's `filterValueGetter` returned. `convertNumberFilter` works on the kept model instead
 * of the figures: it rewrites the bounds when the unit changes.
 */
import type { IFilterOptionDef } from 'ag-grid-community';

type Figures = readonly (number | null)[];

/** A set passes when any of its tyres does. The keys are those of the filters that people have stored. */
const option = (
  displayKey: string,
  displayName: string,
  numberOfInputs: 0 | 1 | 2,
  passes: (figures: Figures, one: number, other: number) => boolean,
): IFilterOptionDef => ({
  displayKey,
  displayName,
  numberOfInputs,
  predicate: ([one, other]: number[], figures: Figures | null) => passes(figures ?? [], one, other),
});

/**
 * Nulls are skipped before the test: `null < 5` is true in JavaScript, so a tyre without a figure
 * would pass.
 */
const some =
  (test: (figure: number, one: number, other: number) => boolean) => (figures: Figures, one: number, other: number) =>
    figures.some((figure) => figure !== null && test(figure, one, other));

/**
 * `notEqual` and `notBlank` look at the row as a whole: [1.8, 1.9] fails "Does not equal 1.8"
 * though one tyre differs.
 */
export const cornerFilterOptions: IFilterOptionDef[] = [
  option(
    'equals',
    'Equals',
    1,
    some((figure, one) => figure === one),
  ),
  option('notEqual', 'Does not equal', 1, (figures, one) => !figures.includes(one)),
  option(
    'greaterThan',
    'Greater than',
    1,
    some((figure, one) => figure > one),
  ),
  option(
    'greaterThanOrEqual',
    'Greater than or equal to',
    1,
    some((figure, one) => figure >= one),
  ),
  option(
    'lessThan',
    'Less than',
    1,
    some((figure, one) => figure < one),
  ),
  option(
    'lessThanOrEqual',
    'Less than or equal to',
    1,
    some((figure, one) => figure <= one),
  ),
  option(
    'inRange',
    'Between',
    2,
    some((figure, from, to) => figure >= from && figure <= to),
  ),
  option('blank', 'Blank', 0, (figures) => figures.includes(null)),
  option('notBlank', 'Not blank', 0, (figures) => !figures.includes(null)),
];

interface NumberCondition {
  filter?: number | null;
  filterTo?: number | null;
}

/** The same filter in another unit. */
export function convertNumberFilter<Model extends object>(model: Model, convert: (value: number) => number): Model {
  // Combined conditions each carry their own bounds, so each is converted by itself and the
  // operator is kept.
  if ('conditions' in model && Array.isArray(model.conditions))
    return { ...model, conditions: model.conditions.map((one: object) => convertNumberFilter(one, convert)) };
  // Only real numbers are converted, zero among them; a null or absent bound stays as it was.
  const { filter, filterTo } = model as NumberCondition;
  return {
    ...model,
    ...(typeof filter === 'number' && { filter: convert(filter) }),
    ...(typeof filterTo === 'number' && { filterTo: convert(filterTo) }),
  };
}
