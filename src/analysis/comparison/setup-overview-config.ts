import { z } from 'zod';
import { typedUnitsSchema } from '../../domain/typed-unit-schema.ts';

export const setupOverviewTableElementSchema = z.object({
  /** The path of the value, such as "setup.front.hRide" or "runSheet.weather.TAir" */
  field: z.string().min(1, 'Required'),
  unitType: typedUnitsSchema,
  /** The shown value is the stored one, in SI units, times `gain` plus `offset`. */
  gain: z.number(),
  offset: z.number(),
  decimals: z.number().min(0),
});

/** Values side by side. One without any, but with a colour, is a heading. */
export const setupOverviewTableRowSchema = z.object({
  label: z.string().min(1, 'Required'),
  elements: z.array(setupOverviewTableElementSchema),
  background: z
    .string()
    .nullish()
    .transform((colour) => colour ?? undefined),
  textAlign: z.enum(['text-left', 'text-center', 'text-right']),
});

export const setupOverviewTableConfigSchema = z.object({
  groupBy: z.enum(['', 'contestant', 'session']),
  fontSize: z.enum(['text-xs', 'text-sm', 'text-base', 'text-lg']),
  fields: z.array(setupOverviewTableRowSchema),
  /** A row for each run, in place of a column */
  horizontal: z.boolean(),
  /** Start numbers, separated by commas, that come before all others */
  startNumberSort: z.string().nullish(),
});

export type SetupOverviewTableConfig = z.output<typeof setupOverviewTableConfigSchema>;
export type SetupOverviewTableRow = SetupOverviewTableConfig['fields'][number];
