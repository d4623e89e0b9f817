/*
 * Lists an item's records with their date, value and reset mark, a first part at a time. A record
 * that belongs to an assembly links there, and any other can be edited or deleted through the two
 * dialogs rendered below the table. Row keys and row cells both come from the same slice of the
 * history, so they agree in length and order.
 */
import { useState } from 'react';
import { Link } from 'react-router';
import { assembliesPaths } from '../../frame/base/paths.ts';
import { useRowDialog, useRowDialogs } from '../../records/useRowDialogs.tsx';
import { Button, IconButton } from '../../ui/Button.tsx';
import { CustomTooltipWrapper } from '../../ui/CustomTooltipWrapper.tsx';
import { useClock } from '../../ui/domain/useClock.ts';
import { GridStyledTable } from '../../ui/grid/GridStyledTable.tsx';
import { ArrowRight, Check, Pencil, Trash2, TriangleAlert } from '../../ui/icons.ts';
import { MarkdownView } from '../../ui/notes/MarkdownView.tsx';
import type { TrackedItem } from './AddTrackingRecordDialog.tsx';
import { ArrayValues } from './ArrayValues.tsx';
import { DeleteTrackingRecordDialog } from './DeleteTrackingRecordDialog.tsx';
import { EditTrackingRecordDialog, type TrackedRecord } from './EditTrackingRecordDialog.tsx';
import { recordDateText, recordValueText, type TrackingRecord } from './tracking-texts.ts';

/**
 * Kept outside the component, so the hook gets the same object on each render.
 */
const deleting = { DeleteConfirmation: DeleteTrackingRecordDialog };
const headers = [
  { label: 'Date', columnWidth: 'w-40' },
  { label: 'Value' },
  { label: 'Actions', columnWidth: 'w-24' },
  { label: 'Reset', columnWidth: 'w-16' },
];

/** A season has some hundred runs. */
const SHOWN = 50;

export function TrackingRecordTable({ partID, item, history }: TrackedItem & { history: TrackingRecord[] }) {
  useClock();
  const [onEdit, dialogs] = useRowDialog<TrackedRecord>(EditTrackingRecordDialog);
  const { onDelete, dialogs: deleteDialog } = useRowDialogs<{ _id: string }>(deleting);
  // Each click on the button shows four times as many: 50, then 200, then 800. With 120 records,
  // one click is enough to show them all, and the button goes away.
  const [count, setCount] = useState(SHOWN);
  // Cuts from the front and keeps the order in which the history came, so that order decides which
  // records are seen first. A count beyond the end just gives the whole list.
  const shown = history.slice(0, count);
  // The actions depend on the assembly's ID and not on the assembly itself. With an ID but no
  // assembly the cell stays empty; testing the assembly instead would offer Edit and Delete for a
  // record that a car has written. For an array item the value cell also holds the notes, below
  // the values.
  return (
    <div className="flex flex-col gap-1 py-1">
      <GridStyledTable
        headerItems={headers}
        emptyText="Nothing tracked yet"
        rowKeys={shown.map(({ _id }) => _id)}
        rowItems={shown.map((record) => [
          { value: recordDateText(record), cellStyle: 'whitespace-nowrap tabular-nums' },
          {
            value: item.isArray ? (
              <>
                <ArrayValues item={item} record={record} />
                <MarkdownView markdown={record.notes} className="[&>:last-child]:mb-0" />
              </>
            ) : (
              recordValueText(item, record)
            ),
          },
          {
            value: record.chassisAssemblyID ? (
              // Nothing leads to a car that is gone, or that the person may not see.
              record.chassisAssembly && <AssemblyLink record={record} />
            ) : (
              <span className="flex">
                <IconButton icon={Pencil} label="Edit" onClick={() => onEdit?.({ partID, item, record })} />
                <IconButton icon={Trash2} label="Delete" onClick={() => onDelete?.(record)} />
              </span>
            ),
          },
          { value: record.reset && <Check size={14} aria-label="Reset" /> },
        ])}
      />
      {history.length > count && (
        <Button condensed ghost onClick={() => setCount(count * 4)}>
          Show more of {history.length} records
        </Button>
      )}
      {dialogs}
      {deleteDialog}
    </div>
  );
}

/** A record that a car has written is only read here. */
function AssemblyLink({ record: { chassisAssembly, chassisAssemblyID } }: { record: TrackingRecord }) {
  // The type lets the assembly be missing, so an empty object stands in and the texts fall back to
  // empty ones. The table renders this link only where there is an assembly.
  const { reference, name, carSetup, carSetupID } = chassisAssembly ?? {};
  return (
    <span className="flex items-center gap-1">
      <CustomTooltipWrapper content={`Go To Assembly \r\nReference: ${reference ?? ''} \r\nName: ${name ?? ''}`}>
        <Link
          to={assembliesPaths.getIdPath({ id: chassisAssemblyID ?? '' })}
          aria-label={`Go To Assembly ${name ?? ''}`}
          className="grid size-6 place-items-center rounded-sm text-muted hover:bg-hover hover:text-strong"
        >
          <ArrowRight size={14} aria-hidden />
        </Link>
      </CustomTooltipWrapper>
      {carSetupID && !carSetup && (
        <CustomTooltipWrapper content="This assembly is not assigned to a car setup">
          <TriangleAlert size={14} className="text-warning" aria-label="This assembly is not assigned to a car setup" />
        </CustomTooltipWrapper>
      )}
    </span>
  );
}
