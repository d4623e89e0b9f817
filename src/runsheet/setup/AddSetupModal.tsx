/*
 * Shows a modal form that gives a run its setup, with `CarSetupSearch` as its content. The search
 * reports through `setIsNew` whether an existing setup or a new one is meant, and the submit
 * handler picks the mutation by that flag.
 */
import { useState } from 'react';
import { useAddCarSetupMutation } from '../../api/generated/operations/AddCarSetup.ts';
import { useCopyCarSetupMutation } from '../../api/generated/operations/CopyCarSetup.ts';
import { useWrite } from '../../api/useWrite.ts';
import { ModalForm } from '../../ui/stateful-form/ModalForm.tsx';
import { CarSetupSearch } from './CarSetupSearch.tsx';

interface AddSetupModalProps {
  open: boolean;
  setOpen: (open: boolean) => void;
  runSheetID: string;
}

const nothing = { setupID: '', title: '', chassisSpecID: '' };

/** Gives a run a copy of a setup, or a new one. What it had before stays in the database. */
export function AddSetupModal({ open, setOpen, runSheetID }: AddSetupModalProps) {
  const [isNew, setIsNew] = useState(false);
  const copy = useWrite({ useMutation: useCopyCarSetupMutation, failed: 'Unable to copy the setup' });
  const create = useWrite({ useMutation: useAddCarSetupMutation, failed: 'Unable to create the setup' });
  return (
    <ModalForm
      title="Add Setup"
      open={open}
      setOpen={setOpen}
      initialValues={nothing}
      modalClassNames="w-160"
      onSubmit={async ({ setupID, title, chassisSpecID }, { setFieldError }) => {
        // An id of nothing but spaces counts as none. Only a copy needs one, so a new setup skips
        // this check.
        if (!isNew && !setupID.trim()) {
          setFieldError('setupID', 'Please select a setup');
          return false;
        }
        if (isNew) await create({ record: { title, chassisSpecID, runSheetID, setupSheetStyle: 'FLEX' } });
        else await copy({ srcID: setupID.trim(), targetRunSheetID: runSheetID });
        // Reached only when the write has succeeded: if it rejects, the modal isn't closed here.
        setOpen(false);
      }}
    >
      <div className="min-h-125">
        <CarSetupSearch setIsNew={setIsNew} />
      </div>
    </ModalForm>
  );
}
