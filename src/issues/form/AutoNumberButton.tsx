import { Button } from '../../ui/Button.tsx';
import { useLegacyField } from '../../ui/older-form/LegacyForm.tsx';
import { useProposedNumber } from './useProposedNumber.ts';

export function AutoNumberButton() {
  const { onChange } = useLegacyField('number');
  const proposed = useProposedNumber();
  return (
    <Button
      condensed
      toolTip="Click to generate an issue number based on event information"
      onClick={() => proposed && onChange(proposed)}
    >
      Auto number issue
    </Button>
  );
}
