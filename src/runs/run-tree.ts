import { groupBy } from 'es-toolkit';
import { eventNames, type NamedSession } from '../domain/session-names.ts';

interface TreeRun {
  _id: string;
  NRun?: number | null;
  NRunTiming?: number | null;
  info?: string | null;
  contestant?: { _id?: string | null; startNumber?: string | null } | null;
  session?: (NamedSession & { tSessionStart?: string | null }) | null;
  setup?: { setupInfo?: string | null } | null;
}

export interface RunTreeEntry {
  value: string;
  label: string;
  children?: RunTreeEntry[];
}

/** The levels of a tree of runs: how each groups them, and what it calls a group. */
const levels = {
  'session.event': { id: (run: TreeRun) => run.session?.event?._id, label: (run: TreeRun) => run.session?.event?.name },
  session: {
    id: (run: TreeRun) => run.session?._id,
    label: (run: TreeRun) => run.session?.shortName || run.session?.name,
  },
  contestant: {
    id: (run: TreeRun) => run.contestant?._id,
    label: (run: TreeRun) => `#${run.contestant?.startNumber ?? ''}`,
  },
};
type RunTreeLevel = keyof typeof levels;

export const getSubLabel = (run: TreeRun, level: RunTreeLevel | (string & {})): string =>
  levels[level as RunTreeLevel]?.label(run) ?? '';

const LONGEST_INFO = 30;

function infoOf({ setup, info }: TreeRun): string {
  const text = setup?.setupInfo || info;
  if (!text) return '';
  return `(${text.length > LONGEST_INFO ? `${text.slice(0, LONGEST_INFO)}...` : text})`;
}

/** Where the run belongs, from the event down. Each level of the tree takes its own part out of it. */
function labelOf(run: TreeRun, hasSeveralEvents: boolean): string {
  const { NRunTiming, NRun } = run;
  const place = `${getSubLabel(run, 'session')} - ${getSubLabel(run, 'contestant')} - Run ${NRunTiming ?? ''}`;
  return hasSeveralEvents
    ? `${getSubLabel(run, 'session.event')} - ${place} (${NRun ?? ''})`
    : `${place} ${infoOf(run)}`;
}

const compare = (a = '', b = '') => (a < b ? -1 : a > b ? 1 : 0);

const byPlace = (a: TreeRun, b: TreeRun) =>
  compare(a.session?.tSessionStart ?? '', b.session?.tSessionStart ?? '') ||
  compare(a.contestant?.startNumber ?? '', b.contestant?.startNumber ?? '') ||
  (a.NRunTiming ?? 0) - (b.NRunTiming ?? 0);

/** With its event called so that it isn't taken for another one of the tree. */
function withEventName(run: TreeRun, names: ReadonlyMap<string, string>): TreeRun {
  const { session } = run;
  if (!session?.event) return run;
  return { ...run, session: { ...session, event: { ...session.event, name: names.get(session.event._id ?? '') } } };
}

type Labelled = { run: TreeRun; label: string };

function entries(runs: Labelled[], keys: readonly RunTreeLevel[], parent: string, isPrefixed: boolean): RunTreeEntry[] {
  const [key, ...rest] = keys;
  if (!key) return runs.map(({ run, label }) => ({ value: run._id, label }));
  return Object.entries(groupBy(runs, ({ run }) => levels[key].id(run) ?? '')).map(([id, members]) => {
    const value = isPrefixed && parent ? `${parent}-${id}` : id;
    const shorter = members.map(({ run, label }) => ({ run, label: label.replace(`${getSubLabel(run, key)} - `, '') }));
    return { value, label: getSubLabel(members[0].run, key), children: entries(shorter, rest, value, isPrefixed) };
  });
}

/**
 * Runs as a tree for a select. `keys` are its levels from the top; with a single event that level is left out. With
 * `isPrefixed` the values of groups begin with those above, so that a contestant of two sessions has two.
 */
export function groupSheetsForTree(
  runSheets: readonly TreeRun[],
  keys: readonly RunTreeLevel[],
  isPrefixed = false,
): RunTreeEntry[] {
  const hasSeveralEvents = new Set(runSheets.map((run) => run.session?.event?._id)).size > 1;
  const used = hasSeveralEvents ? keys : keys.filter((key) => key !== 'session.event');
  const names = eventNames(runSheets.map(({ session }) => session));
  const runs = runSheets
    .toSorted(byPlace)
    .map((one) => withEventName(one, names))
    .map((run) => ({ run, label: labelOf(run, hasSeveralEvents) }));
  return entries(runs, used, '', isPrefixed);
}
