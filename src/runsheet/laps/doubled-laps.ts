import { fetcher } from '../../api/fetcher.ts';
import { RemoveLapByIdDocument } from '../../api/generated/operations/RemoveLapById.ts';
import { reasonOf } from '../../api/reasonOf.ts';
import { showFailure, showQuestionNotification } from '../../frame/base/notifications.tsx';
import type { Lap, RunSheet } from '../../runs/data/run-sheet.ts';

/** A lap that this person has noted, and somebody else under the same number. */
export interface DoubledLap {
  /** As whom both have noted it. */
  number: number;
  lapID: string;
}

const lapsText = (numbers: readonly (number | null | undefined)[]) =>
  `${numbers.length > 1 ? 'laps' : 'lap'} ${new Intl.ListFormat('en-GB').format(numbers.map(String))}`;

async function removeLaps(laps: readonly Pick<Lap, '_id'>[]) {
  try {
    // The last one first: then nobody sees the others change their numbers.
    for (const { _id: id } of laps.toReversed()) await fetcher(RemoveLapByIdDocument, { id })();
  } catch (error) {
    showFailure('Unable to delete the laps', reasonOf(error));
  }
}

/** Tells whoever comes back from a place without a connection which laps stand there twice now. */
export function tellDoubled(runSheet: Pick<RunSheet, 'NRun' | 'NRunTiming' | 'laps'>, doubled: readonly DoubledLap[]) {
  const { laps, NRunTiming, NRun } = runSheet;
  const own = (laps ?? []).flatMap((lap) => (doubled.some(({ lapID }) => lapID === lap?._id) && lap ? [lap] : []));
  if (!own.length) return;
  const theirs = lapsText(doubled.map(({ number }) => number));
  const question = `Run ${NRunTiming ?? NRun}: others have noted ${theirs}, too, while you had no connection. Yours came behind as ${lapsText(own.map(({ NLapRun }) => NLapRun))}.`;
  showQuestionNotification(question, 'Delete mine', () => void removeLaps(own));
}
