/*
 * Asks for a title, copies the setup under it and goes to the copy's page. The steps depend on
 * each other: the dialog closes only after the copy has succeeded, and the page is opened with the
 * id from the answer.
 */
import { useCopyCarSetupMutation } from '../../api/generated/operations/CopyCarSetup.ts';
import { useWrite } from '../../api/useWrite.ts';
import { setupsheetsPaths } from '../../frame/base/paths.ts';
import { usePageOpener } from '../../frame/usePageOpener.ts';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { ModalForm } from '../../ui/stateful-form/ModalForm.tsx';
import { useIsHere } from '../../ui/useLeavePage.ts';

/**
 * Serves both as the form's first value and as the mark of a title that nobody has changed.
 */
const unnamed = { title: 'Please enter a name' };

interface SaveSetupAsNewModalProps {
  open: boolean;
  setOpen: (open: boolean) => void;
  setupID: string;
}

/** Copies a setup under a new title, and opens the copy. */
export function SaveSetupAsNewModal({ open, setOpen, setupID }: SaveSetupAsNewModalProps) {
  const openPage = usePageOpener();
  const isHere = useIsHere();
  const copy = useWrite({ useMutation: useCopyCarSetupMutation, failed: 'Unable to copy the setup' });
  return (
    <ModalForm
      title="Save Setup as new setup"
      confirmButtonLabel="Save as New"
      open={open}
      setOpen={setOpen}
      initialValues={unnamed}
      onSubmit={async ({ title }) => {
        // A blank title, or the untouched request for a name, ends the submission before anything
        // is sent.
        if (!title.trim() || title === unnamed.title) return false;
        const { copyCarSetup } = await copy({ srcID: setupID, newTitle: title });
        setOpen(false);
        // The person may have left the page during the wait, so this is asked only now, after the
        // answer. `openPage` may also return nothing to call, hence the optional call.
        if (copyCarSetup?.newSetupID && isHere())
          openPage(setupsheetsPaths.getIdPath({ id: copyCarSetup.newSetupID }))?.();
      }}
    >
      {/* biome-ignore lint/a11y/noStaticElementInteractions: what is typed takes the place of the request for a name */}
      <div onFocus={({ target }) => target instanceof HTMLInputElement && target.select()}>
        <InputFormField name="title" label="Title" />
      </div>
    </ModalForm>
  );
}
