import { z } from 'zod';
import type { UpdateByIdRunSheetInput } from '../../api/generated/types.ts';
import { pathReader } from '../../domain/paths.ts';
import type { TypedUnit } from '../../domain/units.ts';
import type { RunSheet } from '../../runs/data/run-sheet.ts';

/** A column as it stands in the settings that people import. Any other `component` gives empty cells. */
const columnSchema = z.looseObject({
  /** The path in the run sheet ("weather.TAir"), or the key of the setup's value */
  name: z.string(),
  title: z.string().nullish(),
  /** Classes of the column's cells */
  className: z.string().nullish(),
  component: z.string().nullish(),
  showInline: z.boolean().nullish(),
});
export const runSheetTableSchema = z.array(columnSchema);
export type RunSheetColumn = z.infer<typeof columnSchema>;

/** What the letter before a capital says that a value measures: "weather.TAir" is a temperature. */
const units: readonly [RegExp, TypedUnit][] = [
  [/^m[A-Z]/, { type: 'MASS', unit: 'KILOGRAMS' }],
  [/^T[A-Z]/, { type: 'TEMPERATURE', unit: 'CELSIUS' }],
  [/^p[A-Z]/, { type: 'PRESSURE', unit: 'BAR' }],
  [/^r[A-Z]/, { type: 'RATIO', unit: 'PERCENT' }],
];

/** What the server works out itself, and refuses from anybody else */
const calculated: Record<Exclude<keyof RunSheet, keyof UpdateByIdRunSheetInput>, true> = {
  _id: true,
  contestant: true,
  driver: true,
  endTime: true,
  kpiUpdatedAt: true,
  lastModifiedBy: true,
  mFuelRunEnd: true,
  mFuelRunStart: true,
  rSOCRunEnd: true,
  rSOCRunStart: true,
  session: true,
  setup: true,
  startTime: true,
  tSessionRemainingStartRun: true,
};
export const isCalculated = (name: string) => name.split('.')[0] in calculated;

/** They are empty until somebody ticks them. */
const flags = ['fuelDrainedBeforeRun', 'isLocked', 'isLockedByLaptimeService', 'timingServiceShouldIgnore'];

type FieldKind = { type?: 'number' | 'checkbox'; typedUnit?: TypedUnit };

/** How a value is edited. Where this run sheet has none, its name tells. */
export function fieldKindOf(name: string, runSheet: unknown): FieldKind {
  const last = name.split('.').at(-1) ?? '';
  const value = pathReader(name)(runSheet);
  if (typeof value === 'boolean' || flags.includes(last)) return { type: 'checkbox' };
  const typedUnit = units.find(([pattern]) => pattern.test(last))?.[1];
  if (typedUnit) return { typedUnit };
  return typeof value === 'number' || /^[A-Za-z][A-Z]/.test(last) ? { type: 'number' } : {};
}
