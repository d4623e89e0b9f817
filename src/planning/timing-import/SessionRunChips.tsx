/*
 * Lists the stored runs of the chosen contestant in the session as chips, or a line of text when
 * there is nothing to list. The run sheets come from the session driver context, so it has to be
 * drawn inside that provider.
 */
import { findBestLapTime } from '../../runs/data/best-laps.ts';
import { useSessionDriverContext } from '../../runs/data/SessionDriverContext.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { RunSummaryChip } from './RunSummaryChip.tsx';

/** What the chosen contestant has in the session so far. */
export function SessionRunChips() {
  // The order of the checks below matters: an error wins over loading, and both come before the
  // test for an empty list, so that "no runs" isn't claimed while the answer is open. The start is
  // the first filled tDay among the first lap's data. Later laps aren't searched, so without one
  // the chip shows a dash.
  const { runSheets, loading, error } = useSessionDriverContext();
  if (error) return <DataState data={undefined} isError />;
  if (loading) return <p className="text-muted">Loading runs…</p>;
  if (!runSheets.length) return <p className="text-muted">This driver has no runs in the session.</p>;
  return (
    <ul className="flex flex-wrap gap-1">
      {runSheets.map(({ _id, NRun, info, laps }) => (
        <li key={_id}>
          <RunSummaryChip
            NRun={NRun}
            info={info}
            start={laps?.[0]?.data?.find((entry) => entry?.tDay)?.tDay}
            lapCount={laps?.length ?? 0}
            best={findBestLapTime(laps).bestLapTime}
          />
        </li>
      ))}
    </ul>
  );
}
