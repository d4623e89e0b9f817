/*
 * Offers a button with a popup in which a saved lap sequence is picked to replace the current one.
 * The caller does the loading, while this component keeps track of whether the popup is open, a
 * load is running or the last one failed. Success closes the popup, and failure leaves it open
 * with the reason.
 */
import { useRef, useState } from 'react';
import { readPlanAgain } from '../../../api/edits/run-plans.ts';
import { reasonOf } from '../../../api/reasonOf.ts';
import { Button } from '../../../ui/Button.tsx';
import { useOpening } from '../../../ui/dialog/useOpening.ts';
import { FloatingPopup } from '../../../ui/FloatingPopup.tsx';
import { FolderInput } from '../../../ui/icons.ts';
import type { EditorLap } from '../../lap-sequence/lap-sequence.ts';
import { useLatestRunPlanner } from '../RunPlannerContext.tsx';
import { LapSequenceLoadPopup } from './LapSequenceLoadPopup.tsx';
import type { LapTemplate } from './templates.ts';

interface LapSequenceLoadButtonProps {
  /**
   * Only its length is used, as the lap count for the popup.
   */
  currentLapSequence: readonly EditorLap[];
  /**
   * The button is disabled while this is empty.
   */
  templates: readonly LapTemplate[];
  /** Fails with the reason where it can't be loaded. */
  onLoadTemplate: (template: LapTemplate) => Promise<unknown>;
  raceSeriesID: string | null;
  condensed?: boolean;
}

/** Replaces a sequence by a saved one. */
export function LapSequenceLoadButton({
  currentLapSequence,
  templates,
  onLoadTemplate,
  raceSeriesID,
  condensed,
}: LapSequenceLoadButtonProps) {
  const { isOpen, setOpen } = useOpening();
  const [error, setError] = useState<string>();
  const [isLoading, setLoading] = useState(false);
  // The popup takes its position from this button.
  const button = useRef<HTMLButtonElement>(null);
  const latest = useLatestRunPlanner();
  // The popup opens at once with the templates at hand, and the plan is read again alongside
  // without holding it up.
  const open = () => {
    setOpen(true);
    // Colleagues save sequences, too.
    void readPlanAgain(latest().runPlan?._id ?? '');
  };
  // Clears the error, too, or the next opening would begin with an old message.
  const close = () => {
    setOpen(false);
    setError(undefined);
  };

  async function load(template: LapTemplate) {
    setError(undefined);
    setLoading(true);
    try {
      // Has to be awaited: otherwise a rejection would miss the `catch`, and the popup would close
      // before the outcome is known.
      await onLoadTemplate(template);
      close();
    } catch (error) {
      setError(`Unable to load lap sequence. ${reasonOf(error) ?? 'Unknown error'}`);
    }
    // Reached after success and failure alike, because the `catch` doesn't throw again. Without it
    // the popup would go on showing a load in progress.
    setLoading(false);
  }
  return (
    <>
      <Button
        ref={button}
        condensed={condensed}
        icon={FolderInput}
        disabled={!templates.length}
        toolTip={templates.length ? 'Load a saved lap sequence' : 'No saved lap sequences available'}
        onClick={() => (isOpen ? close() : open())}
      >
        Load
      </Button>
      <FloatingPopup
        open={isOpen}
        floatingPositionRef={button}
        onClickOutside={close}
        label="Load a saved lap sequence"
        className="flex w-80 flex-col gap-2 p-3"
      >
        <LapSequenceLoadPopup
          onClose={close}
          templates={templates}
          currentLapCount={currentLapSequence.length}
          onLoad={load}
          errorMessage={error}
          isSubmitting={isLoading}
          raceSeriesID={raceSeriesID}
        />
      </FloatingPopup>
    </>
  );
}
