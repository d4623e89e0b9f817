/*
 * Edits a copy of a run's laps in a dialog and writes them only on submit. Loading a template or
 * clearing changes just the editor state. On save, the laps from the opening, the edited laps and
 * the newest laps of the run are brought together by merge, and its result goes to saveLaps.
 * Clearing and leaving with unsaved edits each ask first, in a dialog of their own.
 */
import { type FormEvent, useRef, useState } from 'react';
import { showSuccessNotification } from '../../../frame/base/notifications.tsx';
import { useMerge } from '../../../records/useMerge.tsx';
import { ModalConfirm } from '../../../ui/dialog/ModalConfirm.tsx';
import { ModalFormRHC } from '../../../ui/form/ModalFormRHC.tsx';
import { useUnsavedChanges } from '../../../ui/unsaved.ts';
import { LapSequenceEditorField } from '../../lap-sequence/LapSequenceEditorField.tsx';
import type { EditorLap } from '../../lap-sequence/lap-sequence.ts';
import { useLapSequenceEditorState } from '../../lap-sequence/useLapSequenceEditorState.ts';
import { namedLaps, saveLaps } from '../data/newest-laps.ts';
import { useLatestRunPlanner, useRunPlannerContext } from '../RunPlannerContext.tsx';
import { LapSequenceLoadButton } from './LapSequenceLoadButton.tsx';
import { SaveLapSequenceButton } from './SaveLapSequenceButton.tsx';
import { TimingPreview } from './TimingPreview.tsx';
import { lapsOfTemplate } from './templates.ts';
import { useRunLaps } from './useRunLaps.ts';

/**
 * Cuts a lap down to its identity and type, so that extras such as showAsCompleted don't enter the
 * merge or the saved laps. The tempId is kept only without an _id: { _id: 'a', tempId: 't',
 * lapType: 'OUT' } becomes { _id: 'a', lapType: 'OUT' }.
 */
const contentOf = ({ _id, tempId, lapType }: EditorLap): EditorLap => ({ ...(_id ? { _id } : { tempId }), lapType });

/** Edits the laps of a run as a whole. Nothing is stored before "Save". */
export function PlannedRunLapSequenceEditorModal({ runID, onClose }: { runID: string; onClose: () => void }) {
  const laps = useRunLaps(runID);
  const templates = useRunPlannerContext(({ lapSequences }) => lapSequences);
  const raceSeriesID = useRunPlannerContext(({ raceSeriesID }) => raceSeriesID);
  const latest = useLatestRunPlanner();
  const state = useLapSequenceEditorState({ initialLapSequence: laps });
  // Somebody else may change the same laps meanwhile.
  const [opened] = useState(() => laps.map(contentOf));
  const { merge, question } = useMerge<{ laps: EditorLap[] }>({
    idFields: ['tempId'],
    // Reads the run when it is called, not when the dialog was drawn, and shapes the laps with
    // contentOf like the two lists given to merge. A run that is gone or has no sequence goes in
    // as null.
    read: async () => ({ laps: namedLaps(latest().runByID.get(runID)?.lapSequence ?? null).map(contentOf) }),
  });
  // Lets the clear dialog find the first button of the editor, where the focus goes once the
  // sequence is empty.
  const field = useRef<HTMLDivElement>(null);
  const [isClearing, setClearing] = useState(false);
  const [isDiscarding, setDiscarding] = useState(false);
  const [isSaving, setSaving] = useState(false);
  // The dialog asks by itself, at its Cancel, too. Other ways to leave it lead off the page.
  useUnsavedChanges(state.isDirty, { isSaving });
  // With unsaved edits this only opens the question, and onClose follows from its confirm button.
  // Without edits, or while a save is running, the dialog closes directly.
  const close = () => (state.isDirty && !isSaving ? setDiscarding(true) : onClose());

  async function save(event: FormEvent) {
    // Without this the browser would submit the form itself and load a page.
    event.preventDefault();
    setSaving(true);
    try {
      // The laps from the opening are the base and the edited ones the wish, so a change made by
      // somebody else can be told from one made here. An empty result means that nothing is
      // written and the dialog stays open.
      const merged = await merge({ laps: opened }, { laps: state.editedLapSequence.map(contentOf) });
      // Read after the wait for merge, so it is the plan at the time of writing.
      const planID = latest().runPlan?._id ?? '';
      if (merged) {
        await saveLaps(planID, runID, merged.record.laps);
        // Leaves isSaving set on purpose of the order here: the confirm button stays disabled
        // until the parent takes the dialog away.
        return onClose();
      }
    } catch {
      // What was refused waits in the queue, in sight.
    }
    // Reached when merge gave no result or something was thrown. The form can be used again, with
    // its edits still in place.
    setSaving(false);
  }
  return (
    <>
      <ModalFormRHC
        title="Lap Sequence Editor"
        open
        onClose={close}
        onSubmit={save}
        confirmButtonDisabled={!state.isDirty || isSaving}
        formDefaultProps={{ loading: isSaving }}
        className="w-200"
      >
        <div ref={field}>
          <LapSequenceEditorField
            editorState={state}
            raceSeriesID={raceSeriesID}
            onClear={() => setClearing(true)}
            actions={
              <>
                <LapSequenceLoadButton
                  condensed
                  currentLapSequence={state.editedLapSequence}
                  templates={templates}
                  raceSeriesID={raceSeriesID}
                  onLoadTemplate={async (template) => {
                    // Replaces the edited laps only. The run keeps its own until the form is
                    // saved, which is why the notice says "into the editor".
                    state.setEditedLapSequence(lapsOfTemplate(template));
                    showSuccessNotification(`Loaded lap sequence "${template.name}" into the editor`);
                  }}
                />
                <SaveLapSequenceButton
                  lapSequence={state.editedLapSequence}
                  templates={templates}
                  raceSeriesID={raceSeriesID}
                />
              </>
            }
          />
        </div>
        <TimingPreview runID={runID} laps={state.editedLapSequence} />
      </ModalFormRHC>
      {question}
      <ModalConfirm
        open={isClearing}
        setOpen={setClearing}
        title="Clear lap sequence?"
        confirmButtonLabel="Clear sequence"
        // Of an empty sequence nothing is left to clear.
        finalFocus={() => (state.editedLapSequence.length ? null : field.current?.querySelector('button'))}
        onConfirm={() => {
          // Both updates belong together: on closing, finalFocus looks at the number of edited
          // laps to decide where the focus goes.
          state.setEditedLapSequence([]);
          setClearing(false);
        }}
      >
        <p>This will remove all laps from the editor.</p>
        <p>The sequence will stay cleared when you save the modal.</p>
      </ModalConfirm>
      <ModalConfirm
        open={isDiscarding}
        setOpen={setDiscarding}
        title="Discard unsaved changes?"
        confirmButtonLabel="Discard changes"
        onConfirm={onClose}
      >
        <p>You have unsaved changes to the lap sequence.</p>
        <p>If you leave now, those edits will be lost.</p>
      </ModalConfirm>
    </>
  );
}
