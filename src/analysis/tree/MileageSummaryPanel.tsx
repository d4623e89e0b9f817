/*
 * Lists the cars of the selected runs with their distance, laps and drivers, each with a foldable
 * table of sessions. The ids of the selected runs go into a query, and the runs of its answer are
 * replaced by the page's own loaded copies where those exist. `summarizeMileage` groups the result
 * by car, and the components below format what it returns. Which cars and sessions are unfolded is
 * local component state, while the selection and the loaded runs come from the shared tree store.
 */
import { keepPreviousData } from '@tanstack/react-query';
import { type ReactNode, useMemo, useState } from 'react';
import { useShallow } from 'zustand/react/shallow';
import { useGetMileageSummaryDataQuery } from '../../api/generated/operations/GetMileageSummaryData.ts';
import { notNullish } from '../../domain/guards.ts';
import { timeString } from '../../domain/time.ts';
import { DataState } from '../../ui/DataState.tsx';
import { Empty } from '../../ui/Empty.tsx';
import { FoldButton } from '../../ui/FoldButton.tsx';
import { GridStyledTable } from '../../ui/grid/GridStyledTable.tsx';
import { useFlexLayoutContext } from '../../workspace/FlexLayoutContext.ts';
import { type CarMileage, drivenCount, kilometres, type MileageRun, summarizeMileage } from './mileage-summary.ts';
import { useTreeOverview } from './useTreeOverview.ts';

/** What the cars of the chosen runs have driven: altogether, with each driver and in each session */
export function MileageSummaryPanel() {
  const intendedFor = useFlexLayoutContext((layout) => layout.intendedFor);
  // In other layouts the id list stays empty, whatever is selected in the tree, and the query runs
  // with that empty list.
  const hasRuns = intendedFor === 'KPI' || intendedFor === 'SETUPOVERVIEW';
  // `map` builds a new array at each call. `useShallow` compares the ids one by one and hands back
  // the former array while they are equal, so unrelated store updates don't render the panel
  // again.
  const runSheetIDs = useTreeOverview(
    useShallow(({ selectedRuns }) => (hasRuns ? selectedRuns.map(({ value }) => value) : [])),
  );
  // Another run adds to what is shown.
  const { data, isError } = useGetMileageSummaryDataQuery({ runSheetIDs }, { placeholderData: keepPreviousData });
  const listed = data?.runSheets?.items;
  // This hook has to run before the early returns below, because hooks must be called in the same
  // order in every render. Until there is an answer it therefore works on an empty list. The memo
  // keeps that list identical between renders, and null items are dropped before their `_id` is
  // read.
  const cars = useLiveMileage(useMemo(() => (listed ?? []).filter(notNullish), [listed]));
  // While the selection changes, the previous answer stays in `data`, so this branch is for the
  // first load and for a failure that leaves no data.
  if (!data) return <DataState data={undefined} isError={isError} />;
  if (cars.length === 0) return <Empty text="No runs selected" hint="Choose some in the run tree." />;
  return (
    <div className="flex h-full flex-col gap-2 overflow-auto p-2">
      {cars.map((car) => (
        <MileageContestantBlock key={car.id} car={car} />
      ))}
    </div>
  );
}

/** The page knows of laps that were driven since the answer. */
function useLiveMileage(runs: readonly MileageRun[]) {
  // The store's copy of a run wins by `_id`, and a run that isn't loaded there keeps the queried
  // values. The shallow comparison looks at the identity of each run, so the summary is worked out
  // again when one of them is replaced.
  const newest = useTreeOverview(
    useShallow(({ loadedRunSheets }) => runs.map((run) => loadedRunSheets[run._id]?.runSheet ?? run)),
  );
  return useMemo(() => summarizeMileage(newest), [newest]);
}

const Box = ({ label, children }: { label: string; children: ReactNode }) => (
  <div className="min-w-24 rounded-sm border border-line-soft bg-surface px-2 py-1">
    <div className="text-xs text-muted">{label}</div>
    {children}
  </div>
);

function MileageContestantBlock({ car }: { car: CarMileage }) {
  // This `distance` is the car's total; the callback over `drivers` has a `distance` of its own
  // that hides it. Driver numbers come from the position in the list, so an entry without an id
  // still uses one up: if the second of three has none, the boxes read Driver 1, (No Driver
  // assigned), Driver 3.
  const { startNumber, distance, laps, drivers, sessions } = car;
  const [isOpen, setOpen] = useState(false);
  return (
    <section aria-label={`Car ${startNumber}`}>
      <div className="flex flex-wrap items-stretch gap-1">
        <FoldButton
          isOpen={isOpen}
          setOpen={setOpen}
          className="h-auto min-w-14 px-1 text-lg font-semibold text-strong"
        >
          {startNumber}
        </FoldButton>
        <Box label="Total Distance: ">{kilometres(distance, 0)}</Box>
        <Box label="Total Laps: ">{laps}</Box>
        {drivers.map(({ id, name, distance }, index) =>
          id ? (
            <Box key={id} label={`Driver ${index + 1}: `}>
              {name} - {kilometres(distance, 1)}
            </Box>
          ) : (
            <Box key="" label="(No Driver assigned)">
              {kilometres(distance, 1)}
            </Box>
          ),
        )}
      </div>
      {isOpen && <MileageSessionTable sessions={sessions} />}
    </section>
  );
}

const number = 'text-right whitespace-nowrap tabular-nums';
/**
 * Null, zero, NaN and Infinity all give a dash, so a run or session without a usable lap never
 * reaches `timeString`.
 */
const lapTime = (time: number | null) => (time && Number.isFinite(time) ? timeString(time) : '-');

function MileageSessionTable({ sessions }: Pick<CarMileage, 'sessions'>) {
  // Holds the ids of the unfolded sessions. Folding the car's block unmounts this table, so the
  // list starts empty again the next time.
  const [open, setOpen] = useState<readonly string[]>([]);
  // The table takes one flat list of rows, so each session yields its summary row and, when
  // unfolded, one row for each run right after it. A session with three runs gives one row or
  // four.
  const rows = sessions.flatMap(({ id, name, runs, distance, laps, fastestLap }) => {
    const isOpen = open.includes(id);
    // Works as a toggle on a copy: with `a` open, folding out `b` gives `a, b`, and pressing `a`
    // then leaves `b`.
    const fold = () => setOpen(isOpen ? open.filter((one) => one !== id) : [...open, id]);
    const summary = [
      {
        value: (
          <FoldButton isOpen={isOpen} setOpen={fold} className="font-medium">
            {name}
          </FoldButton>
        ),
      },
      { value: lapTime(fastestLap), cellStyle: number },
      { value: kilometres(distance, 1), cellStyle: number },
      { value: laps, cellStyle: number },
    ];
    // The cells must keep the order of the summary row and of the header items: name, fastest lap,
    // mileage, laps. Runs that tie for the session's fastest lap are all highlighted.
    const each = runs.map((run) => [
      { value: `Run# ${run.NRun || 0} ${run.driver?.name ?? '(No Driver assigned)'}`, cellStyle: 'pl-8' },
      {
        value: lapTime(run.fastestLap),
        cellStyle: run.fastestLap === fastestLap ? `${number} font-bold text-success` : number,
      },
      { value: run.mileage ? kilometres(run.mileage, 1) : '0km', cellStyle: number },
      { value: drivenCount(run), cellStyle: number },
    ]);
    return isOpen ? [summary, ...each] : [summary];
  });
  const right = 'text-right';
  return (
    <GridStyledTable
      tableStyle="mt-1"
      headerItems={[
        { label: 'Session Name' },
        { label: 'Fastest Lap', align: right },
        { label: 'Session Mileage', align: right },
        { label: 'Session Laps', align: right },
      ]}
      rowItems={rows}
    />
  );
}
