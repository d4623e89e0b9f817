/*
 * Changes the six axis values of one stored measurement record. `valuesOf` brings the record of
 * the row and the one read again from the server into the same shape, and `numbersOf` turns the
 * form's values into what is written. Saving goes through `useMergedWrite`, which gets the form's
 * values along with a way to read the stored record. Its `question` is drawn next to the form.
 */
import { fetcher } from '../../api/fetcher.ts';
import { GetTrackingMeasurementRecordListDocument } from '../../api/generated/operations/GetTrackingMeasurementRecordList.ts';
import { useUpdateTrackingMeasurementRecordMutation } from '../../api/generated/operations/UpdateTrackingMeasurementRecord.ts';
import type { RowDialogProps } from '../../records/dialogs.ts';
import { useMergedWrite } from '../../records/useMergedWrite.ts';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { ModalForm } from '../../ui/stateful-form/ModalForm.tsx';
import { MEASUREMENT_AXES, type MeasurementRecord, type MeasurementUnits, unitOfAxis } from './measurement-axes.ts';

export interface EditedMeasurement {
  _id: string;
  record: MeasurementRecord;
  partID: string;
  units: MeasurementUnits;
}

/**
 * Missing groups and axes become null, so both sides of a comparison have all six axes: a record
 * with `rotation: null` gives I, J and K as null.
 */
const valuesOf = ({ coordinates, rotation }: MeasurementRecord) => ({
  coordinates: { x: coordinates?.x ?? null, y: coordinates?.y ?? null, z: coordinates?.z ?? null },
  rotation: { I: rotation?.I ?? null, J: rotation?.J ?? null, K: rotation?.K ?? null },
});
type Values = ReturnType<typeof valuesOf>;

/** An emptied field of the form holds an empty text. */
const numbersOf = ({ coordinates, rotation }: Values): Values => {
  // Tests for the type and not for truth, so that zero stays a value: `{ x: '', y: 0, z: 2.5 }`
  // becomes `{ x: null, y: 0, z: 2.5 }`.
  const read = <Group extends object>(group: Group) =>
    Object.fromEntries(
      Object.entries(group).map(([name, value]) => [name, typeof value === 'number' ? value : null]),
    ) as Group;
  return { coordinates: read(coordinates), rotation: read(rotation) };
};

export function EditTrackingMeasurementDialog({ open, setOpen, row }: RowDialogProps<EditedMeasurement>) {
  const { _id: id, record, partID, units } = row;
  const { save, question } = useMergedWrite<Values, { id: string; record: Partial<Values> }>({
    // The query returns the whole history of the part, which is why the row carries `partID`; the
    // record is picked out by its own id. If it is no longer there, the result is empty and not a
    // set of nulls.
    read: async () => {
      const { part } = await fetcher(GetTrackingMeasurementRecordListDocument, { id: partID })();
      const stored = part?.trackingMeasurementHistory?.find((one) => one?._id === id);
      return stored && valuesOf(stored);
    },
    toRecord: numbersOf,
    useMutation: useUpdateTrackingMeasurementRecordMutation,
    // Passes on the second argument and ignores the first.
    variables: (_, whole) => ({ id, record: whole }),
    done: 'Tracking record updated.',
    failed: (reason) => reason || 'Unable to update tracking record',
    refresh: ['GetTrackingMeasurementRecordList', 'GetPartByIdForPartEditPage'],
  });
  return (
    <>
      <ModalForm
        title="Edit Tracking Measurement"
        confirmButtonLabel="Submit"
        open={open}
        setOpen={setOpen}
        initialValues={valuesOf(record)}
        modalGrowHorizontal
        onSubmit={(values, _form, opened) => save(opened, values)}
        onSaved={() => setOpen(false)}
      >
        <div className="grid grid-cols-[repeat(6,7rem)] gap-2">
          {MEASUREMENT_AXES.map(([axis, path]) => (
            <InputFormField
              key={axis}
              as="number"
              step="any"
              name={path}
              label={axis}
              typedUnit={unitOfAxis(path, units)}
            />
          ))}
        </div>
      </ModalForm>
      {question}
    </>
  );
}
