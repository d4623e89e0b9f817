/*
 * Defines what the tabs may keep as settings, with the options and messages for their forms. Lists
 * are lenient and fall back to [], while a single choice must be there.
 */
import { z } from 'zod';
import { BopFieldLabelConfig } from '../../domain/bop-fields.ts';
import { headingOf } from '../../domain/bop-tracker.ts';

export const bopFieldOptions = Object.keys(BopFieldLabelConfig).map((value) => ({ value, label: headingOf(value) }));

export const missingField = 'Please select at least one field to plot';
export const missingManufacturer = 'Please select at least one manufacturer to plot';

/** The entries of a list without those that a person has emptied */
const texts = z
  .array(z.string().nullish())
  .nullish()
  .transform((list) => (list ?? []).filter((text): text is string => !!text));
/**
 * The first message is for a missing value or one that isn't a string, the second for an empty
 * string.
 */
const chosen = (message: string) => z.string({ error: message }).min(1, message);

// What the tabs of the workspace keep
export const bopTrackerTableConfigSchema = z.object({ selectedBopFields: texts });
export const bopPlotConfigSchema = z.object({ selectedBopField: chosen(missingField) });
export const bopBoostTableConfigSchema = z.object({ selectedManufacturers: texts });
export const bopBoostPlotConfigSchema = z.object({ selectedManufacturer: chosen(missingManufacturer) });
