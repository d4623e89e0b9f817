/*
 * Shows the laps of a run in the planner, beside buttons to load a template or to edit the
 * sequence in a dialog. Wide layouts get the sortable chips, others the strip that is only read.
 * Loading a template here writes it to the run through changeLaps, whereas the dialog collects
 * edits and writes them at its own save.
 */
import { reasonOf } from '../../../api/reasonOf.ts';
import { showErrorNotification, showSuccessNotification } from '../../../frame/base/notifications.tsx';
import { Button } from '../../../ui/Button.tsx';
import { useOpening } from '../../../ui/dialog/useOpening.ts';
import { Pencil } from '../../../ui/icons.ts';
import { useFocusInList } from '../../../ui/useFocusInList.ts';
import { changeLaps } from '../data/newest-laps.ts';
import { useLatestRunPlanner, useRunPlannerContext } from '../RunPlannerContext.tsx';
import { LapSequenceLoadButton } from './LapSequenceLoadButton.tsx';
import { PlannedRunLapSequenceEditorModal } from './PlannedRunLapSequenceEditorModal.tsx';
import { PlannedRunLapSequenceStrip } from './PlannedRunLapSequenceStrip.tsx';
import { SequenceWarnings } from './SequenceWarnings.tsx';
import { SortableLaps } from './SortableLaps.tsx';
import { type LapTemplate, lapsOfTemplate } from './templates.ts';
import { useRunLaps } from './useRunLaps.ts';

/** The laps of an open run. Every change is saved at once. */
export function PlannedRunLapSequenceEditable({ runID, isWide }: { runID: string; isWide: boolean }) {
  const laps = useRunLaps(runID);
  const templates = useRunPlannerContext(({ lapSequences }) => lapSequences);
  const raceSeriesID = useRunPlannerContext(({ raceSeriesID }) => raceSeriesID);
  // A getter, not a value: load reads the plan at the moment it runs instead of the one from the
  // last render.
  const latest = useLatestRunPlanner();
  // The dialog is mounted only while this is true, so each opening starts with new component state
  // and nothing is left of edits discarded before.
  const { isOpen: isEditing, setOpen: setEditing } = useOpening();
  const line = useFocusInList<HTMLDivElement>('button');

  async function load(template: LapTemplate) {
    try {
      // The updater ignores the laps it could build on, so the template replaces the whole
      // sequence. lapsOfTemplate gives each lap a new temporary id, which keeps them apart from
      // the laps of the template.
      await changeLaps(latest().runPlan?._id ?? '', runID, () => lapsOfTemplate(template));
      showSuccessNotification(`Loaded lap sequence "${template.name}"`);
    } catch (error) {
      showErrorNotification(`Unable to load lap sequence: ${reasonOf(error) ?? 'Unknown error'}`);
      // Passed on after the notice, so that the promise handed to the load button rejects too. If
      // it ended here, a failed load would look like a finished one to whoever awaits it.
      throw error;
    }
  }
  return (
    <div className="flex min-w-0 items-center gap-1.5">
      <span className="shrink-0 text-xs text-current/70">Sequence:</span>
      <LapSequenceLoadButton
        condensed
        currentLapSequence={laps}
        templates={templates}
        onLoadTemplate={load}
        raceSeriesID={raceSeriesID}
      />
      <Button condensed icon={Pencil} toolTip="Edit lap sequence" onClick={() => setEditing(true)}>
        Edit
      </Button>
      {isWide ? (
        <div {...line} className="flex min-w-0 flex-wrap items-center gap-x-0.5 gap-y-1">
          <SortableLaps runID={runID} />
          <SequenceWarnings laps={laps} />
        </div>
      ) : (
        <PlannedRunLapSequenceStrip runID={runID} />
      )}
      {isEditing && <PlannedRunLapSequenceEditorModal runID={runID} onClose={() => setEditing(false)} />}
    </div>
  );
}
