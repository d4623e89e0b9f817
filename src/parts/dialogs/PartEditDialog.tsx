/*
 * Loads a part by the id of its row and shows it in an edit form that follows the record while it
 * is open. The outer component keeps a copy of the part, so the form stays mounted if the part
 * disappears from the query. The inner one holds the form, compares edits with the values it last
 * knew, and draws any question that saving raises.
 */
import { useState } from 'react';
import { useForm } from 'react-hook-form';
import { useGetPartByIdForPartEditPageQuery } from '../../api/generated/operations/GetPartByIdForPartEditPage.ts';
import type { PartForPartEditPageVars } from '../../api/generated/types.ts';
import type { RowDialogProps } from '../../records/dialogs.ts';
import { NewRecordModal } from '../../records/NewRecordModal.tsx';
import { useFollowedRecord } from '../../ui/form/useFollowedRecord.ts';
import { PartDetailFieldsRHC } from '../fields/PartDetailFieldsRHC.tsx';
import { PartDetailSpecInfo } from '../fields/PartDetailSpecInfo.tsx';
import { partToFormValues } from '../fields/part-record.ts';
import { useSavePart } from '../fields/useSavePart.ts';
import { SavingPart } from './SavingPart.tsx';

/** The details of a part, to be read and changed without leaving the list. */
export function PartEditDialog({ open, setOpen, row }: RowDialogProps<{ _id: string }>) {
  const { data } = useGetPartByIdForPartEditPageQuery({ id: row._id });
  // Somebody may delete it while it is being read.
  const [first, setFirst] = useState<PartForPartEditPageVars>();
  // Setting state while rendering makes React render again at once. The `!first` check lets this
  // happen a single time; without it the component would loop.
  if (!first && data?.part) setFirst(data.part);
  // The newest answer goes first, and the kept copy steps in only when the query has no part.
  const part = data?.part ?? first;
  return part ? <EditForm open={open} setOpen={setOpen} part={part} /> : null;
}

type EditFormProps = Omit<RowDialogProps, 'row'> & { part: PartForPartEditPageVars };

function EditForm({ open, setOpen, part }: EditFormProps) {
  // Worked out again on each render: the form takes its defaults from the first result, and
  // `useFollowedRecord` gets the later ones.
  const values = partToFormValues(part);
  const form = useForm({ defaultValues: values });
  // `known` is a ref. It is read when the user saves, not when the form is drawn, so that `save`
  // compares the edits with the latest known values.
  const { known } = useFollowedRecord(form, values);
  // `question` has to be rendered along with the dialog, or what `save` wants to ask would not be
  // seen.
  const { save, question } = useSavePart(part);
  return (
    <>
      <NewRecordModal
        title="Edit Part"
        open={open}
        setOpen={setOpen}
        row={undefined}
        form={form}
        isFollowed
        store={(edited) => save(known.current, edited)}
        className="w-192"
      >
        <PartDetailSpecInfo part={part} />
        <PartDetailFieldsRHC control={form.control} part={part} />
        <SavingPart control={form.control} />
      </NewRecordModal>
      {question}
    </>
  );
}
