interface FilterCondition {
  type?: string | null;
  /** the typed text; absent for "blank" and "notBlank" */
  filter?: string | number | null;
}

interface CombinedCondition {
  operator: 'AND' | 'OR';
  conditions: FilterCondition[];
}

/** The column filters of a grid by row field, as the grid gives them. */
export type GridFilterModel = Record<string, FilterCondition | CombinedCondition>;

type Operators = Record<string, { regex: string } | { in: readonly (string | boolean)[] }>;

/** A filter as the paged lists of the server take it. */
export interface ServerFilter {
  _operators?: Operators;
  AND?: ServerFilter[];
  OR?: ServerFilter[];
}

/** Typed text stands for itself: "1.5 (wet)" finds just that. */
const escapeRegex = (text: string) => text.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&');

const patterns: Record<string, (text: string) => string> = {
  equals: (text) => `^${text}$`,
  notEqual: (text) => `^(?!${text}$)`,
  contains: (text) => `.*${text}.*`,
  notContains: (text) => `^((?!${text}).)*$`,
  startsWith: (text) => `^${text}.*`,
  endsWith: (text) => `.*${text}$`,
  blank: () => '^$',
  notBlank: () => '^((?!^$).)+$',
};

function conditionOn(field: string, { type, filter }: FilterCondition): { _operators: Operators } {
  const toPattern = Object.hasOwn(patterns, type ?? '') ? patterns[type as string] : patterns.contains;
  const pattern = toPattern(escapeRegex(String(filter ?? '')));
  return { _operators: { [field]: { regex: `/${pattern.replaceAll('/', '\\/')}/i` } } };
}

const isCombined = (condition: FilterCondition | CombinedCondition): condition is CombinedCondition =>
  'conditions' in condition;

/** What an older version or a broken storage has left behind is no condition, and must not keep a list from opening. */
const isReadable = (condition: FilterCondition | CombinedCondition | null): boolean =>
  typeof condition === 'object' &&
  condition !== null &&
  (!isCombined(condition) ||
    (['AND', 'OR'].includes(condition.operator) &&
      Array.isArray(condition.conditions) &&
      condition.conditions.every(isReadable)));

const conditionsOf = (model: GridFilterModel) => Object.entries(model).filter(([, condition]) => isReadable(condition));

/** One server condition for each filtered column, to stand in an `AND` list. */
export const convertGridFiltersToOperatorsArray = (model: GridFilterModel = {}): ServerFilter[] =>
  conditionsOf(model).map(([field, condition]) =>
    isCombined(condition)
      ? { [condition.operator]: condition.conditions.map((each) => conditionOn(field, each)) }
      : conditionOn(field, condition),
  );

/** The same as one filter. Combined conditions with the same operator share a list. */
export function convertGridFiltersToServerFilter(model: GridFilterModel = {}): ServerFilter {
  const filter: ServerFilter & { _operators: Operators } = { _operators: {} };
  for (const [field, condition] of conditionsOf(model)) {
    if (isCombined(condition)) {
      const added = condition.conditions.map((each) => conditionOn(field, each));
      if (added.length) filter[condition.operator] = [...(filter[condition.operator] ?? []), ...added];
    } else Object.assign(filter._operators, conditionOn(field, condition)._operators);
  }
  return filter;
}

/** Chosen values by server field; none chosen means no restriction. */
export type DropdownFilters = Record<string, readonly (string | boolean)[]>;

/** What a screen keeps of its filters, usually in local storage. */
export interface CombinedFilters {
  agGridFilters?: GridFilterModel;
  dropdownFilters?: DropdownFilters;
}

/** The server filter of a screen's own drop-downs together with the grid's column filters. */
export const combineFilters = ({ dropdownFilters = {}, agGridFilters = {} }: CombinedFilters): ServerFilter => ({
  AND: [
    ...convertGridFiltersToOperatorsArray(agGridFilters),
    ...Object.entries(dropdownFilters)
      .filter(([, values]) => values?.length)
      .map(([field, values]) => ({ _operators: { [field]: { in: values } } })),
  ],
});

/** The setter of `useLocalStorage` or `useState`. */
type SetState = (update: (state: CombinedFilters | undefined) => CombinedFilters) => void;
type SetFilter = (filter: ServerFilter) => void;

/** The setter may run its update while React draws, when another state must not be set. */
const change = (setState: SetState, setFilter: SetFilter, next: (state: CombinedFilters) => CombinedFilters) =>
  setState((state = {}) => {
    const changed = next(state);
    queueMicrotask(() => setFilter(combineFilters(changed)));
    return changed;
  });

/** What a screen passes to its grid as `onFilterChanged`. */
export const onFilterChangedHandler = (setState: SetState, setFilter: SetFilter) => (agGridFilters: GridFilterModel) =>
  change(setState, setFilter, (state) => ({ ...state, agGridFilters }));

/** The same for the screen's drop-downs. */
export const onDropdownFilterChangedHandler =
  (setState: SetState, setFilter: SetFilter) => (dropdownFilters: DropdownFilters) =>
    change(setState, setFilter, ({ agGridFilters }) => ({ dropdownFilters, agGridFilters }));
