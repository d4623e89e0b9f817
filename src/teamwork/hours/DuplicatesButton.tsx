/*
 * Offers a warning button that removes surplus entries of one day and project. The choice of what
 * stays is a function of its own, and the button hands its result to a write that deletes them by
 * id.
 */
import { fetcher } from '../../api/fetcher.ts';
import { RemoveTimeSheetEntryDocument } from '../../api/generated/operations/RemoveTimeSheetEntry.ts';
import { inSteps, useWrite } from '../../api/useWrite.ts';
import { IconButton } from '../../ui/Button.tsx';
import { TriangleAlert } from '../../ui/icons.ts';
import type { HoursEntry } from './sheet.ts';
import { hoursQueries } from './useSavedHours.ts';

/** An approved one stays, else the one that shows. */
export function duplicatesOf(entries: readonly HoursEntry[]): HoursEntry[] {
  // The first approved entry wins: of three with the second approved, the first and third go.
  const kept = entries.find(({ approvedAt }) => approvedAt) ?? entries[0];
  return entries.filter((entry) => entry !== kept && entry._id);
}

export function DuplicatesButton({ entries }: { entries: readonly HoursEntry[] }) {
  // The requests run side by side; one failure rejects the whole write, though others may already
  // have removed their entry.
  const remove = useWrite({
    useMutation: inSteps((duplicates: HoursEntry[]) =>
      Promise.all(duplicates.map(({ _id }) => fetcher(RemoveTimeSheetEntryDocument, { id: _id })())),
    ),
    failed: 'Unable to remove the duplicates',
    refresh: hoursQueries,
  });
  return (
    <IconButton
      small
      icon={TriangleAlert}
      label="Duplicated entries detected for this day & project. Click to fix"
      className="text-warning"
      disabled={remove.isPending}
      onClick={() => remove.start(duplicatesOf(entries))}
    />
  );
}
