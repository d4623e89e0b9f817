/*
 * Offers to delete the tracking records in two steps. A click reads the ids of those there are and
 * opens a question that holds them; confirming it turns each id into a repair. Only the ids read
 * at the click are deleted, so a record added while the question is open stays.
 */
import { fetcher } from '../../api/fetcher.ts';
import { GetAllTrackingHistoryEntriesForDataCheckPageDocument } from '../../api/generated/operations/GetAllTrackingHistoryEntriesForDataCheckPage.ts';
import { RemoveTrackingRecordDocument } from '../../api/generated/operations/RemoveTrackingRecord.ts';
import { inSteps, useWrite } from '../../api/useWrite.ts';
import { notNullish } from '../../domain/guards.ts';
import type { RowDialogProps } from '../../records/dialogs.ts';
import { useRowDialogs } from '../../records/useRowDialogs.tsx';
import { Button } from '../../ui/Button.tsx';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import type { Repair } from './useRepairs.tsx';

/**
 * Handed in by the check around it, so that these deletions run through the same useRepairs as its
 * other buttons.
 */
type Repairs = { repair: (repairs: readonly Repair[]) => Promise<unknown> };

/**
 * Resolves to the ids and not to a number, as the deletion needs them; the count shown is their
 * length. Null entries are dropped, and a missing list gives an empty one.
 */
const countRecords = inSteps(async () => {
  const { trackingRecords } = await fetcher(GetAllTrackingHistoryEntriesForDataCheckPageDocument)();
  return (trackingRecords?.items ?? []).filter(notNullish).map(({ _id }) => _id);
});

/**
 * This can name KillAllQuestion above its code because function declarations are hoisted; as a
 * const arrow function it would fail here when the module loads.
 */
const question = { DeleteConfirmation: KillAllQuestion };

/** Deletes all that was ever noted about the life of parts. It asks first, and says how much that is. */
export function KillAllRecordsButton({ disabled, repair }: Repairs & { disabled: boolean }) {
  // If the reading fails, the empty second handler in the click below keeps the rejection from
  // going unhandled, and no question opens.
  const count = useWrite({ useMutation: countRecords, failed: 'Unable to read the tracking records' });
  const { onDelete: ask, dialogs } = useRowDialogs<Repairs & { ids: string[] }>(question);
  return (
    <>
      <Button
        destructive
        disabled={disabled || count.isPending}
        isLoading={count.isPending}
        onClick={() =>
          void count(undefined).then(
            (ids) => ask?.({ ids, repair }),
            () => {},
          )
        }
      >
        Kill All Records
      </Button>
      {dialogs}
    </>
  );
}

/**
 * Without records the button reads "Delete 0 records" and is disabled, so repair is not started
 * with an empty list.
 */
function KillAllQuestion({ open, setOpen, row: { ids, repair } }: RowDialogProps<Repairs & { ids: string[] }>) {
  return (
    <ModalConfirm
      title="Kill All Records"
      open={open}
      setOpen={setOpen}
      disableSaveButton={!ids.length}
      confirmButtonLabel={`Delete ${ids.length} records`}
      onConfirm={async () => {
        // One request for each record, handed over as one batch: 300 ids make 300 repairs, each
        // named by its id. The dialog closes after the batch is through.
        await repair(ids.map((id) => ({ name: id, send: fetcher(RemoveTrackingRecordDocument, { id }) })));
        setOpen(false);
      }}
    >
      This deletes all {ids.length} tracking records of all parts: what was noted of their life, and what they had run
      before. Nobody can bring them back.
    </ModalConfirm>
  );
}
