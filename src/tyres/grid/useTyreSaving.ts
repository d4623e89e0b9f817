import { useMemo } from 'react';
import { reasonOf } from '../../api/reasonOf.ts';
import { showErrorNotification, showFailure, showSuccessNotification } from '../../frame/base/notifications.tsx';
import type { TyreSaving } from './tyre-columns.tsx';
import { saveSetValues, saveTyreValues } from './tyre-edits.ts';

/** Saves what is typed and chosen in cells. `isQuiet` where nobody looks at the screen: only failures are told. */
export function useTyreSaving(isQuiet = false): Required<TyreSaving> {
  return useMemo(() => {
    const tell = (saving: Promise<void>, done: string, failed: string) =>
      void saving.then(
        () => isQuiet || showSuccessNotification(done),
        (error) => showFailure(failed, reasonOf(error)),
      );
    return {
      saveTyre: (tyre, change) => tell(saveTyreValues(tyre, change), 'Tyre saved', 'Unable to update the tyre'),
      saveSet: (set, change) => tell(saveSetValues(set, change), 'Tyre set saved', 'Unable to update the tyre set'),
      async saveTyres(tyres, change, what) {
        const different = [...new Map(tyres.map((tyre) => [tyre._id, tyre])).values()];
        const results = await Promise.allSettled(different.map((tyre) => saveTyreValues(tyre, change)));
        const failed = results.filter(({ status }) => status === 'rejected').length;
        if (failed) showErrorNotification(`Unable to save the ${what} of ${failed} of ${results.length} tyres`);
        else showSuccessNotification(`Tyre ${what} saved`);
      },
    };
  }, [isQuiet]);
}
