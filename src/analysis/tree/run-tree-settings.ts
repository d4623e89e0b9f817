import { z } from 'zod';
import type { EnumFlexLayoutConfigIntendedFor } from '../../api/generated/enumerations/EnumFlexLayoutConfigIntendedFor.ts';
import { EnumSimResultSimType } from '../../api/generated/enumerations/EnumSimResultSimType.ts';

const flag = z.boolean().nullish();

/** The settings of a Run Tree tab. Everything may be missing: what isn't switched on doesn't show. */
export const runTreeSettingsSchema = z.looseObject({
  /** Under which name the panel shows simulations: plots of the same group draw them. */
  dataGroup: z.string().nullish(),
  showEventSelection: flag,
  showRunSelection: flag,
  showSimulationSelection: flag,
  showContestantFilter: flag,
  showHiddenContestants: flag,
  /** Types of the simulations under the runs; none are all. */
  simResultFilter: z.array(z.looseObject({ id: z.string().optional(), value: z.enum(EnumSimResultSimType) })).nullish(),
});
export type RunTreeSettings = z.output<typeof runTreeSettingsSchema>;

export const dataGroupOf = (settings: RunTreeSettings | undefined) => settings?.dataGroup || 'A';

/** How many runs one choice may bring */
export const runSelectionLimit = (intention: EnumFlexLayoutConfigIntendedFor) => (intention === 'SIMULATION' ? 6 : 25);
