import { z } from 'zod';
import { EnumSimResultSimType } from '../../api/generated/enumerations/EnumSimResultSimType.ts';

export const legendSettingsSchema = z.looseObject({
  simResultFilter: z.enum(EnumSimResultSimType).nullish(),
  /** Plots of this group of the run tree show what is switched on. */
  dataGroup: z.string().nullish(),
});
export type LegendSettings = z.output<typeof legendSettingsSchema>;
