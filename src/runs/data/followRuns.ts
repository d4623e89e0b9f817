import { debounce } from 'es-toolkit';
import { showListed } from '../../api/edits/showListed.ts';
import { showPushed } from '../../api/edits/showPushed.ts';
import { fetcher } from '../../api/fetcher.ts';
import { GetChangedRunsForSessionByDriverDocument } from '../../api/generated/operations/GetChangedRunsForSessionByDriver.ts';
import type { GetRunsForSessionByDriverQuery } from '../../api/generated/types.ts';
import { queryClient } from '../../api/queryClient.ts';
import { notNullish } from '../../domain/guards.ts';

/** Milliseconds: while a session runs, changes come in bursts. */
const BURST = 200;

/**
 * Keeps the runs of one contestant in a session current. Call what it gives with the id of a run that has changed, and
 * without one when a run has come or gone: only then is the whole session read again.
 */
export function followRuns(of: { sessionID: string; contestantID: string }) {
  const queryKey = ['GetRunsForSessionByDriver', of];
  const changed = new Set<string>();
  let isWhole = false;

  const readAll = () =>
    Promise.all([queryKey, ['GetSessionFuel', of]].map((queryKey) => queryClient.invalidateQueries({ queryKey })));

  async function readChanged(ids: string[]) {
    const { runSheets } = await fetcher(GetChangedRunsForSessionByDriverDocument, { ...of, ids })();
    const runs = runSheets?.items?.filter(notNullish) ?? [];
    const shown = queryClient.getQueryData<GetRunsForSessionByDriverQuery>(queryKey)?.runSheets?.items ?? [];
    const hasStayed = ({ _id, NRunTiming }: (typeof runs)[number]) =>
      shown.some((run) => run?._id === _id && run.NRunTiming === NRunTiming);
    // One may have moved within the session, or to another.
    if (runs.length < ids.length || !runs.every(hasStayed)) return readAll();
    for (const run of runs) {
      showListed(run, [{ queryKey, holds: () => true }]);
      showPushed(run, ['GetSessionFuel']);
    }
  }

  const read = debounce(() => {
    const ids = [...changed];
    changed.clear();
    const reading = isWhole ? readAll() : readChanged(ids);
    isWhole = false;
    // What could not be read is read with everything else when the connection is back.
    reading.catch(readAll);
  }, BURST);

  return (id?: string) => {
    if (id) changed.add(id);
    else isWhole = true;
    read();
  };
}
