/*
 * Asks whether runs that have already driven should really be corrected, and lists what would
 * change in them. Each way out ends in `answer`: confirming gives true, closing gives false. The
 * button to the next setup also declines, then leads to where the change belongs.
 */
import { useNavigate } from 'react-router';
import { Button } from '../../ui/Button.tsx';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { useDistanceText } from '../../ui/form/useDistanceText.ts';
import { ArrowRight } from '../../ui/icons.ts';
import { setupsheetsPaths } from '../base/paths.ts';
import type { Correction } from './driven-runs.ts';

interface CorrectionDialogProps {
  corrections: readonly Correction[];
  /**
   * Settles the promise that the check in `askToCorrect.ts` waits for, so only the first call
   * counts.
   */
  answer: (isMeant: boolean) => void;
}

/** The longest list that one still reads. */
const SHOWN = 8;

/**
 * Eleven corrections give eight lines and a closing one for 3 more runs.
 */
export function CorrectionDialog({ corrections, answer }: CorrectionDialogProps) {
  const navigate = useNavigate();
  const distanceText = useDistanceText();
  const isOne = corrections.length === 1;
  // Taken from the last correction; without a next run there the button is left out.
  const next = corrections.at(-1)?.next;
  return (
    <ModalConfirm
      open
      setOpen={() => answer(false)}
      title={isOne ? `${corrections[0].run} has driven already` : `${corrections.length} runs have driven already`}
      confirmButtonLabel={isOne ? 'Correct this run' : 'Correct these runs'}
      onConfirm={() => answer(true)}
      testID="correction"
      whileTyping="wait"
    >
      <ul>
        {corrections.slice(0, SHOWN).map(({ runSheetID, run, mileage, text }) => (
          <li key={runSheetID}>
            <b>{mileage ? distanceText(mileage) : 'The laps'}</b> of {run} {text}.
          </li>
        ))}
        {corrections.length > SHOWN && <li>And so in {corrections.length - SHOWN} more runs.</li>}
      </ul>
      <p className="mt-3 text-muted">What was changed after the run belongs in the setup of the next one.</p>
      {next && (
        <Button
          condensed
          icon={ArrowRight}
          className="mt-2"
          onClick={() => {
            // Answered before leaving, because later checks wait for this one to settle.
            answer(false);
            navigate(setupsheetsPaths.getIdPath({ id: next.setupID }));
          }}
        >
          Setup of {next.run}
        </Button>
      )}
    </ModalConfirm>
  );
}
