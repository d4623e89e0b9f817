/*
 * Shows the job queue of the weather service in a dialog, one line per configuration with its job
 * count and how the last job ended.
 */
import type { RowDialogProps } from '../../../records/dialogs.ts';
import { InfoModal } from '../../../ui/dialog/InfoModal.tsx';

interface QueueEntry {
  count: number;
  /**
   * Each level is optional, as the entry is parsed from JSON that nobody checks against this type.
   */
  lastJob?: { data?: { config?: { name?: string } }; failedReason?: string };
}

/** Entries by configuration; null while nothing runs. */
export type WeatherQueue = Record<string, QueueEntry> | null;

/**
 * The presence of a `failedReason` alone makes a job failed; a job without one counts as a
 * success.
 */
const endOf = ({ lastJob }: QueueEntry) => {
  // Must come first: without a job there is no reason either, and the entry would pass for a
  // success.
  if (!lastJob) return 'none yet';
  return lastJob.failedReason ? 'failed' : 'success';
};

/** What the weather service works on. */
export const WeatherQueueModal = ({ open, setOpen, row: queue }: RowDialogProps<WeatherQueue>) => (
  <InfoModal title="Queue Status" open={open} setOpen={setOpen}>
    {queue
      ? Object.entries(queue).map(([id, entry]) => (
          <p
            key={id}
            title={entry.lastJob?.failedReason}
            className={entry.lastJob?.failedReason ? 'text-error' : undefined}
          >
            Config: {entry.lastJob?.data?.config?.name} -- Job Count:{entry.count} -- Last Job: {endOf(entry)}
          </p>
        ))
      : 'Queue is empty'}
  </InfoModal>
);
