/*
 * Defines for each field of `EnumLapColumnField` how its column looks, where its value comes from
 * and how it is edited. Small factories such as `raw`, `amount` and `data` build the parts that
 * are alike, and `lapColumns` puts them together. A column shows itself through `text`, through a
 * `Cell` or, as the comments do, through its `edit` alone. The functions get the row and a
 * `Place`, so that one definition can serve a cell for each sector or KPI. Nothing is saved here:
 * `toLap` and `toData` only say what an entry would change.
 */
import type { ComponentType } from 'react';
import type { EnumLapColumnField } from '../../api/generated/enumerations/EnumLapColumnField.ts';
import type { UpdateByIdLapDataInput, UpdateByIdLapInput } from '../../api/generated/types.ts';
import { clockText } from '../../domain/clock-text.ts';
import { notNullish } from '../../domain/guards.ts';
import { manualDataOf } from '../../domain/lap-consumption.ts';
import { pathReader } from '../../domain/paths.ts';
import { convertServerValueToDisplayString, type InputType, type ServerValue } from '../../domain/values.ts';
import { timeLocale } from '../../frame/base/timeLocale.ts';
import type { Lap } from '../../runs/data/run-sheet.ts';
import type { LapTable } from './LapTableContext.ts';
import { LapTypeCell } from './LapTypeCell.tsx';
import { DayTimeCell, LapTimeCell, TimeRemainingCell, TrackLayoutCell } from './lap-cells.tsx';
import { isCaution, kpiColour, lookOfMark, wordsOfMark } from './lap-marks.ts';
import { type LapTableRow, wholePushLaps } from './lap-rows.ts';
import { isPlannedTime } from './lap-times.ts';
import { sumOfSectors, withKpi, withSector } from './lap-values.ts';

/** Where a cell is: the sector or KPI of its column, and its table. */
interface Place {
  /**
   * Counts from 0. For a KPI it is the index in the list from `kpisOf`.
   */
  place: number;
  table: LapTable;
}

export interface LapCellProps {
  row: LapTableRow;
  /** Names the row for `LapWriter`. */
  rowKey: string;
  /** In the order of the run, whatever the table shows. */
  index: number;
  place: number;
  marks: string;
  /** What assistive technology calls the cell's field. */
  name: string;
}

/**
 * Each edit in `lapColumns` has either `toLap` or `toData`, and this decides where an entry lands:
 * in the lap itself, or in the data kept beside that of the services.
 */
interface Editing {
  /** In what the lap's person typed, or in the lap itself. */
  type: InputType;
  /** Where the edit queue has the value, within its lap. */
  path(at: Place): string;
  /** For a value that shows in another form than it is stored in. */
  fromStored?(stored: ServerValue, at: Place): ServerValue;
  /** May be typed behind the number. */
  unit?: string;
  /** A lap can also charge the battery. */
  isSigned?: boolean;
  decimals?: number;
  fixedDecimals?(at: Place): number | null;
  value(row: LapTableRow, at: Place): ServerValue;
  /**
   * In these columns it is a measured or calculated value, kept apart from `value` so that it
   * isn't taken for a typed one.
   */
  placeholder?(row: LapTableRow, at: Place): ServerValue;
  /** The value is only planned: whoever types the same has seen it driven. */
  isProposed?(row: LapTableRow): boolean;
  /** Values of the lap that follow from a typed one. */
  toLap?(typed: ServerValue, lap: Partial<Lap>, at: Place): UpdateByIdLapInput;
  /** For values that the services measure, too: the typed one is kept beside theirs. */
  toData?(typed: ServerValue, at: Place): UpdateByIdLapDataInput;
  /** Also where laps aren't typed in by hand. */
  isAlways?: boolean;
  /** Not in the row that becomes a lap. */
  needsLap?: boolean;
}

export interface LapColumn {
  /** px. The widest content fits, so that a new value moves nothing. */
  width: number | ((at: Place) => number);
  align?: 'left' | 'center';
  /** May hold more than fits. Each clipped cell makes the browser paint the page more slowly. */
  clips?: boolean;
  /** Shares the width that is left. */
  isWide?: boolean;
  /** Stands in the head for this word of its label. */
  icon?: 'FUEL' | 'SOC' | 'ENERGY';
  /** One cell for each of these. */
  spread?: 'sectors' | 'kpis';
  isShown?(table: LapTable): boolean;
  /** Does the lap have this cell's value at all? Its layout may have fewer sectors than others of the event. */
  isPresent?(row: LapTableRow, place: number): boolean;
  /** Why the column can't show anything. */
  warning?(table: LapTable): string | undefined;
  /** A ground of the user's choice. */
  ground?(row: LapTableRow, at: Place): string | null | undefined;
  text?(row: LapTableRow, at: Place): string;
  /**
   * `false` is allowed so that a definition can be a bare condition, as in `row[name] < 2 &&
   * 'text-error'`.
   */
  look?(row: LapTableRow, at: Place & { marks: string }): string | undefined | false;
  /** Which best time it is, in words. */
  best?(marks: string, place: number): string | undefined;
  toolTip?(row: LapTableRow, at: Place): string | undefined | false | null;
  edit?: Editing;
  Cell?: ComponentType<LapCellProps>;
}

type Name = keyof LapTableRow;
/** Worked out for every row. */
type Calculated = {
  /**
   * Keeps a key only if its value is a number that can't be null or undefined; the others become
   * `never` and drop out of the union. That is why `pushLaps` can compare `row[name]` without
   * looking for a missing value first.
   */
  [Key in Name]: LapTableRow[Key] extends number ? Key : never;
}[Name];

const shown = (value: ServerValue, type: InputType, limitDecimals?: number) =>
  convertServerValueToDisplayString({ value, type, limitDecimals, emptyValueSymbol: '-' });
const speed = (value: ServerValue) =>
  convertServerValueToDisplayString({
    value,
    typedUnit: { type: 'VELOCITY', unit: 'KILOMETRES_PER_HOUR' },
    limitDecimals: 1,
    emptyValueSymbol: '-',
  });

/**
 * The same words in every row, whatever the lap holds. Entries that spread the result can still
 * replace parts of it, such as the width.
 */
const fixed = (text: string): LapColumn => ({ width: 88, clips: true, text: () => text });
/** As it is stored. */
const raw = (name: Name, more?: Partial<LapColumn>): LapColumn => ({
  width: 56,
  clips: true,
  // Only null and undefined become "-": a stored 0 stays visible.
  text: (row) => `${row[name] ?? '-'}`,
  ...more,
});
const lapNumber = (read: (row: LapTableRow) => number | null | undefined): LapColumn => ({
  width: 36,
  text: (row) => `${read(row) ?? ''}`,
  look: ({ raceControlMessage }) => (isCaution(raceControlMessage) ? 'text-warning' : 'text-muted'),
});

const pushLaps = (name: Calculated, icon?: LapColumn['icon']): LapColumn => ({
  width: 36,
  icon,
  align: 'center',
  text: (row) => `${wholePushLaps(row[name]) ?? ''}`,
  // The colour goes by the number itself and not by what `wholePushLaps` makes of it: 1.9 is red,
  // 2 is not.
  look: (row) => row[name] < 2 && 'text-error',
});

interface Amount {
  name: Calculated | Typed;
  icon: 'FUEL' | 'SOC';
  /**
   * Names the flag of the row which says that push lap consumption went into the figure. The
   * figure is then in italics, and with `explains` a tooltip gives the reason.
   */
  usedPush?: 'usePushLapFuel' | 'usePushLapSoC';
  explains?: boolean;
  decimals?: number;
  edit?: Editing;
}

const isNegative = (value?: number | null) => typeof value === 'number' && value < 0;

/** A mass in kg, or a charge in percent of the battery. */
const amount = ({ name, icon, usedPush, explains, decimals = 1, edit }: Amount): LapColumn => ({
  width: 56,
  icon,
  text: (row) => shown(row[name], icon === 'SOC' ? 'percent' : 'number', decimals),
  look: (row) => `${isNegative(row[name]) ? 'text-error' : ''} ${usedPush && row[usedPush] ? 'italic' : ''}`,
  toolTip: (row) => explains && usedPush && row[usedPush] && 'Push lap consumption used',
  edit,
});

/**
 * Picks the entry with the source MANUAL among the data of a lap, so that the path of an edit
 * doesn't lead to what a service has measured.
 */
const MANUAL = 'data.$items.source=MANUAL';

type Typed = 'mFuelConsumptionThisLap' | 'mFuelLapEnd' | 'rSOCConsumptionThisLap' | 'rSOCLapEnd';

const data = (name: Typed, type: InputType, decimals: number, placeholder?: Calculated): Editing => ({
  type,
  path: () => `${MANUAL}.${name}`,
  unit: type === 'number' ? 'kg' : undefined,
  decimals,
  // A typed value goes first, even a 0; the lap's own is used only where nothing was typed.
  value: (row) => manualDataOf(row)?.[name] ?? row[name],
  placeholder: placeholder && ((row) => row[placeholder]),
  toData: (typed) => ({ [name]: typed }),
});

/**
 * Turns kilograms into litres: 45 kg at a density of 0.75 give 60 l. A missing density or one of 0
 * gives undefined instead of a division by zero, and so does a missing mass.
 */
const volume = (mass: number | null | undefined, density?: number | null) =>
  density && typeof mass === 'number' ? mass / density : undefined;

const NO_DENSITY = 'Density not defined. Please enter density in the fuel section or on the event settings.';

const fuelVolume = (name: 'mFuelLapStartCalculated' | 'mFuelLapEndCalculated', edit?: Editing): LapColumn => ({
  width: 56,
  icon: 'FUEL',
  warning: ({ density }) => (density ? undefined : NO_DENSITY),
  // Without a density there is no volume, so every row shows "-" and `warning` tells why.
  text: (row, { table }) => shown(volume(row[name], table.density), 'number', 1),
  look: (row) => `${isNegative(row[name]) ? 'text-error' : ''} ${row.usePushLapFuel ? 'italic' : ''}`,
  // The column that can be edited leaves this out, as the mass at the end of a lap does; there
  // only the italics hint at it.
  toolTip: (row) => !edit && row.usePushLapFuel && 'Push lap consumption used',
  edit,
});

/**
 * One name serves as the path, as the key that is read and as the key that is written, so the
 * three can't drift apart.
 */
const comment = (name: 'lapComment' | 'lapCommentSystems', width: number): LapColumn => ({
  width,
  isWide: true,
  align: 'left',
  edit: {
    type: 'text',
    isAlways: true,
    path: () => name,
    value: (row) => row[name],
    toLap: (typed) => ({ [name]: typed }),
  },
});

/**
 * As `place` starts at 0, a layout with 3 sectors has the places 0 to 2. Where the number of
 * sectors is missing or 0 there is no limit, and every sector counts as present.
 */
const hasSector = ({ trackLayout }: LapTableRow, place: number) =>
  place < (trackLayout?.NSectorsTiming || Number.POSITIVE_INFINITY);

/**
 * Empty entries go before anything is counted: of a KPI, a null and another KPI, the last has
 * place 1, not 2. Whoever spreads the columns must count in this list and not in `lapKPIs`.
 */
export const kpisOf = ({ lapKPIs }: LapTable['block']) => (lapKPIs ?? []).filter(notNullish);
/**
 * `place` has to lie within the list, since those who call this read `field` and `decimals` from
 * the result without a check.
 */
const kpiAt = ({ table, place }: Place) => kpisOf(table.block)[place];
/**
 * The `field` of a KPI is a path within `lapKPI`, not within the row.
 */
const kpiValue = (row: LapTableRow, at: Place) => pathReader(kpiAt(at).field ?? '')(row.lapKPI) as ServerValue;

/**
 * The `Record` type asks for an entry for each member of the enumeration, so a new field doesn't
 * compile until it has its column here. Where an entry spreads the result of a factory, what
 * stands after it wins.
 */
export const lapColumns: Record<EnumLapColumnField, LapColumn> = {
  // Some languages write "12:14:34 PM".
  DAYTIME: {
    // A sample clock text decides: "12:14:34" has 8 characters and gets 66 px, and a longer one
    // gets 86. As a function it reads the locale when the width is asked for, not once when the
    // module loads.
    width: () => (clockText(0, { locale: timeLocale(), showSeconds: true }).length > 8 ? 86 : 66),
    Cell: DayTimeCell,
  },
  DRIVER_CALLOUT: fixed('CALLOUT'),
  DRIVER_CALLOUT2: fixed('CALLOUT2'),
  ENERGY_CONSUMPTION_LAP: raw('rEnergyConsumptionThisLap', { icon: 'ENERGY' }),
  ENERGY_LAP_DATA: { ...fixed('deprecated'), icon: 'ENERGY' },
  ENERGY_LAP_END: raw('energyRemaining', { icon: 'ENERGY' }),
  ENERGY_LAP_END_DATA: { ...fixed('deprecated'), icon: 'ENERGY' },
  ENERGY_LAP_START: raw('rEnergyLapStartCalculated', { icon: 'ENERGY' }),
  ENERGY_REMAINING_PUSH_LAP: pushLaps('pushLapsRemainingEnergy', 'ENERGY'),
  FUEL_CONSUMPTION_LAP: amount({
    name: 'mFuelConsumptionThisLap',
    icon: 'FUEL',
    decimals: 2,
    edit: data('mFuelConsumptionThisLap', 'number', 2),
  }),
  FUEL_LAP_DATA: { ...fixed('Deprecated'), icon: 'FUEL' },
  FUEL_LAP_END: amount({
    name: 'mFuelLapEndCalculated',
    icon: 'FUEL',
    usedPush: 'usePushLapFuel',
    edit: data('mFuelLapEnd', 'number', 2, 'mFuelLapEndCalculated'),
  }),
  FUEL_LAP_END_DATA: { ...fixed('Deprecated'), icon: 'FUEL' },
  FUEL_LAP_START: amount({
    name: 'mFuelLapStartCalculated',
    icon: 'FUEL',
    usedPush: 'usePushLapFuel',
    explains: true,
  }),
  FUEL_REMAINING_PUSH_LAP: pushLaps('pushLapsRemainingFuel'),
  FUEL_VOLUME_CONSUMPTION_LAP: { ...fixed('To be implemented'), width: 120, icon: 'FUEL' },
  FUEL_VOLUME_LAP_END: fuelVolume('mFuelLapEndCalculated', {
    type: 'number',
    // The litres aren't stored. This is the same mass that `FUEL_LAP_END` edits, so what is read
    // from the path goes through `fromStored`, and an entry goes back through `toData`.
    path: () => `${MANUAL}.mFuelLapEnd`,
    fromStored: (mass, { table }) => volume(mass as number | null, table.density),
    unit: 'l',
    decimals: 2,
    value: (row, { table }) => volume(manualDataOf(row)?.mFuelLapEnd ?? row.mFuelLapEnd, table.density),
    placeholder: (row, { table }) => volume(row.mFuelLapEndCalculated, table.density),
    // Back to a mass: 60 l at a density of 0.75 are saved as 45 kg. Anything but a number, such as
    // an emptied field, is saved as null.
    toData: (typed, { table }) => ({ mFuelLapEnd: typeof typed === 'number' ? typed * (table.density ?? 1) : null }),
  }),
  FUEL_VOLUME_LAP_START: fuelVolume('mFuelLapStartCalculated'),
  FUEL_VOLUME_REMAINING_PUSH_LAP: { ...fixed('To be implemented'), width: 120 },
  LAPCOMMENT: comment('lapComment', 108),
  LAPCOMMENTSYSTEMS: { ...comment('lapCommentSystems', 120), look: () => 'uppercase' },
  LAPKPI: {
    // Only a KPI set to 0 decimals gets the narrow column; one without a setting gets the wide
    // one.
    width: (at) => (kpiAt(at).decimals === 0 ? 58 : 72),
    spread: 'kpis',
    text: (row, at) => {
      const value = kpiValue(row, at);
      // A row that is no stored lap yet stays blank, while a stored lap without this KPI shows
      // "-".
      if (!row._id) return '';
      return convertServerValueToDisplayString({ value, fixedDecimals: kpiAt(at).decimals, emptyValueSymbol: '-' });
    },
    ground: (row, at) => kpiColour(kpiValue(row, at), kpiAt(at)),
    edit: {
      type: 'number',
      path: (at) => `lapKPI.${kpiAt(at).field}`,
      needsLap: true,
      fixedDecimals: (at) => kpiAt(at).decimals,
      value: kpiValue,
      toLap: (typed, lap, at) => withKpi(lap, kpiAt(at).field ?? '', typed),
    },
  },
  LAPTIME: {
    width: 94,
    Cell: LapTimeCell,
    // The look of a best time goes first; only without one is a planned time muted and in italics.
    // `LapTimeCell` makes the same two tests and sets its own strong text only if neither holds,
    // so the rules have to change together.
    look: (row, { marks }) => lookOfMark(marks, 0) ?? (isPlannedTime(row) && 'text-muted italic'),
    best: (marks) => wordsOfMark(marks, 0),
    edit: {
      type: 'time',
      path: () => 'tLapManual',
      // Where no lap time was typed, or a 0, the typed sectors give one.
      value: ({ tLapManual, tSectorsManual }) => tLapManual || sumOfSectors(tSectorsManual),
      placeholder: ({ tLapMax }) => tLapMax,
      // Only an exact 0 makes the time a proposal; a missing manual number doesn't.
      isProposed: ({ NLapRunManual }) => NLapRunManual === 0,
      toLap: (typed) => ({ tLapManual: typed as number | null }),
    },
  },
  LAPTYPE: { width: 46, align: 'left', Cell: LapTypeCell },
  NLAPRUN: lapNumber(({ NLapRun }) => NLapRun),
  NLAPSESSION: lapNumber(({ NLapSession, NLapSessionManual }) => NLapSession ?? NLapSessionManual),
  NLAPSTINT: raw('NLapStint', { width: 36 }),
  POSITION: raw('position', { width: 36 }),
  POWER_MODE: raw('powerMode'),
  RACECONTROLMESSAGE: {
    width: 88,
    align: 'left',
    clips: true,
    text: ({ raceControlMessage }) => raceControlMessage ?? '',
    // The column clips its text, so the tooltip has the whole message.
    toolTip: ({ raceControlMessage }) => raceControlMessage,
  },
  SECTORSPEEDS: {
    width: 46,
    spread: 'sectors',
    isPresent: hasSector,
    text: (row, { place }) => speed(row.vCarSectors?.[place]),
  },
  SECTORTIMES: {
    width: 67,
    spread: 'sectors',
    isPresent: hasSector,
    // Chosen for each sector by itself: if timing has missed only the second one, that cell shows
    // the typed time and its neighbours the measured ones.
    text: ({ tSectorsTiming, tSectorsManual }, { place }) =>
      convertServerValueToDisplayString({ value: tSectorsTiming?.[place] ?? tSectorsManual?.[place], type: 'time' }),
    // Mark 0 belongs to the lap time, as `LAPTIME` reads it, so the sector at place 0 has mark 1.
    // Without the shift each sector would show the mark of the one before.
    look: (_, { marks, place }) => lookOfMark(marks, place + 1),
    best: (marks, place) => wordsOfMark(marks, place + 1),
    edit: {
      type: 'time',
      path: ({ place }) => `tSectorsManual.$list.${place}`,
      value: (row, { place }) => row.tSectorsManual?.[place],
      placeholder: (row, { place }) => row.tSectorsTiming?.[place],
      // A sector is one value in a list, so `withSector` gets the lap and the place along with the
      // typed time.
      toLap: (typed, lap, { place }) => withSector(lap, place, typed as number | null),
    },
  },
  SESSION_TIME_REMAINING: { width: 88, isShown: ({ options }) => !!options.showTimeRemaining, Cell: TimeRemainingCell },
  SOC_CONSUMPTION_LAP: amount({
    name: 'rSOCConsumptionThisLap',
    icon: 'SOC',
    decimals: 2,
    edit: { ...data('rSOCConsumptionThisLap', 'percent', 2), isSigned: true },
  }),
  SOC_LAP_DATA: { ...fixed('Deprecated'), icon: 'SOC' },
  SOC_LAP_END: amount({
    name: 'rSoCLapEndCalculated',
    icon: 'SOC',
    usedPush: 'usePushLapSoC',
    edit: data('rSOCLapEnd', 'percent', 1, 'rSoCLapEndCalculated'),
  }),
  SOC_LAP_END_DATA: { ...fixed('Deprecated'), icon: 'SOC' },
  SOC_REMAINING_PUSH_LAP: pushLaps('pushLapsRemainingSoC', 'SOC'),
  SOC_LAP_START: amount({
    name: 'rSoCLapStartCalculated',
    icon: 'SOC',
    usedPush: 'usePushLapSoC',
    explains: true,
  }),
  TCELL: raw('TCell'),
  TOPSPEED: { width: 46, text: (row, { table }) => (table.isManual ? '' : speed(row.vCarLapMax)) },
  TRACK_LAYOUT: { width: 120, align: 'left', Cell: TrackLayoutCell },
  TYRECOMPOUND: raw('tyreCompoundTiming', { width: 72 }),
};
