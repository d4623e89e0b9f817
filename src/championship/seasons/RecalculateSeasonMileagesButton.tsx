import { chunk } from 'es-toolkit';
import { useCalculateAllMileagesForSeasonMutation } from '../../api/generated/operations/CalculateAllMileagesForSeason.ts';
import { useGetIDsForRecalculateMileagesForSeasonQuery } from '../../api/generated/operations/GetIDsForRecalculateMileagesForSeason.ts';
import { useGetRunSheetIDsForRecalculateMileagesForSeasonQuery } from '../../api/generated/operations/GetRunSheetIDsForRecalculateMileagesForSeason.ts';
import { notNullish } from '../../domain/guards.ts';
import { saveWithNotifications } from '../../frame/base/notifications.tsx';
import { Button } from '../../ui/Button.tsx';

/** More at once would keep the server busy for longer than a request lasts. */
const chunkSize = 200;

export function RecalculateSeasonMileagesButton({ seasonID }: { seasonID: string }) {
  const { data: season } = useGetIDsForRecalculateMileagesForSeasonQuery(
    { seasonID },
    {
      select: ({ season }) => ({
        contestantIDs: (season?.contestantIDs ?? []).filter(notNullish),
        sessionIDs: (season?.events ?? []).flatMap((event) => event?.sessionIDs ?? []).filter(notNullish),
      }),
    },
  );
  const { data: runSheetIDs } = useGetRunSheetIDsForRecalculateMileagesForSeasonQuery(season ?? {}, {
    enabled: !!season,
    select: ({ runSheets }) => (runSheets?.items ?? []).flatMap((runSheet) => runSheet?._id ?? []),
  });
  const { mutateAsync } = useCalculateAllMileagesForSeasonMutation();

  const recalculate = (ids: string[]) =>
    saveWithNotifications({
      save: async () => {
        for (const part of chunk(ids, chunkSize)) await mutateAsync({ runSheetIDs: part, forceUpdate: true });
      },
      successMessage: 'Calculation complete',
      errorMessage: 'Unable to recalculate all mileages',
      logMessage: 'Recalculating the mileages of a season failed',
    });

  return (
    <Button className="self-start" disabled={!runSheetIDs} onClick={() => runSheetIDs && recalculate(runSheetIDs)}>
      Recalculate mileage for {runSheetIDs?.length ?? '...'} runsheets in {chunkSize} chunks
    </Button>
  );
}
