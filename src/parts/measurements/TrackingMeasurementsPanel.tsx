/*
 * Shows the measured points of a part in a panel that can be opened. The panel finds the points on
 * the part's specification and the unit of length in the settings of its chassis specification.
 * `MeasurementList` then loads the records and gives each `TrackingMeasurementRow` those of its
 * point. It also opens the dialog for new measurements, with the same part, points and units.
 */
import { useMemo, useState } from 'react';
import { useGetUnitsForPartTrackingMeasurementRecordQuery } from '../../api/generated/operations/GetUnitsForPartTrackingMeasurementRecord.ts';
import type { PartForPartEditPageVars } from '../../api/generated/types.ts';
import { findUnitByAdjustableTypeName } from '../../domain/display-units.ts';
import { present } from '../../domain/guards.ts';
import { useRowDialog } from '../../records/useRowDialogs.tsx';
import { Button } from '../../ui/Button.tsx';
import { Plus } from '../../ui/icons.ts';
import { ButtonDisclose } from '../frame/ButtonDisclose.tsx';
import { Panel } from '../frame/Panel.tsx';
import { AddTrackingMeasurementsDialog, type MeasuredPart } from './AddTrackingMeasurementsDialog.tsx';
import { MEASUREMENT_AXES } from './measurement-axes.ts';
import { TrackingMeasurementRow } from './TrackingMeasurementRow.tsx';
import { useMeasurementRecords } from './useMeasurementRecords.ts';

const noMeasurements = 'No Measurements defined for this part. Please define measurements on the specification';

/**
 * Eight columns: the name, three coordinates, three rotations and the button. The string is also
 * passed to each row, so that the values stand under their headings.
 */
const columns =
  'grid grid-cols-[minmax(5.75rem,2fr)_repeat(3,minmax(4.5rem,1fr))_repeat(3,minmax(3rem,1fr))_auto] items-center gap-1';

/** The points of a part that are measured now and then. */
export function TrackingMeasurementsPanel({ part }: { part: PartForPartEditPageVars }) {
  const [open, setOpen] = useState(false);
  // Undefined without a specification, and then opening the panel shows no list. An empty array
  // does show one, with `noMeasurements` in place of the rows.
  const measurements = part.specification?.trackingMeasurements;
  // Stays disabled until the specification names a chassis specification, so the fallback for the
  // id is there for the type and is not queried by itself.
  const { data } = useGetUnitsForPartTrackingMeasurementRecordQuery(
    { id: part.specification?.chassisSpecID ?? '' },
    { enabled: !!part.specification?.chassisSpecID },
  );
  // The `in` check narrows the type to a specification that has measurement settings. Until the
  // data is there, `settings` is null.
  const settings = data?.specification && 'measurements' in data.specification ? data.specification.measurements : null;
  // Memoized so that `units` stays the same object as long as the settings do.
  const units = useMemo(() => ({ length: findUnitByAdjustableTypeName('adjustableLength', settings) }), [settings]);
  return (
    <Panel
      title="Tracking Measurements"
      header={
        <ButtonDisclose
          open={open}
          setOpen={setOpen}
          sectionTitle="Measurement History"
          toolTip={measurements?.length ? undefined : noMeasurements}
        />
      }
    >
      {open && measurements && (
        <div className="max-h-[calc(100vh-400px)] min-h-20 overflow-auto">
          <MeasurementList partID={part._id} measurements={present(measurements)} units={units} />
        </div>
      )}
    </Panel>
  );
}

/**
 * Mounted only while the panel is open, so the hook for the records does not run before that. Its
 * props are already a `MeasuredPart` and go to the add dialog as they are.
 */
function MeasurementList(part: MeasuredPart) {
  const { partID, measurements, units } = part;
  const { data, recordsOf } = useMeasurementRecords(partID);
  const [onAdd, dialog] = useRowDialog<MeasuredPart>(AddTrackingMeasurementsDialog);
  return (
    <>
      <Button
        condensed
        icon={Plus}
        toolTip="Click here to create a new record for each measurement"
        onClick={() => onAdd(part)}
      >
        Add new measurements
      </Button>
      <div className={columns}>
        <span />
        {MEASUREMENT_AXES.map(([axis]) => (
          <span key={axis} className="text-right text-xs font-medium text-muted">
            {axis}
          </span>
        ))}
        {/* As wide as the button below it */}
        <span className="w-25" />
      </div>
      {!measurements.length && <p className="py-1 text-muted">{noMeasurements}</p>}
      {measurements.map((measurement) => (
        <TrackingMeasurementRow
          key={measurement._id}
          measurement={measurement}
          records={data && recordsOf(measurement._id)}
          partID={partID}
          units={units}
          columns={columns}
        />
      ))}
      {dialog}
    </>
  );
}
