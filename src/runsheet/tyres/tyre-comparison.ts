import { isEqual } from 'es-toolkit';
import { type Corner, corners } from '../../domain/corners.ts';
import { notNullish } from '../../domain/guards.ts';
import { createLive } from '../../frame/base/createLive.tsx';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import type { RunSheet } from '../../runs/data/run-sheet.ts';
import type { RunTyre, RunTyres } from './tyre-corners.ts';

/** What a run shows of the run before it. */
type PreviousTyres = RunTyres & Pick<RunSheet, 'tyreSetID'>;

export const tyresOfRun = (runSheet: RunSheet | null): PreviousTyres | undefined =>
  runSheet
    ? {
        tyreSetID: runSheet.tyreSetID,
        ...(Object.fromEntries(corners.map((corner) => [`tyre${corner}`, runSheet[`tyre${corner}`]])) as RunTyres),
      }
    : undefined;

/** `run` is missing while there is no run before this one, or it isn't known yet. */
export const { LiveProvider: PreviousTyresProvider, useLive: usePreviousTyres } = createLive<{ run?: PreviousTyres }>(
  {},
);

type Value = RunTyre[keyof RunTyre] | undefined;
const measured = (list: Value) => (Array.isArray(list) ? list.filter(notNullish) : []);

/** A pressure of 0 was not measured, while a temperature may well be 0. Points of a list that are missing don't count. */
export function isTyreValueChanged(field: keyof RunTyre, now: Value, before: Value): boolean {
  if (field === 'TTyreSurface' || field === 'hTyreTread') return !isEqual(measured(now), measured(before));
  if (field.startsWith('pTyre')) return (now ?? 0) !== (before ?? 0);
  return (now ?? null) !== (before ?? null);
}

/** Does the value differ from that of the run before? Never where `isAsked` says that nobody wants to know. */
export function useTyreComparison(corner: Corner, field: keyof RunTyre, isAsked: boolean | null | undefined): boolean {
  const hasPrevious = usePreviousTyres(({ run }) => !!run && !!isAsked);
  const before = usePreviousTyres(({ run }) => run?.[`tyre${corner}`]?.[field]);
  return useRunSheetContext(
    ({ runSheet }) => hasPrevious && isTyreValueChanged(field, runSheet?.[`tyre${corner}`]?.[field], before),
  );
}
