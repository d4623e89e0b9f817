/*
 * Shows the contestants entered for a new season, with a line below for the next one. It keeps no
 * state of its own: the list and the unfinished line are the fields contestants and typed of the
 * form around, so submitting can take both into account. An entry that the server already has
 * shows a note in place of its remove button.
 */
import {
  Table_default,
  TableBody,
  TableDataCell,
  TableHeader,
  TableHeaderItem,
  TableItemActionRemove,
  TableRow,
} from '../../ui/grid/PlainTable.tsx';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { AddContestantToSeason, type PendingContestant } from './AddContestantToSeason.tsx';

/** The contestants that a new season starts with. */
export function NewSeasonContestantList() {
  const { value, onChange } = useStatefulField('contestants');
  const typed = useStatefulField('typed');
  const contestants: readonly PendingContestant[] = value;
  // The start number identifies an entry, here and as the row key, which works because
  // AddContestantToSeason refuses a number already in the list. Filtering builds a new array and
  // leaves the form's value untouched.
  const remove = (startNumber: string) => onChange(contestants.filter((each) => each.startNumber !== startNumber));
  return (
    <>
      <p className="mt-2 font-medium">Contestants for this Season:</p>
      <Table_default>
        <TableHeader>
          <TableHeaderItem>Start Number</TableHeaderItem>
          <TableHeaderItem>Class</TableHeaderItem>
          <TableHeaderItem />
        </TableHeader>
        <TableBody>
          {contestants.map((contestant) => (
            <TableRow key={contestant.startNumber}>
              <TableDataCell>{contestant.startNumber}</TableDataCell>
              <TableDataCell>{contestant.class}</TableDataCell>
              <TableDataCell className="w-20 py-0.5 text-right">
                {contestant.isStored ? (
                  <span className="text-muted">Created</span>
                ) : (
                  <TableItemActionRemove onClick={() => remove(contestant.startNumber)} />
                )}
              </TableDataCell>
            </TableRow>
          ))}
          {!contestants.length && (
            <TableRow>
              <TableDataCell colSpan={3}>No contestants yet - Add contestants below.</TableDataCell>
            </TableRow>
          )}
        </TableBody>
      </Table_default>
      <AddContestantToSeason
        entry={typed.value}
        setEntry={typed.onChange}
        onClick={(entry) => onChange([...contestants, entry])}
      />
    </>
  );
}
