/*
 * Recalculates the mileages for all run sheets found for a season. Two queries run in sequence:
 * the first yields contestant and session IDs, the second takes these and yields the run sheet
 * IDs. The button stays disabled until those are there, and a click sends them in chunks.
 */
import { chunk } from 'es-toolkit';
import { fetcher } from '../../api/fetcher.ts';
import { CalculateAllMileagesForSeasonDocument } from '../../api/generated/operations/CalculateAllMileagesForSeason.ts';
import { useGetIDsForRecalculateMileagesForSeasonQuery } from '../../api/generated/operations/GetIDsForRecalculateMileagesForSeason.ts';
import { useGetRunSheetIDsForRecalculateMileagesForSeasonQuery } from '../../api/generated/operations/GetRunSheetIDsForRecalculateMileagesForSeason.ts';
import { inSteps, useWrite } from '../../api/useWrite.ts';
import { notNullish } from '../../domain/guards.ts';
import { Button } from '../../ui/Button.tsx';

/** More at once would keep the server busy for longer than a request lasts. */
const chunkSize = 200;

export function RecalculateSeasonMileagesButton({ seasonID }: { seasonID: string }) {
  const { data: season } = useGetIDsForRecalculateMileagesForSeasonQuery(
    { seasonID },
    {
      // Sessions hang on events, so their lists are flattened into one: ['a', 'b'], null and ['c',
      // null] become a, b and c.
      select: ({ season }) => ({
        contestantIDs: (season?.contestantIDs ?? []).filter(notNullish),
        sessionIDs: (season?.events ?? []).flatMap((event) => event?.sessionIDs ?? []).filter(notNullish),
      }),
    },
  );
  const { data: runSheetIDs } = useGetRunSheetIDsForRecalculateMileagesForSeasonQuery(season ?? {}, {
    enabled: !!season,
    // An empty array for a missing ID adds nothing to the flattened result, which drops null
    // entries in the same step.
    select: ({ runSheets }) => (runSheets?.items ?? []).flatMap((runSheet) => runSheet?._id ?? []),
  });
  const recalculate = useWrite({
    useMutation: inSteps(async (ids: string[]) => {
      // Each chunk is awaited before the next: 450 IDs go as 200, 200 and 50. A failing chunk ends
      // the loop, so later ones are not sent.
      for (const runSheetIDs of chunk(ids, chunkSize))
        await fetcher(CalculateAllMileagesForSeasonDocument, { runSheetIDs, forceUpdate: true })();
    }),
    done: 'Calculation complete',
    failed: 'Unable to recalculate all mileages',
    log: 'Recalculating the mileages of a season failed',
  });

  return (
    <Button
      isBesideField
      className="self-start"
      disabled={!runSheetIDs}
      isLoading={recalculate.isPending}
      onClick={() => runSheetIDs && recalculate.start(runSheetIDs)}
    >
      Recalculate mileage for {runSheetIDs?.length ?? '...'} runsheets in {chunkSize} chunks
    </Button>
  );
}
