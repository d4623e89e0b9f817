/*
 * Turns the boost limits of sessions into the columns and rows of a table. boostedCars leaves out
 * cars without any boost, and each remaining car gets a blank row, a row with its name and one row
 * per engine speed. Headings follow bulletinNames and cells follow itemsOf, so both must keep the
 * same order and number of sessions.
 */
import { getCellColorBopTracker } from '../../domain/bop-fields.ts';
import { type BopSessions, bulletinNames, filled, groupByCarSpec, itemsOf } from '../../domain/bop-tracker.ts';
import type { GridStyledTable } from '../../domain/grid-styled-table.ts';
import { compareNaturally } from '../../domain/sorting.ts';

const isFilled = (map: object) => Object.keys(map).length > 0;

/** The cars whose boost any of the sessions limits */
export const boostedCars = (sessions: BopSessions) =>
  [...groupByCarSpec(sessions).values()].filter(({ boost }) => [...boost.values()].some(isFilled));

/**
 * Zero is a limit and stays "0".
 */
const bopValueText = (value: unknown) =>
  value === undefined || value === null || value === '' ? 'N/A' : String(value);

export const bopBoostTableColumns = (sessions: BopSessions): GridStyledTable['cols'] => [
  { label: '', columnWidth: 'w-40' },
  ...[...bulletinNames(sessions).values()].map((label) => ({ label, align: 'text-center' as const })),
];

/** A block for each car, with a row for each engine speed that any session limits. Without a choice all cars are shown. */
export function bopBoostTableRows(sessions: BopSessions, chosen: readonly string[]): GridStyledTable['rows'] {
  const items = itemsOf(sessions);
  // The first column counts, too: three sessions give a colSpan of 4.
  const wide = { colSpan: items.length + 1 };
  return boostedCars(sessions)
    .filter(({ bopName }) => !chosen.length || chosen.includes(bopName))
    .flatMap(({ boost, bopName, highlightColour }) => {
      // Speeds of all sessions, each once: 3000 and 9000 in one, 5000 and 9000 in another give
      // three rows.
      const speeds = new Set([...boost.values()].flatMap((map) => Object.keys(map)));
      return [
        [{ value: '', ...wide }],
        [{ value: bopName, cellStyle: 'font-semibold', ...wide }],
        ...[...speeds]
          .sort((a, b) => compareNaturally(Number(a), Number(b)))
          .map((speed) => {
            // Keeps a slot for a session without this speed, so the values stay under their
            // headings.
            const pressures = items.map(({ _id }) => boost.get(_id)?.[speed]);
            return [
              { value: speed, cellStyle: 'text-center', ...filled(highlightColour) },
              ...pressures.map((pressure, index) => ({
                value: bopValueText(pressure),
                cellStyle: 'text-center',
                ...filled(index ? getCellColorBopTracker(pressure, pressures[index - 1], 'pEngineBoost') : undefined),
              })),
            ];
          }),
      ];
    });
}
