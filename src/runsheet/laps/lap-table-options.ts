import { config_default } from '../../frame/base/settings.ts';

const setting = 'runsheet.lapTableOptions';

const defaults = {
  carryOverLapType: false,
  reverseLapRows: false,
  showSessionTheo: false,
  showStats: true,
  showTimeRemaining: false,
  showKPI: false,
  showFuelLoadDetails: false,
  showGhostLaps: false,
};
export type LapTableOptions = Partial<typeof defaults>;

/** One for all lap tables of a machine. What is missing in a stored one is off. */
export const readLapTableOptions = (): LapTableOptions => config_default.get(setting) || defaults;
/** Other tables and windows may have changed the others since this one has read them. */
export const storeLapTableOption = (changed: LapTableOptions) =>
  config_default.set(setting, { ...readLapTableOptions(), ...changed });
