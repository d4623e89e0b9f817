/*
 * Sums up distance, laps and fastest laps of runs for each car, and within a car for its drivers
 * and sessions. Runs are grouped by id and not by name, so equal names don't merge. Runs without a
 * car, driver or session are kept under an empty id, so the totals of a car include them.
 */
import { groupBy, sortBy, sumBy } from 'es-toolkit';
import type { MileageSummaryRunSheetVars } from '../../api/generated/types.ts';
import { lapsOfDistance } from '../../domain/driven-laps.ts';
import { carNames, sessionNames } from '../../domain/session-names.ts';

export type MileageRun = Omit<MileageSummaryRunSheetVars, 'contestant'> & {
  contestant: { _id: string; startNumber: string | null } | null;
};

/**
 * A run without mileage adds nothing.
 */
const distanceOf = (runs: readonly MileageRun[]) => sumBy(runs, ({ mileage }) => mileage ?? 0);
export const drivenCount = (run: MileageRun) => lapsOfDistance(run).length;
const lapsOf = (runs: readonly MileageRun[]) => sumBy(runs, drivenCount);

/** Runs by an id, in the order of the names that the ids have */
const byName = (runs: readonly MileageRun[], idOf: (run: MileageRun) => string, names: ReadonlyMap<string, string>) =>
  sortBy(
    Object.entries(groupBy(runs, idOf)).map(([id, runs]) => ({ id, name: names.get(id) ?? '', runs })),
    ['name'],
  );

/** What each car has driven, with its drivers in their order, whoever is missing last, and its sessions by name. */
export function summarizeMileage(runSheets: readonly MileageRun[]) {
  const carIDOf = ({ contestant }: MileageRun) => contestant?._id ?? '';
  const numbers = carNames(runSheets);
  const names = sessionNames(
    runSheets.map(({ session }) => session),
    true,
  );
  // Names are compared as texts, so car "10" comes before "2" and "2" before "9".
  return byName(runSheets, carIDOf, numbers).map(({ id, name: startNumber, runs }) => {
    const byDriver = Object.entries(groupBy(runs, ({ driver }) => driver?._id ?? ''));
    // The empty id holds the runs without a driver and moves behind the others, which keep their
    // order among themselves.
    const drivers = [...byDriver.filter(([id]) => id), ...byDriver.filter(([id]) => !id)];
    const sessions = byName(runs, ({ session }) => session?._id ?? '', names);
    // A fastest lap of null or 0 counts as infinite, as it would otherwise win the minimum. A
    // session without any lap time therefore has Infinity here, which a display has to handle.
    // Groups are never empty, so the first run can name the driver.
    return {
      id,
      startNumber,
      distance: distanceOf(runs),
      laps: lapsOf(runs),
      drivers: drivers.map(([id, own]) => ({ id, name: own[0].driver?.name ?? '', distance: distanceOf(own) })),
      sessions: sessions.map(({ id, name, runs: own }) => ({
        id,
        name,
        runs: own,
        distance: distanceOf(own),
        laps: lapsOf(own),
        fastestLap: Math.min(...own.map(({ fastestLap }) => fastestLap || Number.POSITIVE_INFINITY)),
      })),
    };
  });
}

export type CarMileage = ReturnType<typeof summarizeMileage>[number];

export const kilometres = (metres: number, decimals: number) => `${(metres / 1000).toFixed(decimals)}km`;
