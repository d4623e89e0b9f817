/*
 * Shows the rows of an imported workbook as a table, with a tick box or the word "Created" in
 * front. The table is built from the rows alone. Ticks, outcomes and the pending state reach the
 * cells through the live view, from which each cell selects just what it shows.
 */
import { useMemo } from 'react';
import { createLive } from '../../frame/base/createLive.tsx';
import type { Outcome } from '../../records/sendMany.ts';
import { GridStyledTable } from '../../ui/grid/GridStyledTable.tsx';
import { CheckBox } from '../../ui/StyledCheckBox.tsx';
import type { ImportedIssueRow } from './readIssueRows.ts';

/** A row is known by itself: numbers may be missing, or be there twice. */
interface ImportView {
  /**
   * Membership goes by object identity, so rows that are read anew from the same file are not in
   * an older set.
   */
  chosen: ReadonlySet<ImportedIssueRow>;
  /**
   * Undefined as long as a row has no outcome. One with a `reason` is a failure, one without it
   * means that the issue was created.
   */
  outcomeOf: (row: ImportedIssueRow) => Outcome<unknown> | undefined;
  isPending: boolean;
  choose: (rows: readonly ImportedIssueRow[], isChosen: boolean) => void;
}

/** A workbook has thousands of rows, so that each follows its own tick alone. */
export const {
  LiveProvider: ImportProvider,
  useLive,
  useLatest,
} = createLive<ImportView>({ chosen: new Set(), outcomeOf: () => undefined, isPending: false, choose: () => {} });

const headings = ['Import?', 'Number', 'Description', 'Description Details'].map((label) => ({ label }));

export function ImportedRows({ rows }: { rows: readonly ImportedIssueRow[] }) {
  const rowItems = useMemo(
    () =>
      rows.map((row) => [
        { value: <ImportBox row={row} /> },
        { value: row.number },
        { value: <Description row={row} /> },
        { value: `${row.descriptionDetails.slice(0, 70)}...` },
      ]),
    [rows],
  );
  // The same element is returned until the rows change, so React can skip the table when the
  // parent renders.
  return useMemo(() => <GridStyledTable headerItems={headings} rowItems={rowItems} />, [rowItems]);
}

function ImportBox({ row }: { row: ImportedIssueRow }) {
  const isChosen = useLive(({ chosen }) => chosen.has(row));
  // A row that failed keeps its box and can be ticked again, while a created one loses it.
  const isCreated = useLive(({ outcomeOf }) => !!outcomeOf(row) && !outcomeOf(row)?.reason);
  const isPending = useLive((view) => view.isPending);
  // Called only inside the handler, so the box doesn't have to follow `choose` as a selected
  // value.
  const latest = useLatest();
  if (isCreated) return 'Created';
  return (
    <CheckBox
      aria-label={`Import ${row.number} ${row.description}`}
      checked={isChosen}
      disabled={isPending}
      onChange={({ target }) => latest().choose([row], target.checked)}
    />
  );
}

function Description({ row }: { row: ImportedIssueRow }) {
  const reason = useLive(({ outcomeOf }) => outcomeOf(row)?.reason);
  return (
    <>
      {row.description}
      {row.notUnderstood.length > 0 && (
        <div className="text-warning">Not understood, and left out: {row.notUnderstood.join(', ')}</div>
      )}
      {reason && <div className="text-error">{reason}</div>}
    </>
  );
}
