/*
 * Puts the proposed issue number into the form's number field when pressed, replacing what was
 * typed there; while there is no proposal, pressing does nothing.
 */
import { Button } from '../../ui/Button.tsx';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { useProposedNumber } from './useProposedNumber.ts';

export function AutoNumberButton() {
  const { onChange } = useStatefulField('number');
  const proposed = useProposedNumber();
  return (
    <Button
      condensed
      isBesideField
      toolTip="Click to generate an issue number based on event information"
      onClick={() => proposed && onChange(proposed)}
    >
      Auto number issue
    </Button>
  );
}
