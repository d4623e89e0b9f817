/*
 * Turns flat run sheets into nested select options: reportRunTree goes through the sessions,
 * runsBySession builds the cars and runs below each, and sessions that end up without runs are
 * left out.
 */
import type { SelectOption } from '../../ui/form/selectOptions.ts';
import type { ReportRunSheet } from './page-props.ts';

interface TreeSession {
  _id: string;
  name?: string | null;
}

/**
 * Compares start numbers as text, so '10' comes before '9'.
 */
const compare = (a: string, b: string) => (a < b ? -1 : a > b ? 1 : 0);

/** The runs of one session by their cars. Only runs have values that are ever stored. */
export function runsBySession(sessionID: string, runSheets: readonly ReportRunSheet[]): SelectOption[] {
  const cars = new Map<string, SelectOption[]>();
  for (const { _id, sessionID: ownSession, contestant, NRunTiming, NRun } of runSheets) {
    // NRunTiming wins over NRun, even when it is 0. A sheet whose number comes out null is skipped
    // below.
    const number = NRunTiming ?? NRun;
    if (ownSession !== sessionID || !contestant || number === null) continue;
    const startNumber = contestant.startNumber ?? '';
    // Keyed by start number and not by contestant id, so contestants with the same number share
    // one entry.
    cars.set(startNumber, [...(cars.get(startNumber) ?? []), { label: `${number}`, value: _id }]);
  }
  return [...cars]
    .sort(([a], [b]) => compare(a, b))
    .map(([startNumber, children]) => ({
      label: `#${startNumber}`,
      value: `${sessionID}:${startNumber}`,
      children,
    }));
}

/** Sessions, cars and runs of an event. */
export const reportRunTree = (sessions: readonly TreeSession[], runSheets: readonly ReportRunSheet[]): SelectOption[] =>
  sessions
    .map(({ _id, name }) => ({ label: name ?? '', value: _id, children: runsBySession(_id, runSheets) }))
    .filter(({ children }) => children.length > 0);
