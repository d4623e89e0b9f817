import { groupBy, sortBy, sumBy } from 'es-toolkit';
import type { MileageSummaryRunSheetVars } from '../../api/generated/types.ts';
import { lapsOfDistance } from '../../domain/driven-laps.ts';

export type MileageRun = Omit<MileageSummaryRunSheetVars, 'contestant'> & {
  contestant: { startNumber: string | null } | null;
};

const byName = <Entry>(groups: Record<string, Entry>) => sortBy(Object.entries(groups), [([name]) => name]);
const distanceOf = (runs: readonly MileageRun[]) => sumBy(runs, ({ mileage }) => mileage ?? 0);
export const drivenCount = (run: MileageRun) => lapsOfDistance(run).length;
const lapsOf = (runs: readonly MileageRun[]) => sumBy(runs, drivenCount);

/** What each car has driven, with its drivers in their order, whoever is missing last, and its sessions by name. */
export const summarizeMileage = (runSheets: readonly MileageRun[]) =>
  byName(groupBy(runSheets, ({ contestant }) => contestant?.startNumber ?? '')).map(([startNumber, runs]) => {
    const byDriver = Object.entries(groupBy(runs, ({ driver }) => driver?.name ?? ''));
    const drivers = [...byDriver.filter(([name]) => name), ...byDriver.filter(([name]) => !name)];
    const sessions = byName(groupBy(runs, ({ session }) => session?.name ?? ''));
    return {
      startNumber,
      distance: distanceOf(runs),
      laps: lapsOf(runs),
      drivers: drivers.map(([name, own]) => ({ name, distance: distanceOf(own) })),
      sessions: sessions.map(([name, own]) => ({
        name,
        runs: own,
        distance: distanceOf(own),
        laps: lapsOf(own),
        fastestLap: Math.min(...own.map(({ fastestLap }) => fastestLap || Number.POSITIVE_INFINITY)),
      })),
    };
  });

export type CarMileage = ReturnType<typeof summarizeMileage>[number];

export const kilometres = (metres: number, decimals: number) => `${(metres / 1000).toFixed(decimals)}km`;
