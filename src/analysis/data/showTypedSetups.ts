import { followOpenEdits, withOpenEdits } from '../../api/edits/edits.ts';
import type { LoadedRunSheet } from './overview-data.ts';
import type { OverviewPage } from './page.ts';
import { withChanges } from './withChanges.ts';

/**
 * What this person types into a setup shows in the loaded runs at once, not only when the server tells of it. Whatever it
 * has refused is read again.
 */
export const showTypedSetups = ({ update }: OverviewPage, readAgain: (setupID: string) => void) =>
  followOpenEdits('UpdateCarSetupMutation', (typed, refused) => {
    const withTyped = (run: LoadedRunSheet) => {
      const { setup } = run.runSheet;
      if (!setup || !typed.has(setup._id)) return run;
      return { ...run, runSheet: { ...run.runSheet, setup: withOpenEdits('UpdateCarSetupMutation', setup) } };
    };
    if (typed.size) update(({ loadedRunSheets }) => ({ loadedRunSheets: withChanges(loadedRunSheets, withTyped) }));
    refused.forEach(readAgain);
  });
