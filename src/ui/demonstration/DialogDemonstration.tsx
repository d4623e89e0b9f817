/*
 * Opens a form in a dialog from a button and keeps both the open state and the form values outside
 * the dialog. Cancelling and a valid submit end in the same function, and the submitted values go
 * nowhere.
 */
import { useState } from 'react';
import { useForm } from 'react-hook-form';
import { Button } from '../Button.tsx';
import { ModalFormRHC } from '../form/ModalFormRHC.tsx';
import { NumberField } from '../form/NumberField.tsx';
import { TextField } from '../form/TextField.tsx';

/** The form dialog whose values its owner holds. Those of `StatefulForm` stand in their own chapter. */
export function DialogDemonstration() {
  const [isOpen, setIsOpen] = useState(false);
  const { control, formState, handleSubmit, reset } = useForm({ defaultValues: { name: '', laps: null } });
  const close = () => {
    setIsOpen(false);
    // The form outlives the dialog, so without this the next opening would still show what was
    // typed before.
    reset();
  };
  return (
    <div>
      <Button onClick={() => setIsOpen(true)}>Plan a run</Button>
      <ModalFormRHC
        title="Plan a run"
        open={isOpen}
        onClose={close}
        onSubmit={handleSubmit(close)}
        isDirty={formState.isDirty}
        className="w-120"
      >
        <TextField control={control} name="name" label="Name" rules={{ required: true }} />
        <NumberField control={control} name="laps" label="Laps" />
      </ModalFormRHC>
    </div>
  );
}
