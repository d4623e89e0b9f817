/*
 * Offers two ways to get a new plan into a session: creating an empty one directly, or opening a
 * dialog that copies an existing one. Both call `onChanged` after they have succeeded.
 */
import { useAddRunPlanMutation } from '../../../api/generated/operations/AddRunPlan.ts';
import { useWrite } from '../../../api/useWrite.ts';
import { Button, IconButton } from '../../../ui/Button.tsx';
import { useOpening } from '../../../ui/dialog/useOpening.ts';
import { Plus } from '../../../ui/icons.ts';
import { Menu } from '../../../ui/Menu.tsx';
import { ImportRunPlanModal } from './ImportRunPlanModal.tsx';

interface AddRunPlanMenuProps {
  sessionId: string;
  contestantId: string;
  /** In place of the plus */
  label?: string;
  /**
   * Not called when creating or importing fails, or when the dialog is closed without an import.
   */
  onChanged: () => void;
}

/** Adds a plan to the session, empty or copied from another one. */
export function AddRunPlanMenu({
  sessionId: sessionID,
  contestantId: contestantID,
  label,
  onChanged,
}: AddRunPlanMenuProps) {
  // The dialog is mounted only while this is true, so a choice made in it is forgotten on closing
  // and each opening starts without one.
  const { isOpen: isImporting, setOpen: setImporting } = useOpening();
  const add = useWrite({
    useMutation: useAddRunPlanMutation,
    done: 'Run plan created',
    failed: 'Unable to create run plan',
    refresh: ['GetRunPlansForSessionAndDriver'],
  });
  // The second argument of `then` takes only a failed write, so an error thrown by `onChanged`
  // itself isn't swallowed with it.
  const create = () =>
    add({ record: { title: 'New Run Plan', contestantID, sessionID, runs: [] } }).then(onChanged, () => {});
  return (
    <>
      <Menu
        align="start"
        trigger={
          label ? <Button>{label}</Button> : <IconButton icon={Plus} label="Create a new blank Run Plan template" />
        }
        entries={[
          { title: 'New Run Plan', onClick: () => void create() },
          { title: 'Import Run Plan', onClick: () => setImporting(true) },
        ]}
      />
      {isImporting && (
        <ImportRunPlanModal
          sessionID={sessionID}
          contestantID={contestantID}
          onChanged={onChanged}
          onClose={() => setImporting(false)}
        />
      )}
    </>
  );
}
