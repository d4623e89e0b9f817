/*
 * Draws one measured point as a line with its latest values and, when opened, a table of its
 * history. Both come from the same `records`, whose order decides what counts as latest. The
 * buttons of a history line hand a row to `useRowDialogs`, which opens the edit or delete dialog
 * for it. Values and units are looked up by the paths in `MEASUREMENT_AXES`, so the line, the
 * table and its headings share one order of axes.
 */
import { useState } from 'react';
import { useRemoveTrackingMeasurementRecordMutation } from '../../api/generated/operations/RemoveTrackingMeasurementRecord.ts';
import { dateClockText } from '../../domain/clock-text.ts';
import { millisecondsOf } from '../../domain/zones.ts';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';
import { useRowDialogs } from '../../records/useRowDialogs.tsx';
import { IconButton } from '../../ui/Button.tsx';
import { useClock } from '../../ui/domain/useClock.ts';
import { GridStyledTable } from '../../ui/grid/GridStyledTable.tsx';
import { Pencil, Trash2 } from '../../ui/icons.ts';
import { NonEditableValueField } from '../../ui/NonEditableValueField.tsx';
import { ButtonDisclose } from '../frame/ButtonDisclose.tsx';
import { type EditedMeasurement, EditTrackingMeasurementDialog } from './EditTrackingMeasurementDialog.tsx';
import {
  MEASUREMENT_AXES,
  type MeasurementRecord,
  type MeasurementUnits,
  unitOfAxis,
  valueOnAxis,
} from './measurement-axes.ts';

/**
 * Defined outside the component, so the dialog components stay the same from render to render; new
 * ones each time would make React mount them afresh and lose their state.
 */
const dialogs = {
  EditModal: EditTrackingMeasurementDialog,
  DeleteConfirmation: deleteConfirmation<{ _id: string }>({
    title: 'Remove tracking measurement record',
    button: 'Remove',
    question: () => null,
    useMutation: useRemoveTrackingMeasurementRecordMutation,
    done: 'Tracking measurement record deleted',
    failed: (reason) => reason || 'Unable to delete the record',
    refresh: ['GetTrackingMeasurementRecordList'],
  }),
};

/**
 * Eight headings, in the order of the cells built for each record below: the date, six axes, the
 * actions.
 */
const headers = [
  { label: 'Date', columnWidth: 'w-36' },
  ...MEASUREMENT_AXES.map(([axis]) => ({ label: axis })),
  { label: 'Actions', columnWidth: 'w-20' },
];

/**
 * A record without a date gets an empty cell, as there is nothing to convert.
 */
const dateText = ({ date }: MeasurementRecord) =>
  date ? dateClockText(millisecondsOf(date), { locale: 'en-GB', isAligned: true }) : '';

interface TrackingMeasurementRowProps {
  /**
   * `displayName` is what the line shows; `name` steps in when that is null or empty.
   */
  measurement: { _id: string; displayName: string | null; name: string | null };
  /** The newest first; nothing while they load. */
  records?: MeasurementRecord[];
  partID: string;
  units: MeasurementUnits;
  /** The classes of the line, which are those of the heading above it. */
  columns: string;
}

/** One point of a part: where it was last, and before that. */
export function TrackingMeasurementRow(props: TrackingMeasurementRowProps) {
  useClock();
  const { measurement, records, partID, units, columns } = props;
  const [open, setOpen] = useState(false);
  const { onEdit, onDelete, dialogs: dialog } = useRowDialogs<EditedMeasurement>(dialogs);
  // Undefined both while the records load and when there are none. The line tells these apart by
  // `records` itself: the hint to add a record appears for an empty list, but not while loading.
  const [latest] = records ?? [];
  // Used for the latest values as well as for the history, so a number looks the same in both. The
  // path picks the value and its unit together.
  const shown = (record: MeasurementRecord, path: (typeof MEASUREMENT_AXES)[number][1]) => (
    <NonEditableValueField
      value={valueOnAxis(record, path)}
      typedUnit={unitOfAxis(path, units)}
      textAlign="right"
      className="gap-x-1 px-0"
    />
  );
  return (
    <div className="border-t border-line-soft py-1">
      <div className={columns}>
        <span className="truncate font-semibold">{measurement.displayName || measurement.name}</span>
        {latest
          ? MEASUREMENT_AXES.map(([axis, path]) => <div key={axis}>{shown(latest, path)}</div>)
          : records && (
              <span className="col-span-6 text-muted">Use the "Add new measurements" Button to add a record.</span>
            )}
        <span className="flex w-25 justify-end">
          {latest && (
            <ButtonDisclose
              open={open}
              setOpen={setOpen}
              sectionTitle={`History (${records?.length ?? 0})`}
              showConditionalText={false}
            />
          )}
        </span>
      </div>
      {open && (
        <GridStyledTable
          headerItems={headers}
          rowKeys={records?.map(({ _id }) => _id)}
          rowItems={records?.map((record) => {
            // One row serves both dialogs: deleting needs `_id`, while editing also takes the
            // record for its first values, `partID` to read the stored one again, and the units
            // for its fields.
            const row = { _id: record._id, record, partID, units };
            // The order has to follow `headers`, since cells and headings are matched by position.
            return [
              { value: dateText(record), cellStyle: 'whitespace-nowrap tabular-nums' },
              ...MEASUREMENT_AXES.map(([, path]) => ({ value: shown(record, path) })),
              {
                value: (
                  <span className="flex">
                    <IconButton icon={Pencil} label="Edit" onClick={() => onEdit?.(row)} />
                    <IconButton icon={Trash2} label="Delete" onClick={() => onDelete?.(row)} />
                  </span>
                ),
              },
            ];
          })}
        />
      )}
      {dialog}
    </div>
  );
}
