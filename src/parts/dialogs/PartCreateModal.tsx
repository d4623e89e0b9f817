import { isEqual } from 'es-toolkit';
import { type ReactNode, useMemo, useRef } from 'react';
import { useForm } from 'react-hook-form';
import { useAddPartMutation } from '../../api/generated/operations/AddPart.ts';
import { useUpdatePartMutation } from '../../api/generated/operations/UpdatePart.ts';
import { useWrite } from '../../api/useWrite.ts';
import { ModalFormRHC } from '../../ui/form/ModalFormRHC.tsx';
import { PartDetailFieldsRHC } from '../fields/PartDetailFieldsRHC.tsx';
import { PartDetailSpecSelect } from '../fields/PartDetailSpecSelect.tsx';
import { newPart, type PartFormValues, partQueries } from '../fields/part-record.ts';
import { useNewPart } from '../fields/useNewPart.ts';
import { SavingPart } from './SavingPart.tsx';

/** What becomes of the new part: "add" is what Save and the Enter key do. */
type PartCreateMode = 'add' | 'forward';

export interface PartCreateFooterProps {
  specificationID: string | null;
  isSubmitting: boolean;
  isValid: boolean;
  submit: (mode: PartCreateMode) => void;
}

export interface CreatedPart {
  partID: string;
  specificationID: string;
  mode: PartCreateMode;
}

interface PartCreateModalProps {
  open: boolean;
  setOpen: (open: boolean) => void;
  /** The chassis specification and the specification to start from. */
  chassisSpecID?: string | null;
  specificationID?: string | null;
  /** The dialog waits for it before it closes, and stays open when it fails. */
  onCreated?: (part: CreatedPart) => unknown;
  /** In place of Save and Cancel. */
  renderFooter?: (props: PartCreateFooterProps) => ReactNode;
}

/** Creates one part. */
export function PartCreateModal(props: PartCreateModalProps) {
  const { open, setOpen, chassisSpecID, specificationID = null, onCreated, renderFooter } = props;
  const start = useNewPart();
  const values = useMemo(() => ({ ...start, specificationID }), [start, specificationID]);
  const { control, formState, handleSubmit, watch } = useForm<PartFormValues>({
    values,
    resetOptions: { keepDirtyValues: true },
    mode: 'onChange',
  });
  const { isDirty, isSubmitting, isValid } = formState;
  const said = { failed: 'Could not create the part', refresh: partQueries };
  const add = useWrite({ ...said, useMutation: useAddPartMutation });
  const update = useWrite({ ...said, useMutation: useUpdatePartMutation });
  // When only what comes after it has failed, the part is there already: the next try goes on with it.
  const created = useRef<{ partID: string; record: ReturnType<typeof newPart> }>(undefined);
  const submit = (mode: PartCreateMode) =>
    handleSubmit(async (values) => {
      const record = newPart(values);
      const partID = created.current?.partID ?? (await add({ record })).addPart?.recordId;
      if (created.current && !isEqual(created.current.record, record)) await update({ id: partID ?? '', record });
      if (partID) {
        created.current = { partID, record };
        await onCreated?.({ partID, specificationID: values.specificationID ?? '', mode });
      }
      setOpen(false);
    })().catch(() => {});

  return (
    <ModalFormRHC
      title="New Part"
      open={open}
      onClose={() => setOpen(false)}
      onSubmit={(event) => {
        event.preventDefault();
        // A dialog that was opened out of a form must not send that one as well.
        event.stopPropagation();
        void submit('add');
      }}
      isDirty={isDirty}
      formDefaultProps={{ loading: isSubmitting }}
      footer={renderFooter?.({
        specificationID: watch('specificationID') ?? null,
        isSubmitting,
        isValid,
        submit: (mode) => void submit(mode),
      })}
      className="w-192"
    >
      <PartDetailSpecSelect control={control} chassisSpecID={chassisSpecID} />
      <PartDetailFieldsRHC control={control} />
      <SavingPart control={control} />
    </ModalFormRHC>
  );
}
