/*
 * Asks for a label and stores it as a new tag for issues, then refreshes the tag lists of the
 * issue page and the tags page.
 */
import { EnumTagType } from '../../api/generated/enumerations/EnumTagType.ts';
import { useAddTagMutation } from '../../api/generated/operations/AddTag.ts';
import { useWrite } from '../../api/useWrite.ts';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { ModalForm } from '../../ui/stateful-form/ModalForm.tsx';

/**
 * One object for all renders, so the form doesn't get new initial values each time.
 */
const noLabel = { label: '' };

export function CreateIssueTagDialog({ open, setOpen }: { open: boolean; setOpen: (open: boolean) => void }) {
  const add = useWrite({
    useMutation: useAddTagMutation,
    done: 'Tag created',
    failed: 'Unable to create the tag',
    refresh: ['GetTagsForIssuePage', 'GetTagsForTagsPage'],
  });
  return (
    <ModalForm
      title="Create a new tag"
      open={open}
      setOpen={setOpen}
      initialValues={noLabel}
      onSubmit={async ({ label }) => {
        // A label of blanks ends here, before anything is stored or closed. Otherwise " brake " is
        // stored as "brake".
        if (!label.trim()) return false;
        await add({ record: { label: label.trim(), tagType: EnumTagType.ISSUE } });
        setOpen(false);
      }}
    >
      <InputFormField name="label" label="Label" required />
    </ModalForm>
  );
}
