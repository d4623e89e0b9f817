/*
 * Turns edits in grid cells into writes by `saveTyreValues` and `saveSetValues`, and tells the
 * person how they ended. Edits of one tyre or set report through `tell`, a choice for a corner
 * also updates the lists, and a change to many tyres waits for all writes and reports once.
 */
import { useMemo } from 'react';
import { reasonOf } from '../../api/reasonOf.ts';
import type { Corner } from '../../domain/corners.ts';
import { showErrorNotification, showFailure, showSuccessNotification } from '../../frame/base/notifications.tsx';
import type { TyreRecord, TyreSetRecord } from '../fields/tyre-record.ts';
import { showSavedTyre } from '../invalidateTyreQueries.ts';
import type { TyreSaving } from './tyre-columns.tsx';
import { saveSetValues, saveTyreValues } from './tyre-edits.ts';

interface CornerSaving {
  /** Puts another tyre into a corner of a set. */
  saveCorner: (set: TyreSetRecord, corner: Corner, tyre: TyreRecord | null) => void;
}

/** Saves what is typed and chosen in cells. `isQuiet` where nobody looks at the screen: only failures are told. */
export function useTyreSaving(isQuiet = false): Required<TyreSaving> & CornerSaving {
  // The same object is kept until `isQuiet` changes, so columns built from it needn't be built
  // again.
  return useMemo(() => {
    // Handles both outcomes, so a rejected write ends in a message and the cell has no promise to
    // wait for. `isQuiet` skips the success message only.
    const tell = (saving: Promise<void>, done: string, failed: string) =>
      void saving.then(
        () => isQuiet || showSuccessNotification(done),
        (error) => showFailure(failed, reasonOf(error)),
      );
    return {
      saveTyre: (tyre, change) => tell(saveTyreValues(tyre, change), 'Tyre saved', 'Unable to update the tyre'),
      saveSet: (set, change) => tell(saveSetValues(set, change), 'Tyre set saved', 'Unable to update the tyre set'),
      saveCorner(set, corner, tyre) {
        const place = `tyreID${corner}`;
        // The record holds the tyre itself, but the write names its id under `tyreID` plus the
        // corner. So the set is passed with its present id in that place, and the change with the
        // new one, where null empties the corner.
        const saving = saveSetValues({ ...set, [place]: set[`tyre${corner}`]?._id }, { [place]: tyre?._id ?? null });
        tell(saving, 'Tyre set saved', 'Unable to update the tyre set');
        // The lists know the tyre itself, not its id.
        const show = () => showSavedTyre({ _id: set._id, [`tyre${corner}`]: tyre });
        // Shown before the server answers and again once the write succeeded. The empty handler is
        // there because `tell` already reports a failure.
        show();
        saving.then(show, () => {});
      },
      async saveTyres(tyres, change, what) {
        // The map keeps one entry per `_id`: five tyres with one of them twice make four writes,
        // and the message counts four.
        const different = [...new Map(tyres.map((tyre) => [tyre._id, tyre])).values()];
        // `allSettled` lets the other writes finish when one fails, so the message can say, for
        // example, that 1 of 4 tyres failed.
        const results = await Promise.allSettled(different.map((tyre) => saveTyreValues(tyre, change)));
        const failed = results.filter(({ status }) => status === 'rejected').length;
        if (failed) showErrorNotification(`Unable to save the ${what} of ${failed} of ${results.length} tyres`);
        else showSuccessNotification(`Tyre ${what} saved`);
      },
    };
  }, [isQuiet]);
}
