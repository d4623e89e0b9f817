/*
 * Sends the deletions, scrappings and dissolutions of tyres and tyre sets, each as a mutation of
 * its own. They share one wrapper, which awaits the request, shows the text it resolves to and
 * then has the tyre queries invalidated, whether the request succeeded or threw. So a request only
 * has to return its success text or throw.
 */
import { fetcher } from '../../api/fetcher.ts';
import { RemoveManyTyreSetsDocument } from '../../api/generated/operations/RemoveManyTyreSets.ts';
import { RemoveManyTyresDocument } from '../../api/generated/operations/RemoveManyTyres.ts';
import { RemoveTyreDocument } from '../../api/generated/operations/RemoveTyre.ts';
import { ScrapManyTyresDocument } from '../../api/generated/operations/ScrapManyTyres.ts';
import { UpdateTyreDocument } from '../../api/generated/operations/UpdateTyre.ts';
import { inSteps, useWrite, type Write } from '../../api/useWrite.ts';
import { showSuccessNotification } from '../../frame/base/notifications.tsx';
import { invalidateTyreQueries } from '../invalidateTyreQueries.ts';
import { dissolveTyreSets } from './dissolveTyreSets.ts';

/** A write after which the screens read the tyres again, also when a part of it may have been done before it failed. */
const useTyreWrite = <Variables>(send: (variables: Variables) => Promise<string | undefined>, failed: string) =>
  useWrite<Variables, void>({
    useMutation: inSteps(async (variables: Variables) => {
      try {
        const done = await send(variables);
        if (done) showSuccessNotification(done);
      } finally {
        // Not awaited: the write settles without waiting for the queries, and an error from `send`
        // still goes on to the caller.
        void invalidateTyreQueries();
      }
    }) as Write<Variables, void>['useMutation'],
    failed,
  });

/** What can be done to tyres and sets for good. Each says what it has done, and fails when it has not. */
export function useTyreRemovals(tyresOf = '') {
  // Each entry calls a hook, so none of them may be put behind a condition.
  return {
    deleteTyre: useTyreWrite(async (id: string) => {
      await fetcher(RemoveTyreDocument, { id })();
      // Without a text the wrapper shows no success notification.
      return undefined;
    }, 'Unable to delete the tyre'),

    scrapTyre: useTyreWrite(async (id: string) => {
      // One tyre is scrapped by an update of its record that sends this flag alone; many have a
      // mutation of their own.
      await fetcher(UpdateTyreDocument, { id, record: { BTyreScrapped: true } })();
      return 'Tyre scrapped';
    }, 'Unable to scrap'),

    deleteTyres: useTyreWrite(async ({ tyreIDs, what }: { tyreIDs: string[]; what: string }) => {
      const { removeManyTyres } = await fetcher(RemoveManyTyresDocument, { tyreIDs })();
      // The count is the server's, not the length of `tyreIDs`; an answer without one reads as
      // 'Deleted 0 …'.
      return `Deleted ${removeManyTyres?.deletedCount ?? 0} ${what}`;
    }, `Unable to delete the tyres${tyresOf}`),

    scrapTyres: useTyreWrite(async (tyreIDs: string[]) => {
      const { scrapManyTyres } = await fetcher(ScrapManyTyresDocument, { tyreIDs })();
      return `Scrapped ${scrapManyTyres?.updatedCount ?? 0} items`;
    }, 'Unable to scrap the tyres'),

    deleteSets: useTyreWrite(async (tyreSetIDs: string[]) => {
      const { removeManyTyreSets } = await fetcher(RemoveManyTyreSetsDocument, { tyreSetIDs })();
      return `Deleted ${removeManyTyreSets?.deletedCount ?? 0} tyre sets`;
    }, 'Unable to delete the tyre sets'),

    dissolveSets: useTyreWrite(
      async (sets: Parameters<typeof dissolveTyreSets>[0]) => `Dissolved ${await dissolveTyreSets(sets)} tyre sets`,
      'Unable to dissolve the tyre sets',
    ),
  };
}
