/*
 * Shows the part chosen in the surrounding form and lets the user pick another. The form's partID
 * is what everything follows: the picker writes it, the query loads the part for it, and the
 * disabled inputs show the answer. The form's run sheet is only read here, to be handed to the
 * picker.
 */
import { useState } from 'react';
import { useGetPartInfoForIssueManagerQuery } from '../../api/generated/operations/GetPartInfoForIssueManager.ts';
import { Section } from '../../records/Section.tsx';
import { Button, IconButton } from '../../ui/Button.tsx';
import { useDialog } from '../../ui/dialog/useDialog.tsx';
import { useDistanceText } from '../../ui/form/useDistanceText.ts';
import { ChevronDown, ChevronUp, CirclePlus } from '../../ui/icons.ts';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { StyledInput } from '../../ui/stateful-form/StyledInput.tsx';
import { IssuePartPickerDialog } from './IssuePartPickerDialog.tsx';

/** The part that the issue is about. */
export function IssuePartSection() {
  const { value: partID, onChange } = useStatefulField('partID');
  const { value: runSheetID } = useStatefulField('runSheetID');
  // The initial value counts on the first render only: an issue that already has a part starts
  // unfolded, while picking a part later leaves the fold as it is.
  const [isOpen, setOpen] = useState(!!partID);
  // The empty id is there for the type. Without a part the query is disabled, so it is not sent.
  const { data } = useGetPartInfoForIssueManagerQuery({ id: partID ?? '' }, { enabled: !!partID });
  const distanceText = useDistanceText();
  // An empty partID, a part still loading and one that was not found all become undefined, so one
  // check is enough below.
  const part = (partID && data?.part) || undefined;
  const picking = useDialog((dialog) => (
    <IssuePartPickerDialog
      {...dialog}
      runSheetID={runSheetID}
      partID={partID}
      onChoose={(id) => onChange(id ?? null)}
    />
  ));
  // A mileage of 0 comes in as 0 because of the && at its call, and || turns it into an empty
  // input, just like null.
  const fact = (label: string, value?: string | number | null) => (
    <StyledInput label={label} disabled value={value || ''} />
  );
  return (
    <Section title="Part">
      <div className="flex flex-wrap items-center gap-2">
        <Button condensed icon={CirclePlus} toolTip="Select part for issue" onClick={picking.open}>
          Select a part
        </Button>
        {partID && (
          <>
            <span className="whitespace-nowrap text-muted">Selected Part:</span>
            <StyledInput disabled containerClassName="w-48" aria-label="Selected Part:" value={part?.reference ?? ''} />
            <IconButton
              icon={isOpen ? ChevronUp : ChevronDown}
              label="Show selected part info"
              aria-expanded={isOpen}
              onClick={() => setOpen(!isOpen)}
            />
          </>
        )}
      </div>
      {isOpen && part && (
        <div className="grid gap-x-4 gap-y-2 @lg:grid-cols-3">
          {fact('Spec Name', part.specification?.name)}
          {fact('Spec Type', part.specification?.type)}
          {fact('Part Type', part.userEnumPartType?.name)}
          {fact('Part Number', part.partNumber)}
          {fact('Manufacturer Serial', part.manufacturerSerialNumber)}
          {fact('Mileage', part.lifetimeMileage && distanceText(part.lifetimeMileage))}
        </div>
      )}
      {picking.dialog}
    </Section>
  );
}
