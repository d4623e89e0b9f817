/*
 * Edits one stored tracking record in a modal form that starts from the values of the row. On
 * submit the merged write gets a function that looks the record up again in the part's history,
 * and the write itself then takes one of two ways. An override is added anew and its old record
 * removed; any other type is updated in place. The lookup by record ID serves both the merge and
 * the replacement.
 */
import { useRef } from 'react';
import { fetcher } from '../../api/fetcher.ts';
import { GetPartTrackingDocument } from '../../api/generated/operations/GetPartTracking.ts';
import { RemoveTrackingRecordDocument } from '../../api/generated/operations/RemoveTrackingRecord.ts';
import { UpdateTrackingRecordDocument } from '../../api/generated/operations/UpdateTrackingRecord.ts';
import type { UpdateByIdTrackingRecordInput } from '../../api/generated/types.ts';
import { inSteps } from '../../api/useWrite.ts';
import type { RowDialogProps } from '../../records/dialogs.ts';
import { useMergedWrite } from '../../records/useMergedWrite.ts';
import { ModalForm } from '../../ui/stateful-form/ModalForm.tsx';
import { sendTrackingRecord, type TrackedItem } from './AddTrackingRecordDialog.tsx';
import { TrackingRecordFields } from './TrackingRecordFields.tsx';
import {
  changedTrackingRecord,
  newTrackingRecord,
  type TrackingValues,
  trackingQueries,
  trackingToValues,
} from './tracking-records.ts';
import type { TrackingRecord } from './tracking-texts.ts';

export interface TrackedRecord extends TrackedItem {
  record: TrackingRecord;
}

interface Edited {
  values: TrackingValues;
  changes: UpdateByIdTrackingRecordInput;
}

export function EditTrackingRecordDialog({ open, setOpen, row }: RowDialogProps<TrackedRecord>) {
  const { partID, item, record } = row;
  // Remembers across renders and attempts that the new override was sent. If only the removal
  // failed, submitting again then removes the old record without adding a second new one.
  const replaced = useRef(false);

  // Gives undefined when the part has no history for this item or the record is no longer in it,
  // which the callers take as gone.
  async function read() {
    const { partTracking } = await fetcher(GetPartTrackingDocument, { partID, trackingItemIDs: [item._id] })();
    return partTracking?.[0]?.history?.find((one) => one?._id === record._id);
  }

  /** The server can't change what an override sets, so a new one takes its place. */
  async function replace(values: TrackingValues) {
    const isThere = !!(await read());
    // Else two of them would say what the item stands at.
    if (!isThere && !replaced.current) throw new Error('Somebody else has changed or deleted this record meanwhile');
    // Adding comes before removing, so a failure in between leaves both records and not none.
    if (!replaced.current) await sendTrackingRecord(newTrackingRecord(partID, item, values));
    // Set only after the send has resolved; a send that throws leaves it false, and the next
    // attempt sends again.
    replaced.current = true;
    if (isThere) await fetcher(RemoveTrackingRecordDocument, { id: record._id })();
  }

  const { save, question } = useMergedWrite({
    read: async () => {
      const stored = await read();
      return stored && trackingToValues(stored);
    },
    useMutation: inSteps(
      ({ values, changes }: Edited): Promise<unknown> =>
        record.type === 'OVERRIDE'
          ? replace(values)
          : fetcher(UpdateTrackingRecordDocument, { id: record._id, record: changes })(),
    ),
    // A replacement is built from the full values, an update in place from the changes alone, so
    // both travel together.
    variables: (_, values) => ({ values, changes: changedTrackingRecord(item, values) }),
    done: 'Tracking record updated.',
    failed: (reason) => reason || 'Unable to update tracking record',
    refresh: trackingQueries,
  });
  return (
    <>
      <ModalForm
        title="Edit Tracking Record"
        confirmButtonLabel="Submit"
        open={open}
        setOpen={setOpen}
        initialValues={trackingToValues(record)}
        modalClassNames="w-160"
        onSubmit={(values, _form, opened) => save(opened, values)}
        onSaved={() => setOpen(false)}
      >
        <TrackingRecordFields item={item} isStored />
      </ModalForm>
      {question}
    </>
  );
}
