/*
 * Asks for a new tracking record of one item on one part and sends it. The submitted values go
 * through newTrackingRecord, which settles the kind and the record, and the mutation is then
 * picked by that kind.
 */
import { AddTrackingRecordGeneralDocument } from '../../api/generated/operations/AddTrackingRecordGeneral.ts';
import { AddTrackingRecordOverrideDocument } from '../../api/generated/operations/AddTrackingRecordOverride.ts';
import { AddTrackingRecordValueDocument } from '../../api/generated/operations/AddTrackingRecordValue.ts';
import { sendChange } from '../../api/sendChange.ts';
import { inSteps, useWrite } from '../../api/useWrite.ts';
import type { RowDialogProps } from '../../records/dialogs.ts';
import { ModalForm } from '../../ui/stateful-form/ModalForm.tsx';
import { TrackingRecordFields } from './TrackingRecordFields.tsx';
import { emptyTrackingValues, newTrackingRecord, trackingQueries } from './tracking-records.ts';
import type { TrackingItem } from './tracking-texts.ts';

/** An item that a part is tracked by. */
export interface TrackedItem {
  partID: string;
  item: TrackingItem;
}

/**
 * Two kinds are named and whatever is left is sent as a value, so a further kind would need its
 * own check before the last line. The checks also narrow the type of the record for each document.
 */
export const sendTrackingRecord = (added: ReturnType<typeof newTrackingRecord>): Promise<unknown> => {
  if (added.kind === 'general') return sendChange(AddTrackingRecordGeneralDocument, { record: added.record });
  if (added.kind === 'override') return sendChange(AddTrackingRecordOverrideDocument, { record: added.record });
  return sendChange(AddTrackingRecordValueDocument, { record: added.record });
};

export function AddTrackingRecordDialog({ open, setOpen, row: { partID, item } }: RowDialogProps<TrackedItem>) {
  // The document isn't known until the kind is, so the function that chooses it is wrapped here,
  // not one generated hook.
  const add = useWrite({
    useMutation: inSteps(sendTrackingRecord),
    done: 'Tracking Record added',
    failed: 'Unable to add the tracking record',
    refresh: trackingQueries,
  });
  return (
    <ModalForm
      title="Create a tracking record"
      confirmButtonLabel="Submit"
      open={open}
      setOpen={setOpen}
      initialValues={emptyTrackingValues}
      modalClassNames="w-160"
      onSubmit={async (values) => {
        // Closes the dialog only after the write has resolved; if it rejects, the next line isn't
        // reached and the dialog stays open.
        await add(newTrackingRecord(partID, item, values));
        setOpen(false);
      }}
    >
      <TrackingRecordFields item={item} />
    </ModalForm>
  );
}
