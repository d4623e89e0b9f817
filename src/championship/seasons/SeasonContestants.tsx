/*
 * Holds the two contestant parts of the season edit page: a box that adds a car and a table of
 * those present. The box writes to the server by its own mutation and keeps its unfinished entry
 * in local state, apart from the form. The table reads the form's contestants field and fetches
 * nothing itself.
 */
import { useState } from 'react';
import { useParams } from 'react-router';
import { useAddContestantMutation } from '../../api/generated/operations/AddContestant.ts';
import type { GetSeasonInfoQuery } from '../../api/generated/types.ts';
import { useWrite } from '../../api/useWrite.ts';
import { notNullish } from '../../domain/guards.ts';
import { contestantsPaths } from '../../frame/base/paths.ts';
import { mayOpen } from '../../frame/mayOpen.ts';
import { type RecordList, RecordTable } from '../../records/RecordTable.tsx';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { useUnsavedChanges } from '../../ui/unsaved.ts';
import { DeleteContestantConfirmation } from '../contestants/DeleteContestantConfirmation.tsx';
import { AddContestantToSeason, isTyped, noEntry } from './AddContestantToSeason.tsx';

export type Season = NonNullable<GetSeasonInfoQuery['season']>;
type Contestant = NonNullable<NonNullable<Season['contestants']>[number]>;

/** Enters a car at once, whatever becomes of the form around. */
export function AddContestantToSeasonBox() {
  const { seasonId: seasonID } = useParams();
  const add = useWrite({
    useMutation: useAddContestantMutation,
    done: 'Contestant added to Season',
    failed: 'Unable to create contestant',
    refresh: ['GetSeasonInfo'],
  });
  // Local state, so an unfinished line is not part of what the form saves; it is reported as an
  // unsaved change instead.
  const [entry, setEntry] = useState(noEntry);
  // The form around is saved without it, and then leaves the page.
  useUnsavedChanges(isTyped(entry));
  if (!seasonID) return null;
  return (
    <AddContestantToSeason
      entry={entry}
      setEntry={setEntry}
      onClick={(entry) => {
        const { startNumber } = entry;
        // Nothing awaits this promise, so the catch keeps a failed write from becoming an
        // unhandled rejection. AddContestantToSeason clears the line right after this call,
        // without waiting for the answer.
        add({ record: { seasonID, startNumber, class: entry.class } }).catch(() => undefined);
      }}
    />
  );
}

const list: RecordList<Contestant> = {
  columns: [
    {
      field: 'startNumber',
      width: 120,
      // Start numbers are texts; compared as such, '10' would come before '9'.
      comparator: (a, b) => Number.parseFloat(a) - Number.parseFloat(b),
    },
    { field: 'class', width: 85 },
    { headerName: 'Team', valueGetter: ({ data }) => data?.team?.name, minWidth: 100, flex: 1 },
    {
      headerName: 'Drivers',
      // Drivers named Ann and Bob show as 'Ann, Bob'; without a driver list the cell has no value.
      valueGetter: ({ data }) => data?.drivers?.map((driver) => driver?.name).join(', '),
      minWidth: 140,
      flex: 2,
    },
  ],
  editPath: ({ _id }) => contestantsPaths.getIdPath({ id: _id }),
  DeleteConfirmation: DeleteContestantConfirmation,
};

export function SeasonContestantsTable() {
  const contestants: Season['contestants'] = useStatefulField('contestants').value;
  return (
    <RecordTable
      {...list}
      // Engineers see the season, but the cars' own pages are for others.
      editPath={mayOpen(contestantsPaths.getIndexPath()) ? list.editPath : undefined}
      hideMenuButton
      rows={{ data: contestants?.filter(notNullish), isLoading: false, error: null }}
    />
  );
}
