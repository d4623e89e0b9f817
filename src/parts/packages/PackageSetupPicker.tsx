/*
 * Lets a person find a setup in two steps, first the event and then a run of it. The chosen event
 * is fetched for its contestants and sessions, and these ids fetch the run sheets, which are
 * grouped into a tree. The ticks of both trees live in one state, while the parent hears only the
 * id of the setup, or undefined when there is none.
 */
import { useState } from 'react';
import { useGetEventDataForPackageCreateQuery } from '../../api/generated/operations/GetEventDataForPackageCreate.ts';
import { useGetRunSheetsForPackageCreateQuery } from '../../api/generated/operations/GetRunSheetsForPackageCreate.ts';
import type { GetRunSheetsForPackageCreateQuery } from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';
import { useFetchAndPrepareEventData } from '../../ui/domain/useFetchAndPrepareEventData.ts';
import { TreeView } from '../../ui/form/TreeView.tsx';
import type { SelectedEntry } from '../../ui/form/treeViewSelection.ts';
import { groupRunSheetsForPackageTree } from './package-run-tree.ts';

interface PackageSetupPickerProps {
  label: 'Baseline' | 'Candidate';
  /**
   * Called without an id when the choice is lost, so the parent must drop the setup that it held.
   */
  onChange: (setupID?: string) => void;
}

const treeOf = ({ runSheets }: GetRunSheetsForPackageCreateQuery) =>
  groupRunSheetsForPackageTree(present(runSheets?.items));

/** Chooses a setup by the run that was driven with it. Of several ticked events and runs, the first counts. */
export function PackageSetupPicker({ label, onChange }: PackageSetupPickerProps) {
  const { data: events } = useFetchAndPrepareEventData();
  // Whole entries are kept and not just ids, because the trees take them back as their value.
  const [selected, setSelected] = useState<{ events: SelectedEntry[]; runs: SelectedEntry[] }>({
    events: [],
    runs: [],
  });
  const eventID = selected.events[0]?.value ?? '';
  const chooseEvents = (events: SelectedEntry[]) => {
    // Ticking B after A leaves A first, so the runs and the setup stay. Once B comes first, the
    // code below clears both.
    if (events[0]?.value === selected.events[0]?.value) return setSelected({ ...selected, events });
    // The runs of another event show, and nobody would see of which the setup is.
    setSelected({ events, runs: [] });
    // The parent has to forget the setup together with the ticks, or it would go on with one of
    // the former event.
    onChange();
  };
  const { data: event } = useGetEventDataForPackageCreateQuery(
    { eventID },
    { enabled: !!eventID, select: (answer) => answer.event },
  );
  // Both are undefined until the event has come, which holds back the query for its runs.
  const ids = { contestantIDs: event?.season?.contestantIDs, sessionIDs: event?.sessionIDs };
  const { data: runs } = useGetRunSheetsForPackageCreateQuery(ids, {
    enabled: !!ids.contestantIDs && !!ids.sessionIDs,
    select: treeOf,
  });
  return (
    <section aria-label={`${label} Car Setup`} className="flex min-w-0 flex-col gap-1">
      <h2 className="text-md font-semibold text-strong">{label} Car Setup</h2>
      {events && events.length > 0 && (
        <>
          <p className="text-xs text-muted">Select Event:</p>
          <TreeView
            data={events}
            allowParentSelect={false}
            overflowSelection
            label={`${label}: event`}
            value={selected.events}
            onChange={chooseEvents}
          />
        </>
      )}
      {runs?.length === 0 && <p className="text-muted">No run of this event has a setup yet.</p>}
      {runs && runs.length > 0 && (
        <>
          <p className="text-xs text-muted">Select Run:</p>
          <TreeView
            data={runs}
            allowParentSelect={false}
            overflowSelection
            labelAsPath
            label={`${label}: run`}
            value={selected.runs}
            onChange={(runs) => {
              setSelected({ ...selected, runs });
              // The leaves of the run tree carry the setup id as their value, so no lookup is
              // needed; with nothing ticked this passes undefined.
              onChange(runs[0]?.value);
            }}
          />
        </>
      )}
    </section>
  );
}
