/*
 * Prepares runs for a table that sets car setups side by side: it collects the calculations that
 * the fields need, turns field values into display texts, sorts and groups the runs, and marks
 * what changed. Texts are stored by run sheet id, then by field and element index, so a cell must
 * be asked for with a field index of the same config. Marking compares a run with the one before
 * it in the list that is passed in, so the order of that list decides what counts as a change.
 */
import { assertUnreachable, notNullish } from './guards.ts';
import type { LimitState } from './limits.ts';
import { runSheetName } from './names.ts';
import { parseNumericValue } from './numbers.ts';
import type { LoadedRun, PlotRunSheet } from './plot/loaded-runs.ts';
import { compareRuns } from './run-order.ts';
import { sessionNames } from './session-names.ts';
import { calculationKey, readFieldValue, type SetupReaders } from './setup-values.ts';
import type { TypedUnit } from './units.ts';
import { convertServerValueToDisplayString } from './values.ts';

type Element = {
  field: string;
  unitType?: TypedUnit | null;
  gain?: number | null;
  offset?: number | null;
  decimals?: number | null;
};
type SetupTableConfig = {
  fields: readonly { label?: string | null; elements: readonly Element[] }[];
  groupBy?: string | null;
  startNumberSort?: string | null;
};
type FormattedValue = { formattedValue: string; highlight: LimitState };
/** By run sheet, table field and element of the field */
type FormattedValues = ReadonlyMap<string, readonly (readonly FormattedValue[])[]>;

const missing = new Set(['', 'null', 'undefined']);

/**
 * A Date has to be caught before the object branch, where JSON.stringify would put its text in
 * quotes.
 */
function asText(value: unknown): string {
  if (value instanceof Date) return value.toISOString();
  return typeof value === 'object' ? JSON.stringify(value) : String(value);
}

/**
 * STRING units skip number parsing, so digits in a text stay as they were written. For numbers the
 * gain comes before the offset: a parsed 10 with gain 2 and offset 1 goes on as 21. What yields no
 * number is shown as text, without gain or offset.
 */
function formatValue(value: unknown, { decimals, gain, offset, unitType }: Element): string {
  if (!notNullish(value) || (typeof value === 'string' && missing.has(value.trim()))) return '-';
  const number = unitType?.type === 'STRING' ? Number.NaN : parseNumericValue(value);
  if (Number.isNaN(number)) return asText(value);
  return convertServerValueToDisplayString({
    value: number * (gain ?? 1) + (offset ?? 0),
    type: 'text',
    typedUnit: unitType,
    limitDecimals: decimals,
  });
}

/**
 * A calculation used by several elements is listed several times; a missing config gives an empty
 * list.
 */
const extractUsedCalculationIds = (config: SetupTableConfig | null | undefined): string[] =>
  (config?.fields ?? [])
    .flatMap((field) => field.elements)
    .map((element) => calculationKey(element.field))
    .filter(notNullish);

type ValuesByRun = {
  config?: SetupTableConfig | null;
  calulationFnById: SetupReaders['calculations'];
  data: readonly LoadedRun[];
  partsWithTracking: SetupReaders['parts'];
};

function getFormattedDisplayValuesByRun({ calulationFnById, config, data, partsWithTracking }: ValuesByRun) {
  const readers = { calculations: calulationFnById, parts: partsWithTracking };
  const formatted = new Map<string, FormattedValue[][]>();
  if (!config) return formatted;
  for (const run of data) {
    const values = config.fields.map(({ elements }) =>
      elements.map((element) => {
        const { highlight, value } = readFieldValue(element.field, run, readers);
        return { formattedValue: formatValue(value, element), highlight };
      }),
    );
    // A later run with the same run sheet id replaces the texts of the earlier one.
    formatted.set(run.runSheet?._id ?? '', values);
  }
  return formatted;
}

type Grouping<Run> = {
  data: readonly Run[];
  groupSetting?: 'first-to-last' | 'last-to-first' | null;
  startNumberSort?: string | null;
  groupBy?: string | null;
};

/**
 * Without a grouping the runs share one key and form a single group. An id that is null falls back
 * to that of the nested record, then to an empty key shared by runs that have neither.
 */
function groupKey(runSheet: PlotRunSheet, groupBy: string | null | undefined): string {
  switch (groupBy) {
    case 'session':
      return runSheet.sessionID ?? runSheet.session?._id ?? '';
    case 'contestant':
      return runSheet.contestantID ?? runSheet.contestant?._id ?? '';
    case '':
    case null:
    case undefined:
      return 'none';
    default:
      return assertUnreachable(groupBy as never);
  }
}

/** The runs as the table shows them: the listed cars first, then by start number and by start. */
function getGroupedRunsToDisplay<Run extends LoadedRun>(grouping: Grouping<Run>) {
  const { data, groupBy, groupSetting, startNumberSort } = grouping;
  const listed = (startNumberSort ?? '').split(',').map((startNumber) => startNumber.replace(/\s/g, ''));
  // Anything but 'first-to-last', also no setting, turns the order by start around. Place and
  // start number stay ascending either way.
  const direction = groupSetting === 'first-to-last' ? 1 : -1;
  const names = sessionNames(data.map(({ runSheet }) => runSheet?.session));
  const runs = data.flatMap((run) => {
    if (!run.runSheet) return [];
    const startNumber = String(run.runSheet.contestant?.startNumber ?? '');
    // A run without a start number isn't looked up; like an unlisted car it gets the place after
    // the whole list.
    const place = startNumber ? listed.indexOf(startNumber) : -1;
    return [
      {
        run: {
          ...run,
          runSheet: run.runSheet as NonNullable<Run['runSheet']>,
          name: runSheetName(run.runSheet, names),
        },
        startNumber,
        place: place < 0 ? listed.length : place,
      },
    ];
  });
  // The 0 keeps the length finite when no runs are left. With a longest number of three
  // characters, '7' is compared as '007' and '12' as '012', so that the order of texts follows
  // that of the numbers.
  const length = Math.max(0, ...runs.map((one) => one.startNumber.length));
  const padded = (startNumber: string) => startNumber.padStart(length, '0');
  const compareNumbers = (a: string, b: string) => (a < b ? -1 : a > b ? 1 : 0);
  runs.sort(
    (a, b) =>
      a.place - b.place ||
      compareNumbers(padded(a.startNumber), padded(b.startNumber)) ||
      direction * compareRuns(a.run.runSheet, b.run.runSheet),
  );
  // A Map keeps the order of insertion, so groups follow their first run in the sorted list, and
  // runs stay sorted within each group.
  const groups = new Map<string, (typeof runs)[number]['run'][]>();
  for (const { run } of runs) {
    const key = groupKey(run.runSheet, groupBy);
    groups.set(key, [...(groups.get(key) ?? []), run]);
  }
  return [...groups].map(([key, grouped]) => ({ groupKey: key, runs: grouped }));
}

type Cell = {
  runsToDisplay: readonly LoadedRun[];
  formattedDisplayValuesByRun: FormattedValues;
  runToDisplayI: number;
  fieldI: number;
};
type CellEntry = { label: string; highlight: LimitState | 'change' };

/** A cell's texts, marked where they differ from the run before. */
function getFieldDataWithChangeInfo(cell: Cell): CellEntry[] {
  const { fieldI, formattedDisplayValuesByRun, runsToDisplay, runToDisplayI } = cell;
  const valuesOf = (run: LoadedRun | undefined) =>
    run && formattedDisplayValuesByRun.get(run.runSheet?._id ?? '')?.[fieldI];
  // The first run has none before it, so its cells get no change mark.
  const previous = valuesOf(runsToDisplay[runToDisplayI - 1]);
  return (valuesOf(runsToDisplay[runToDisplayI]) ?? []).map(({ formattedValue, highlight }, index) => {
    // Compares the texts as shown: a difference too small to appear in them is not marked.
    const hasChanged = previous !== undefined && previous[index]?.formattedValue !== formattedValue;
    return { label: formattedValue, highlight: highlight ?? (hasChanged ? 'change' : undefined) };
  });
}

/** The data of the setup comparison table */
export const carSetup = {
  extractUsedCalculationIds,
  getFormattedDisplayValuesByRun,
  getGroupedRunsToDisplay,
  getFieldDataWithChangeInfo,
};
