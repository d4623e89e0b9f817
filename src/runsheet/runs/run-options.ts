/*
 * Turns a flat list of runs into the nested options of a select, with the runs themselves as the
 * innermost level.
 */
import { groupBy } from 'es-toolkit';
import type { RunSheetForEventSelectionVars } from '../../api/generated/types.ts';
import type { SelectOption } from '../../ui/form/selectOptions.ts';

type Run = RunSheetForEventSelectionVars;

/**
 * NRunTiming 3, NRun 5 and info 'Wet' give 'Run 3 (5) Wet', followed by the warning if there is no
 * setup.
 */
const label = ({ NRunTiming, NRun, info, setupID }: Run) =>
  `Run ${NRunTiming ?? ''} (${NRun ?? ''}) ${info ?? ''}${setupID ? '' : ' - no setup assigned!'}`;

/**
 * `groupBy` makes no empty groups, so `members[0]` exists and can name its whole group. Runs for
 * which `idOf` gives '' end up together in one group.
 */
function groups(runs: readonly Run[], idOf: (run: Run) => string, labelOf: (run: Run) => string) {
  return Object.entries(groupBy(runs, idOf)).map(([id, members]) => ({ id, label: labelOf(members[0]), members }));
}

/** Runs under their contestants, and these under their sessions. */
export const runOptions = (runs: readonly Run[]): SelectOption[] =>
  groups(
    runs,
    ({ session }) => session?._id ?? '',
    ({ session }) => session?.shortName || session?.name || '',
  ).map((session) => ({
    value: session.id,
    label: session.label,
    children: groups(
      session.members,
      ({ contestant }) => contestant?._id ?? '',
      ({ contestant }) => `#${contestant?.startNumber ?? ''}`,
    ).map((contestant) => ({
      // A contestant drives in several sessions, and each option needs a value of its own.
      value: `${session.id} - ${contestant.id}`,
      label: contestant.label,
      children: contestant.members.map((run) => ({ value: run._id, label: label(run) })),
    })),
  }));
