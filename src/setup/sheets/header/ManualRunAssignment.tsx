/*
 * Links a setup by hand to a run. Choosing an event loads its sessions and then their run sheets,
 * which are shown as a tree. Choosing a run first looks up whether that run has another setup. If
 * it has, a dialog asks before anything is written; otherwise the link is saved at once. Saving
 * changes two records, the run sheet and the setup.
 */
import { useMemo, useState } from 'react';
import { fetcher } from '../../../api/fetcher.ts';
import { GetCarSetupDocument } from '../../../api/generated/operations/GetCarSetup.ts';
import { useGetRaceSeriesListWithSeasonsAndEventsQuery } from '../../../api/generated/operations/GetRaceSeriesListWithSeasonsAndEvents.ts';
import { GetRunSheetDataForCarSetupByIdDocument } from '../../../api/generated/operations/GetRunSheetDataForCarSetupById.ts';
import { useGetRunSheetListForEventSelectionContextQuery } from '../../../api/generated/operations/GetRunSheetListForEventSelectionContext.ts';
import { useGetSessionIDsforEventsQuery } from '../../../api/generated/operations/GetSessionIDsforEvents.ts';
import { UpdateCarSetupDocument } from '../../../api/generated/operations/UpdateCarSetup.ts';
import { UpdateRunsheetDocument } from '../../../api/generated/operations/UpdateRunsheet.ts';
import { inSteps, useWrite } from '../../../api/useWrite.ts';
import { notNullish } from '../../../domain/guards.ts';
import { groupSheetsForTree } from '../../../runs/run-tree.ts';
import { eventsToChoose } from '../../../runs/setup-trees.ts';
import { dataStateText } from '../../../ui/DataState.tsx';
import { ModalConfirm } from '../../../ui/dialog/ModalConfirm.tsx';
import { useOpeningOf } from '../../../ui/dialog/useOpening.ts';
import { TreeView } from '../../../ui/form/TreeView.tsx';
import type { SelectedEntry } from '../../../ui/form/treeViewSelection.ts';
import { useSetupContext } from '../../runtime/SetupContextProvider.tsx';
import { setupQueries } from '../../runtime/setupQueries.ts';

/**
 * The pair of IDs that the lookup and the assignment both take, so that choose can pass the same
 * values to each.
 */
interface Assignment {
  setupID: string;
  runSheetID: string;
}

/** Both know of each other. The run comes first, since fewer people may change it. */
const assignment = inSteps(async ({ setupID, runSheetID }: Assignment) => {
  // Awaited before the setup is touched: if this write is refused, the next line never runs and
  // the setup keeps the run it had.
  await fetcher(UpdateRunsheetDocument, { id: runSheetID, record: { setupID } })();
  await fetcher(UpdateCarSetupDocument, { id: setupID, record: { runSheetID } })();
});

/** The setup that the run has at this moment, if it is another one. */
const displacedSetup = inSteps(async ({ setupID, runSheetID }: Assignment) => {
  const { runSheet } = await fetcher(GetRunSheetDataForCarSetupByIdDocument, { id: runSheetID })();
  // Null means there is nothing to ask about: the run has no setup, or has this one already.
  if (!runSheet?.setupID || runSheet.setupID === setupID) return null;
  const { carSetup } = await fetcher(GetCarSetupDocument, { id: runSheet.setupID })();
  // The ID of the run travels with the title, because the dialog needs it to carry out the
  // assignment once somebody confirms.
  return carSetup && { runSheetID, title: carSetup.title };
});

/** Makes the setup that of any run. */
export function ManualRunAssignment() {
  const setupID = useSetupContext(({ carSetup }) => carSetup?._id) ?? '';
  const runSheetID = useSetupContext(({ carSetup }) => carSetup?.runSheetID);
  const userCanEdit = useSetupContext((view) => view.userCanEdit);
  const [event, setEvent] = useState<SelectedEntry>();
  const events = useGetRaceSeriesListWithSeasonsAndEventsQuery(undefined, { select: eventsToChoose });
  const runs = useRunsOfEvent(event?.value);
  const tree = useMemo(
    () => groupSheetsForTree(runs.data ?? [], ['session.event', 'session', 'contestant'], true),
    [runs.data],
  );
  // Set while the dialog waits for an answer, undefined when it is closed. It holds the run to
  // assign and the title of the setup that would lose it.
  const [asked, setAsked] = useOpeningOf<{ runSheetID: string; title?: string | null }>();
  const assign = useWrite({
    useMutation: assignment,
    done: 'Run sheet ID updated',
    failed: 'Unable to assign the setup to the run',
    refresh: setupQueries(setupID),
  });
  const findDisplaced = useWrite({ useMutation: displacedSetup, failed: 'Unable to read the run' });

  // With setup s1 and a run that has s9, the lookup returns the title of s9, the dialog opens and
  // nothing is written yet. With a run that has no setup, the assignment follows directly. A
  // rejection leaves this function and is swallowed where the tree calls it.
  async function choose(chosenID: string) {
    const displaced = await findDisplaced({ setupID, runSheetID: chosenID });
    if (displaced) setAsked(displaced);
    else await assign({ setupID, runSheetID: chosenID });
  }

  // Both trees are locked while the lookup or the assignment is under way, so no second choice can
  // start in between.
  const isReadOnly = !userCanEdit || assign.isPending || findDisplaced.isPending;
  // The linked run is marked only if it is among the loaded runs of the chosen event. For other
  // events the tree has no selection.
  const linked = runs.data?.some(({ _id }) => _id === runSheetID) && runSheetID;
  // The dialog closes after a successful assignment. If that fails, it stays open with the same
  // run, so that confirming again repeats the attempt. Dismissing it only clears the question and
  // writes nothing.
  return (
    <div className="grid gap-2 md:grid-cols-2">
      <div>
        <span className="text-xs text-muted">Event</span>
        <TreeView
          isSingle
          labelAsPath
          label="Event"
          data={events.data ?? []}
          value={event ? [event] : []}
          onChange={([chosen]) => setEvent(chosen)}
          isReadOnly={isReadOnly}
          emptyMessage={dataStateText(events, 'No data available')}
        />
      </div>
      <div>
        <span className="text-xs text-muted">Run</span>
        <TreeView
          isSingle
          labelAsPath
          label="Run"
          data={tree}
          value={linked ? [{ value: linked, label: '' }] : []}
          // A setup stays with its run until it gets another one.
          onChange={([chosen]) => chosen && chosen.value !== runSheetID && choose(chosen.value).catch(() => {})}
          isReadOnly={isReadOnly}
          emptyMessage={event ? dataStateText(runs, 'No runs found in selected event') : 'Select Event first'}
        />
      </div>
      <ModalConfirm
        open={!!asked}
        setOpen={() => setAsked(undefined)}
        title="The run has a setup already"
        confirmButtonLabel="Assign"
        onConfirm={() =>
          asked &&
          assign({ setupID, runSheetID: asked.runSheetID }).then(
            () => setAsked(undefined),
            () => {},
          )
        }
      >
        The run will have this setup in place of <b>{asked?.title || 'one without a title'}</b>, which stays in the
        database.
      </ModalConfirm>
    </div>
  );
}

/**
 * Chains two queries, since run sheets are looked up by session and not by event. The result has
 * just the fields that this component and dataStateText are given.
 */
function useRunsOfEvent(id?: string) {
  const sessions = useGetSessionIDsforEventsQuery({ eventIDs: id ? [id] : [] }, { enabled: !!id });
  const sessionIDs = sessions.data?.sessions?.items?.filter(notNullish).map(({ _id }) => _id) ?? [];
  // Waits for the sessions; otherwise it would ask with an empty list before they are known.
  const runs = useGetRunSheetListForEventSelectionContextQuery({ sessionIDs }, { enabled: !!sessions.data });
  // Without an event there is no data, whatever the queries still hold. A failure of either query
  // counts as a failure of the whole.
  return {
    data: id ? runs.data?.runSheets?.items?.filter(notNullish) : undefined,
    isError: sessions.isError || runs.isError,
  };
}
