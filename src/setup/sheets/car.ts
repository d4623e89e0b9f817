import type { ComponentType } from 'react';
import type { EnumPersonRole } from '../../api/generated/enumerations/EnumPersonRole.ts';
import type { ServerValue } from '../../domain/values.ts';
import type { CarSetup } from '../runtime/SetupContextProvider.tsx';
import type { Dampers } from './options/dampers.ts';
import type { Option } from './options/options.ts';
import type { SystemsGrid } from './options/systems.ts';
import type { Unit } from './units.ts';

/** How a value of the setup is shown and typed. */
export interface CarValue {
  /** Where the name doesn't tell it: `hRide` is a height in millimetres. "number" and "text" are values without one. */
  unit?: Unit;
  /** At least this many. What was typed with more has more. */
  decimals?: number;
  options?: readonly Option[];
  partOf?: PartOfValue;
  /** Only these people change it, wherever it stands. Everybody else reads it. */
  roles?: Roles;
}

/** For a value that is stored as a part of another one, at `path`. */
export interface PartOfValue {
  path: string;
  fromServer(whole: ServerValue): ServerValue;
  toServer(typed: ServerValue, whole: ServerValue): ServerValue;
}

/**
 * By their path: "front.spring.kSpring". The same for several places stands once: "axle.spring.kSpring",
 * "corner.hRide", "frontCorner.bumpStop.name", "rearCorner.bumpStop.name".
 */
export type CarValues = Readonly<Record<string, CarValue>>;

/** Read from the setup, and drawn anew only when it changes. */
type Told<Value> = (setup: CarSetup | null | undefined) => Value;

/** A value where it needs more than its description. */
export interface PlacedValue {
  value: string;
  /** Shown, but not typed here. */
  isRead?: boolean;
  /** What follows from the setup is a part of the figure, such as the direction of a toe: it stays in a narrow window. */
  suffix?: string | Told<string>;
  /** In place of those of its description. */
  decimals?: number;
  /** Stands for a value that is read and that its list doesn't have. Without it the value itself shows. */
  unknown?: string;
  /** Red while this is true. */
  warns?: Told<boolean>;
}

export type Roles = readonly EnumPersonRole[];
export const chiefs: Roles = ['ADMIN', 'CHIEF_ENGINEER'];
export const engineers: Roles = [...chiefs, 'CAR_ENGINEER'];

/** Worked out from the setup, as it would be stored. */
export interface CalculatedValue extends Pick<PlacedValue, 'warns' | 'decimals'> {
  calculate: Told<ServerValue>;
  unit: Unit;
}

/** What stands in a row. */
export type Cell =
  /** the path of a value */
  | string
  | PlacedValue
  | CalculatedValue
  /** with a colour where people call something by it; at least as wide as `letters`, where it stands among others */
  | { text: string | Told<string | null | undefined>; colour?: string; letters?: number }
  /** chosen among those of the chassis specification: "frontLeft.spring.specification", "rear.kinematicsInternalSpec" */
  | { specification: string }
  | { View: ComponentType };

/** The label, and what stands beside it. */
export type Row = readonly [label: string, ...cells: Cell[]];

/** What the table in the run sheet shows under one title. A unit there ("RH [mm]") isn't told again beside the values. */
export interface TableEntry {
  title: string;
  front: readonly Cell[];
  /** Without it the cells of the front are for the whole car. */
  rear?: readonly Cell[];
}

/** Axle by axle, with a column for each title, or title by title in rows. */
type CarTable = { columns: readonly TableEntry[] } | { rows: readonly TableEntry[] };

/** Rows with a name along their side. */
export interface Group {
  label?: string;
  rows: readonly Row[];
}

/** A part of the car in its sheet. */
export interface Block {
  title?: string;
  /** "frontLeft": where the paths of its values begin. A corner's block has the corner's colour. */
  at?: string;
  groups: readonly (Group | { View: ComponentType<BlockPartProps> })[];
  /** Has the width of the sheet, with its groups side by side. */
  isWide?: boolean;
  /** Opens with a click. */
  isClosed?: boolean;
  /** Offers to copy these values to another corner. With a damper go its clicks. */
  copies?: { to: string; values: readonly string[] };
}

/** What a part that draws itself is told of the block and the car around it. */
export interface BlockPartProps {
  at: string;
  car: Car;
}

/** A row of the sheet: columns of blocks, or of what draws itself. */
export type SheetRow = readonly (readonly (Block | { View: ComponentType<{ car: Car }> })[])[];

/** Everything about a car model that its sheet, its table in the run sheet and their tests need to know. */
export interface Car {
  values: CarValues;
  dampers?: {
    front: Dampers;
    rear: Dampers;
    /** The stroke follows from other values. */
    isStrokeDerived?: boolean;
  };
  systems?: SystemsGrid;
  table: CarTable;
  sheet: readonly SheetRow[];
}
