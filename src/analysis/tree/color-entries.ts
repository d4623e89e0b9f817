/*
 * Builds the lists of contestants and sessions whose colours can be set, and the contestant
 * colours that apply once the colouring method changes. The entries come from the loaded runs,
 * keyed by id, so several runs of one car or session give one entry. Their colours come from the
 * settings, if there are any.
 */
import type { GetContestantColorsForColorSettingsQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { carNames, eventNames } from '../../domain/session-names.ts';
import type { ColorSettings, LoadedRunSheet } from '../data/overview-data.ts';

type Runs = Readonly<Record<string, LoadedRunSheet>>;
/**
 * The colour may be missing, where the settings say nothing, or null, where they hold no colour on
 * purpose.
 */
type Entries<Entry> = Record<string, Entry & { color?: string | null }>;

export const coloringHelpText = [
  'RUNS are colored according to the method selected below.',
  '',
  'SIM RESULTS are colored on their own axis, set server-wide by an admin: either every plotted sim takes its own color from the rainbow palette, or it inherits the color of the run it belongs to.',
  '',
  'A color picked by hand for a run or a sim always wins, until it is cleared again.',
].join('\n');

/** The contestants of the loaded runs by id */
export function contestantColorEntries(runs: Runs, settings?: ColorSettings) {
  const entries: Entries<{ startNumber: string; season: string }> = {};
  // Names are made from all runs together, since only then can equal start numbers be told apart:
  // two cars with number 7 become "7 GT" and "7 Formula".
  const numbers = carNames(Object.values(runs).map(({ runSheet }) => runSheet));
  for (const { runSheet } of Object.values(runs)) {
    const { contestantID, session } = runSheet;
    if (!contestantID) continue;
    // A later run of the same contestant replaces the entry, so the season is that of the last
    // one.
    entries[contestantID] = {
      color: settings?.contestant[contestantID],
      startNumber: numbers.get(contestantID) ?? '',
      season: session?.event?.season?.name ?? '',
    };
  }
  return entries;
}

/** Their sessions by id */
export function sessionColorEntries(runs: Runs, settings?: ColorSettings) {
  const entries: Entries<{ name: string }> = {};
  const events = eventNames(Object.values(runs).map(({ runSheet }) => runSheet.session));
  for (const { runSheet } of Object.values(runs)) {
    const { session, sessionID } = runSheet;
    if (!sessionID) continue;
    const name = `${events.get(session?.event?._id ?? '') ?? ''} - ${session?.name ?? ''}`;
    entries[sessionID] = { color: settings?.session[sessionID], name };
  }
  return entries;
}

/**
 * The list and its items may be null. The function below asks with "in" whether an id has a
 * setting, because a test of the value would take a stored null for a missing one and bring the
 * colour back.
 */
type Stored = NonNullable<GetContestantColorsForColorSettingsQuery['contestants']>['items'];

/** What somebody has chosen here stays, also that there is no colour; the others take the one of the master data. */
export const contestantColorsForMethodChange = (stored: Stored, settings: ColorSettings): ColorSettings['contestant'] =>
  Object.fromEntries(
    (stored ?? [])
      .filter(notNullish)
      .map(({ _id, color }) => [_id, _id in settings.contestant ? settings.contestant[_id] : color || '#FF0000']),
  );
