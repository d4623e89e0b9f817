/*
 * Footer of the dialog that creates a part, with the choice of a reading location and two ways to
 * submit. Plain adding submits at once with 'add'; forward adding asks first and submits with
 * 'forward' after the answer. The location is owned by the parent, which needs it when the part
 * has been created.
 */
import type { EnumReadingLocation } from '../../api/generated/enumerations/EnumReadingLocation.ts';
import { Button } from '../../ui/Button.tsx';
import { useDialog } from '../../ui/dialog/useDialog.tsx';
import type { PartCreateFooterProps } from '../dialogs/PartCreateModal.tsx';
import { ForwardConfirm } from './ForwardConfirm.tsx';
import { ReadingLocationSelect } from './ReadingLocationSelect.tsx';

interface CreateAndAddFooterProps extends PartCreateFooterProps {
  /**
   * An empty string means that nothing is chosen yet, and it keeps both create buttons disabled.
   */
  location: EnumReadingLocation | '';
  setLocation: (location: EnumReadingLocation | '') => void;
  /** Why the part can't go into later runs. */
  obstacle?: string;
  onCancel: () => void;
}

/** Creates a part and builds it in at once. */
export function CreateAndAddFooter(props: CreateAndAddFooterProps) {
  const { specificationID, isSubmitting, isValid, submit, location, setLocation, obstacle, onCancel } = props;
  // With both lacking, the tooltip reads "Please fill in the required fields marked * and select a
  // reading location." With nothing lacking this is '', which lets the forward button show the
  // obstacle instead.
  const missing = [
    ...(isValid ? [] : ['fill in the required fields marked *']),
    ...(location ? [] : ['select a reading location']),
  ].join(' and ');
  const toolTip = missing && `Please ${missing}.`;
  const question = useDialog(({ open, setOpen }) => (
    <ForwardConfirm
      open={open}
      setOpen={setOpen}
      onConfirm={() => {
        // The question closes before submitting, so it doesn't lie over the form while that is
        // running.
        setOpen(false);
        submit('forward');
      }}
    />
  ));
  return (
    <>
      <ReadingLocationSelect specificationID={specificationID} value={location} onChange={setLocation} />
      <Button
        primary
        testId="submit-btn"
        toolTip={toolTip || undefined}
        disabled={!!missing || isSubmitting}
        isLoading={isSubmitting}
        onClick={() => submit('add')}
      >
        Create & Add
      </Button>
      <Button
        testId="forward-add-btn"
        toolTip={toolTip || obstacle}
        disabled={!!missing || !!obstacle || isSubmitting}
        onClick={question.open}
      >
        Create & Forward Add
      </Button>
      <Button testId="cancel-btn" onClick={onCancel}>
        Cancel
      </Button>
      {question.dialog}
    </>
  );
}
