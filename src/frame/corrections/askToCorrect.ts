import { create } from 'zustand';
import { Withdrawn, writeCheck } from '../../api/writeCheck.ts';
import type { Correction } from './driven-runs.ts';
import { movesOf } from './part-moves.ts';

/** What waits for an answer of the person; `CorrectionQuestion` asks. */
export const useCorrecting = create<{ corrections?: Correction[]; answer?: (isMeant: boolean) => void }>(() => ({}));

/** The runs that the person is correcting, until they leave them. */
let corrected: readonly string[] = [];
export const endCorrecting = () => (corrected = []);

/** One after the other, so that several parts that are changed at once are one question. */
let last: Promise<unknown> = Promise.resolve();
let checks = 0;
/** What the person didn't want, and the last check that had begun by then. */
let refused: { runs: readonly string[]; upTo: number } = { runs: [], upTo: 0 };

/** What a run has driven stays with the parts that were on the car, until somebody knowingly corrects that run. */
writeCheck.check = (name, variables) => {
  const moves = movesOf(name, variables);
  if (!moves) return undefined;
  const number = ++checks;
  const check = Promise.all([moves, last]).then(async ([found]) => {
    const { correctionsIn, detailed } = await import('./driven-runs.ts');
    const corrections = await correctionsIn(found);
    const runs = corrections.map(({ runSheetID }) => runSheetID);
    if (runs.every((id) => corrected.includes(id))) return;
    if (number <= refused.upTo && runs.every((id) => refused.runs.includes(id))) throw new Withdrawn();
    const shown = await detailed(corrections);
    const isMeant = await new Promise<boolean>((answer) => useCorrecting.setState({ corrections: shown, answer }));
    useCorrecting.setState({ corrections: undefined, answer: undefined });
    if (isMeant) corrected = runs;
    else {
      refused = { runs, upTo: checks };
      throw new Withdrawn();
    }
  });
  last = check.catch(() => {});
  return check;
};
