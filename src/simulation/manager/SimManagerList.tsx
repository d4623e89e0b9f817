/*
 * Shows one page of simulation results as a table that can be sorted, ticked and deleted from in
 * bulk. At each render the rows from the query and the stored ticks yield what may be deleted,
 * which ticks still count and how the selection is worded. The select box and the tick boxes write
 * the same list of IDs, and the dialog sends what still counts of it to the mutation. Sorting,
 * choosing and wording are left to the helpers of sim-rows.
 */
import { useState } from 'react';
import { mayDeleteSimResult } from '../../analysis/tree/mayDeleteSimResult.ts';
import { useGetAllSimResultsPerPageQuery } from '../../api/generated/operations/GetAllSimResultsPerPage.ts';
import { useRemoveManySimResultsByIdMutation } from '../../api/generated/operations/RemoveManySimResultsById.ts';
import type { GetAllSimResultsPerPageQuery, SimResultRowVars } from '../../api/generated/types.ts';
import { useWrite } from '../../api/useWrite.ts';
import { present } from '../../domain/guards.ts';
import { readableDayCommaTime } from '../../domain/time.ts';
import { IconButton } from '../../ui/Button.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { useOpening } from '../../ui/dialog/useOpening.ts';
import { useClock } from '../../ui/domain/useClock.ts';
import { Empty } from '../../ui/Empty.tsx';
import {
  Table_default,
  TableBody,
  TableDataCell,
  TableHeader,
  TableHeaderItem,
  TableRow,
} from '../../ui/grid/PlainTable.tsx';
import { RefreshCw, Trash2 } from '../../ui/icons.ts';
import { CheckBox } from '../../ui/StyledCheckBox.tsx';
import { NativeSelect } from '../../ui/StyledSelectSmall.tsx';
import { airText } from '../data/airText.ts';
import { RemoveSimResultButton } from './RemoveSimResultButton.tsx';
import { chosenBy, chosenText, type SortKey, type StatusChoice, sortedRows } from './sim-rows.ts';

/**
 * Kept outside the component so that the query sees the same select function at each render.
 */
const rowsOf = ({ simResults }: GetAllSimResultsPerPageQuery): SimResultRowVars[] => present(simResults?.items);

/**
 * The order must match that of the cells in the rows below: the index, the five texts, then the
 * requester. Air and Action follow separately, as they have no sort key.
 */
const heads: [label: string, key: SortKey][] = [
  ['#', 'originalIndex'],
  ['Sim Type', 'simType'],
  ['Created Date', 'createdAt'],
  ['Updated Date', 'updatedAt'],
  ['Status', 'status'],
  ['Version', 'version'],
  ['Requested by', 'requester'],
];

/** In sight at any width: a panel is rarely as wide as the table. */
const actions = 'sticky right-0 z-1 border-l border-line-soft bg-inherit';

/** One page of the simulation results */
export function SimManagerList({ page, refresh }: { page: number; refresh: () => void }) {
  useClock();
  // The page is part of the query's variables, so each page is cached on its own, and one not read
  // before has no rows at first.
  const { data: rows, isError } = useGetAllSimResultsPerPageQuery({ page }, { select: rowsOf });
  const [sortedBy, setSortedBy] = useState<SortKey>('originalIndex');
  const [choice, setChoice] = useState<StatusChoice>('');
  // The raw ticks, which may still hold IDs that have left the page. Use chosen below for anything
  // that is shown or sent.
  const [ticked, setTicked] = useState<readonly string[]>([]);
  const { isOpen: isAsking, setOpen: setAsking } = useOpening();
  const remove = useWrite({
    useMutation: useRemoveManySimResultsByIdMutation,
    done: 'Sim Result Removed',
    failed: 'Unable to remove configuration',
    refresh: ['GetAllSimResultsPerPage'],
  });
  // Has to come after the hooks above, which React expects at each render. An empty page is an
  // array and passes on to the table.
  if (!rows) return <DataState data={rows} isError={isError} />;

  // Derived from the rows at each render, so a refreshed page corrects the selection without an
  // effect.
  const deletable = rows.filter(mayDeleteSimResult);
  // Only what is in sight may be deleted: somebody else may have deleted a row meanwhile.
  const chosen = ticked.filter((id) => deletable.some(({ _id }) => _id === id));
  // Names the selection in the delete button, the dialog's title and its question, so the three
  // agree.
  const text = chosenText(choice, chosen, deletable);
  // Sets the select box and the ticks together. chosenBy is given the deletable rows alone, so a
  // bulk choice doesn't start from rows whose tick box is disabled.
  const choose = (next: StatusChoice) => {
    setChoice(next);
    setTicked(chosenBy(next, deletable));
  };
  // Builds on chosen rather than ticked, so outdated IDs drop out of the state at the next click.
  // With [a, b] chosen, toggling a gives [b], and toggling c gives [a, b, c].
  const toggle = (id: string) => setTicked(chosen.includes(id) ? chosen.filter((one) => one !== id) : [...chosen, id]);

  return (
    <div className="flex min-h-48 flex-auto flex-col gap-1">
      <p className="text-muted">Page: {page}</p>
      <div className="flex items-center gap-1">
        <NativeSelect
          aria-label="Select results"
          className="w-48"
          value={choice}
          onChange={({ target }) => choose(target.value as StatusChoice)}
        >
          <option value="" />
          <option value="all">all</option>
          <option value="none">none</option>
          <option value="FAILED">Sim Type: FAILED</option>
          <option value="COMPLETE">Sim Type: COMPLETE</option>
        </NativeSelect>
        {chosen.length > 0 && <IconButton icon={Trash2} label={`Delete ${text}`} onClick={() => setAsking(true)} />}
        <IconButton icon={RefreshCw} label="Read the page again" onClick={refresh} />
      </div>
      <Table_default hideShadow>
        <TableHeader>
          <TableHeaderItem />
          {heads.map(([label, key]) => (
            <TableHeaderItem key={key} sorted={sortedBy === key ? 'ascending' : undefined}>
              <button
                type="button"
                className="w-full text-left whitespace-nowrap uppercase"
                onClick={() => setSortedBy(key)}
              >
                {label}
              </button>
            </TableHeaderItem>
          ))}
          <TableHeaderItem>Air</TableHeaderItem>
          <TableHeaderItem className={actions}>Action</TableHeaderItem>
        </TableHeader>
        <TableBody>
          {sortedRows(rows, sortedBy).map((row, index) => {
            // The index is the place in the sorted table, so a row's number can change with the
            // sorting; the ID is what identifies a row in keys and ticks.
            const { _id, createdAt, requester, simType, status, updatedAt, version } = row;
            // In the order of the heads from 'Sim Type' to 'Version'. A value moved here needs its
            // head moved too.
            const texts = [simType, readableDayCommaTime(createdAt), readableDayCommaTime(updatedAt), status, version];
            return (
              <TableRow key={_id} isInSelection={chosen.includes(_id)}>
                <TableDataCell className="text-center">
                  <CheckBox
                    aria-label={`Select result ${index}`}
                    disabled={!mayDeleteSimResult(row)}
                    checked={chosen.includes(_id)}
                    onChange={() => toggle(_id)}
                  />
                </TableDataCell>
                <TableDataCell className="text-center">{index}</TableDataCell>
                {[...texts, requester?.name, airText(row)].map((value, column) => (
                  <TableDataCell key={column} className="whitespace-nowrap">
                    {value}
                  </TableDataCell>
                ))}
                <TableDataCell className={actions}>
                  <RemoveSimResultButton simResult={row} />
                </TableDataCell>
              </TableRow>
            );
          })}
        </TableBody>
      </Table_default>
      {rows.length === 0 && <Empty text="No simulation results" />}
      <ModalConfirm
        title={`Delete ${text}`}
        open={isAsking}
        setOpen={setAsking}
        confirmButtonLabel="Delete"
        onConfirm={async () => {
          // Awaited, unlike the removal of a single result: the dialog stays open until the
          // outcome is known. The IDs are copied because chosen is a readonly array.
          try {
            await remove({ arr: [...chosen] });
          } catch {
            // The failure text was given to useWrite. Leaving here keeps the dialog and the ticks,
            // so the deletion can be tried again.
            return;
          }
          // Reached after success only: the select box goes back to its blank option, the ticks
          // are set to match it, and the dialog closes.
          choose('');
          setAsking(false);
        }}
      >
        Are you sure you wish to delete {text}?
      </ModalConfirm>
    </div>
  );
}
