/*
 * Asks for a version and saves the current layout as a new one under it.
 */
import { InputFormField } from '../ui/stateful-form/InputFormField.tsx';
import { ModalForm } from '../ui/stateful-form/ModalForm.tsx';
import { useLatestFlexLayout } from './FlexLayoutContext.ts';
import { useSaveAsNewLayout } from './useSaveAsNewLayout.ts';

/** A published layout stays as it is: the changed one is saved beside it, with a version of its own. */
export function NewVersionModal({ open, setOpen }: { open: boolean; setOpen: (open: boolean) => void }) {
  const latest = useLatestFlexLayout();
  const saveAsNew = useSaveAsNewLayout();
  // A missing version counts as the empty text, so a layout without one refuses an empty field.
  // Only the current layout is compared, not the other saved ones.
  const isTaken = (version: unknown) =>
    (version ?? '') === (latest().layoutConfig.version ?? '') ? 'Version is already existing' : undefined;
  return (
    <ModalForm
      title="Config Published: Update Version Number?"
      open={open}
      setOpen={setOpen}
      initialValues={{ version: latest().layoutConfig.version ?? '' }}
      onSubmit={async ({ version }) => {
        // If this rejects, the next line isn't reached and the dialog stays open.
        await saveAsNew({ version });
        setOpen(false);
      }}
    >
      <InputFormField name="version" label="Version:" validate={isTaken} />
    </ModalForm>
  );
}
