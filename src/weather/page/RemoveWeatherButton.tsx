/*
 * Puts a delete button beside a weather document and asks before the document goes. The click
 * opens a question through useDialog, which passes it the open state and its setter. The question
 * then runs the mutation, and closes itself when that has succeeded.
 */
import { useRemoveWeatherMutation } from '../../api/generated/operations/RemoveWeather.ts';
import { reasonOf } from '../../api/reasonOf.ts';
import { useWrite } from '../../api/useWrite.ts';
import { IconButton } from '../../ui/Button.tsx';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { useDialog } from '../../ui/dialog/useDialog.tsx';
import { Trash2 } from '../../ui/icons.ts';
import { WarningMessage } from '../../ui/WarningMessage.tsx';

type Dialog = { id: string; open: boolean; setOpen: (open: boolean) => void };

export function RemoveWeatherButton({ id }: { id: string }) {
  const { dialog, open } = useDialog((dialog) => <RemoveWeatherQuestion id={id} {...dialog} />);
  return (
    <>
      <IconButton icon={Trash2} label="Delete weather document" onClick={open} />
      {dialog}
    </>
  );
}

/** It stays with the server's reason when that refuses. */
function RemoveWeatherQuestion({ id, open, setOpen }: Dialog) {
  // The refresh names the query that the document lists are read with, since its last result still
  // holds the deleted document.
  const remove = useWrite({
    useMutation: useRemoveWeatherMutation,
    failed: 'Unable to delete the weather document',
    isReasonShown: true,
    refresh: ['GetWeatherForWeatherPageWeatherSelector'],
  });
  // Closing hangs on the promise: a rejected delete skips the then, so the dialog keeps open and
  // the message under the question can be read.
  return (
    <ModalConfirm
      open={open}
      setOpen={setOpen}
      confirmButtonLabel="Delete"
      onConfirm={() => remove({ id }).then(() => setOpen(false))}
    >
      Are you sure you want to delete this weather document?
      {remove.error && <WarningMessage condensed text={reasonOf(remove.error)} classNames="mt-2" />}
    </ModalConfirm>
  );
}
