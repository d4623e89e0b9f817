import { useState } from 'react';
import { useCopyCarSetupMutation } from '../../api/generated/operations/CopyCarSetup.ts';
import { useRemoveCarSetupMutation } from '../../api/generated/operations/RemoveCarSetup.ts';
import { useWrite } from '../../api/useWrite.ts';
import { useLatestRunSheet, useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { useSetupFlexContext } from '../../setup/runtime/SetupContext.tsx';
import { Button } from '../../ui/Button.tsx';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { useOpeningOf } from '../../ui/dialog/useOpening.ts';
import { type PreviousSetup, usePreviousSetup } from './usePreviousSetup.ts';

interface Question {
  /** What is taken over. */
  source: PreviousSetup;
  /** What would be deleted. */
  replacedID: string;
}

/** Takes over the setup of the run before. The one that the run has goes, if the person agrees. */
export function CopyPreviousSetupButton() {
  const runSheetID = useRunSheetContext(({ runSheet }) => runSheet?._id);
  const setupID = useRunSheetContext(({ runSheet }) => runSheet?.setupID);
  const isEditable = useRunSheetContext((view) => view.isEditable);
  const isLocked = useSetupFlexContext(({ carSetup }) => !!carSetup?.isLocked);
  const title = useSetupFlexContext(({ carSetup }) => carSetup?.title);
  const latest = useLatestRunSheet();
  const { data: previous, refetch } = usePreviousSetup();
  const [question, setQuestion] = useOpeningOf<Question>();
  const copy = useWrite({ useMutation: useCopyCarSetupMutation, failed: 'Unable to copy the previous setup' });
  const remove = useWrite({ useMutation: useRemoveCarSetupMutation, failed: 'Unable to delete the replaced setup' });

  // A second copy would take the place of the first, in which somebody may be typing by then.
  const [isStarting, setIsStarting] = useState(false);
  async function start() {
    setIsStarting(true);
    try {
      const source = (await refetch()).data;
      // A colleague may have given the run one meanwhile.
      const replacedID = latest().runSheet?.setupID;
      if (source && replacedID) setQuestion({ source, replacedID });
      else if (source) await copy({ srcID: source._id, targetRunSheetID: runSheetID });
    } catch {
      // It is told already.
    } finally {
      setIsStarting(false);
    }
  }
  async function replace({ source, replacedID }: Question) {
    const { copyCarSetup } = await copy({ srcID: source._id, targetRunSheetID: runSheetID });
    setQuestion(undefined);
    if (copyCarSetup?.newSetupID) remove.start({ id: replacedID });
  }

  return (
    <>
      <Button
        condensed
        isLoading={isStarting || copy.isPending}
        disabled={!previous || isLocked || !isEditable || isStarting || copy.isPending}
        toolTip={previous ? `Copy ${previous.title} into this run` : 'No setup avaialble to copy'}
        onClick={start}
      >
        Copy Previous
      </Button>
      {question && (
        <ModalConfirm
          title="Copy Previous Setup"
          // Somebody else may give the run another setup meanwhile, and that is not the one that was asked about.
          open={question.replacedID === setupID || copy.isPending}
          setOpen={() => setQuestion(undefined)}
          confirmButtonLabel="Replace and delete"
          onConfirm={() => replace(question)}
        >
          A copy of <strong>{question.source.title}</strong> takes the place of <strong>{title}</strong>, the setup that
          this run has now. That one is deleted, also for those who keep it among their own setups.
        </ModalConfirm>
      )}
    </>
  );
}
