/*
 * Takes new readings for the points of one part and stores a record for each ticked point. The
 * form's values are keyed by point id; on submit `measurementRecords` turns them into records, and
 * `useManyWrites` sends them. If some are refused, the dialog stays open, and `sent` carries the
 * records of that attempt over to the next, so that stored ones can be recognised.
 */
import { isEqual } from 'es-toolkit';
import { useRef, useState } from 'react';
import { useFormContext } from 'react-hook-form';
import { fetcher } from '../../api/fetcher.ts';
import { AddTrackingMeasurementRecordDocument } from '../../api/generated/operations/AddTrackingMeasurementRecord.ts';
import type { CreateOneTrackingMeasurementRecordInput } from '../../api/generated/types.ts';
import type { RowDialogProps } from '../../records/dialogs.ts';
import { useManyWrites } from '../../records/useManyWrites.ts';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { ModalForm } from '../../ui/stateful-form/ModalForm.tsx';
import { MEASUREMENT_AXES, type MeasurementUnits, unitOfAxis } from './measurement-axes.ts';
import { emptyMeasurements, measurementRecords } from './new-measurements.ts';

export interface MeasuredPart {
  partID: string;
  measurements: readonly { _id: string; name: string | null; displayName: string | null }[];
  units: MeasurementUnits;
}

type NewRecord = CreateOneTrackingMeasurementRecordInput;

/**
 * Eight columns: the name, the tick box and six axes. The heading and the rows are separate grids,
 * so they line up only by sharing these classes; `SelectAll` fills the first two cells of the
 * heading.
 */
const columns = 'grid grid-cols-[minmax(8rem,1fr)_2rem_repeat(6,minmax(5rem,7rem))] items-center gap-2';

/** One look at the part with the measuring arm: a record for each point. */
export function AddTrackingMeasurementsDialog({ open, setOpen, row }: RowDialogProps<MeasuredPart>) {
  const { partID, measurements, units } = row;
  // The initializer runs once per mount, so the form keeps one object of initial values over all
  // renders: each point ticked, no axis filled.
  const [values] = useState(() => emptyMeasurements(measurements.map(({ _id }) => _id)));
  const add = useManyWrites({
    send: (record: NewRecord) => fetcher(AddTrackingMeasurementRecordDocument, { record })(),
    failed: (count, all) => `${count} of ${all} measurements could not be stored`,
    refresh: ['GetTrackingMeasurementRecordList'],
  });
  // Those that are stored stay so when the others are sent again.
  const sent = useRef<NewRecord[]>([]);

  return (
    <ModalForm
      title="Add new tracking measurements"
      open={open}
      setOpen={setOpen}
      initialValues={values}
      modalGrowHorizontal
      onSubmit={async (edited) => {
        const before = sent.current;
        // A retry keeps the date of the first attempt. With a new one no record would equal its
        // predecessor, and the lookup below would find nothing.
        const date = before[0]?.date ?? new Date().toISOString();
        // Unchanged records are replaced by the very objects of the last attempt. If P was stored
        // and Q refused, and Q is then corrected, P goes in as the old object and Q as a new one.
        sent.current = measurementRecords(partID, edited, date).map(
          (record) => before.find((one) => isEqual(one, record)) ?? record,
        );
        // `run` resolves to the refused records. Even one of them ends the submit before the
        // dialog is closed.
        if ((await add.run(sent.current)).length) return false;
        setOpen(false);
      }}
    >
      <div className={columns}>
        <SelectAll ids={measurements.map(({ _id }) => _id)} />
        {MEASUREMENT_AXES.map(([axis]) => (
          <span key={axis} className="text-center font-medium">
            {axis}
          </span>
        ))}
      </div>
      {measurements.map(({ _id, name }) => (
        <div key={_id} className={columns}>
          <span className="truncate">{name}</span>
          <InputFormField
            as="checkbox"
            name={`${_id}.submitRecord`}
            toolTip="Submit a record for this tracking measurement"
          />
          {MEASUREMENT_AXES.map(([axis, path]) => (
            <InputFormField
              key={axis}
              as="number"
              step="any"
              name={`${_id}.${path}`}
              typedUnit={unitOfAxis(path, units)}
              label={<span className="sr-only">{`${name} ${axis}`}</span>}
            />
          ))}
        </div>
      ))}
    </ModalForm>
  );
}

/**
 * Has to be drawn inside the form, whose context it writes to. It starts ticked because
 * `emptyMeasurements` ticks each point.
 */
function SelectAll({ ids }: { ids: string[] }) {
  const [isAll, setAll] = useState(true);
  const { setValue } = useFormContext();
  return (
    <>
      <span className="text-right text-muted">Select/deselect all</span>
      <StyledCheckBox
        aria-label="Select/deselect all"
        title="Click to select/deselect all measurement records for submitting "
        checked={isAll}
        onChange={() => {
          setAll(!isAll);
          // The same path as the tick box of the row. `!isAll` still comes from the current render
          // here, so the rows get the value that the box changes to.
          for (const id of ids) setValue(`${id}.submitRecord`, !isAll, { shouldDirty: true });
        }}
      />
    </>
  );
}
