/*
 * Opens a form filled with the values of an existing part and stores the result as a new one. The
 * outer component loads the part and mounts the form only once a fetch has ended; the inner one
 * owns the form and the write. What is stored comes from `partCopy`, which gets both the source
 * part and the edited values.
 */
import { useForm } from 'react-hook-form';
import { useAddPartMutation } from '../../api/generated/operations/AddPart.ts';
import { useGetPartByIdForPartEditPageQuery } from '../../api/generated/operations/GetPartByIdForPartEditPage.ts';
import type { PartForPartEditPageVars } from '../../api/generated/types.ts';
import { useWrite } from '../../api/useWrite.ts';
import { NewRecordModal } from '../../records/NewRecordModal.tsx';
import { PartDetailFieldsRHC } from '../fields/PartDetailFieldsRHC.tsx';
import { PartDetailSpecInfo } from '../fields/PartDetailSpecInfo.tsx';
import { partCopy, partQueries, partToFormValues } from '../fields/part-record.ts';
import { SavingPart } from './SavingPart.tsx';

interface PartCopyModalProps {
  open: boolean;
  setOpen: (open: boolean) => void;
  partID: string;
}

/** Creates a part that is made like another one. */
export function PartCopyModal({ partID, ...dialog }: PartCopyModalProps) {
  // "always" fetches even when the cached part still counts as fresh, and `isFetchedAfterMount` is
  // false until that fetch has ended.
  const { data, isFetchedAfterMount } = useGetPartByIdForPartEditPageQuery(
    { id: partID },
    { enabled: !!partID, refetchOnMount: 'always' },
  );
  // What this machine still knew of the part may have been changed since, and would go into the copy.
  return data?.part && isFetchedAfterMount ? <CopyForm {...dialog} part={data.part} /> : null;
}

/**
 * `part` is required here, so the form never has to deal with one that is still loading.
 */
type CopyFormProps = Omit<PartCopyModalProps, 'partID'> & { part: PartForPartEditPageVars };

function CopyForm({ open, setOpen, part }: CopyFormProps) {
  // react-hook-form takes `defaultValues` when the form is first mounted; a part that arrived
  // later would not change the fields. This is why the form must not be mounted before the fetch.
  const form = useForm({ defaultValues: partToFormValues(part) });
  // Unlike an edit, this adds a record, and `partQueries` are refreshed so that lists can show it.
  const add = useWrite({
    useMutation: useAddPartMutation,
    failed: 'Could not copy the part',
    refresh: partQueries,
  });
  return (
    <NewRecordModal
      title="Copy Part"
      open={open}
      setOpen={setOpen}
      row={undefined}
      form={form}
      store={(values) => add({ record: partCopy(part, values) })}
      className="w-192"
    >
      <PartDetailSpecInfo part={part} />
      <PartDetailFieldsRHC control={form.control} part={part} />
      <SavingPart control={form.control} />
    </NewRecordModal>
  );
}
