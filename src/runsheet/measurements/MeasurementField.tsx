/*
 * Binds number inputs to single values in a run sheet's measurement maps, with millimetres as
 * their unit. `MeasurementPointField` puts a position label before a `MeasurementField` and builds
 * the member from the number, so point 3 becomes `skidPreRunMeasurements.point3`.
 */
import type { TypedUnit } from '../../domain/units.ts';
import { RunSheetField } from '../../runs/data/RunSheetField.tsx';

const millimetres: TypedUnit = { type: 'LENGTH', unit: 'MILLIMETRES' };

interface MeasurementFieldProps {
  /** The run sheet's map that holds the value. */
  group: string;
  /**
   * Joined to `group` with a dot, so it has to be the bare key, such as `hDisc`.
   */
  member: string;
  label: string;
}

export const MeasurementField = ({ group, member, label }: MeasurementFieldProps) => (
  <RunSheetField
    name={`${group}.${member}`}
    groupPath={group}
    type="number"
    typedUnit={millimetres}
    aria-label={label}
    className="w-20"
  />
);

interface MeasurementPointFieldProps {
  point: number;
  group: 'skidPreRunMeasurements' | 'skidPostRunMeasurements';
}

export const MeasurementPointField = ({ point, group }: MeasurementPointFieldProps) => (
  <div className="flex w-36 items-center justify-between">
    <span className="text-muted">Pos. {point}</span>
    <MeasurementField group={group} member={`point${point}`} label={`Pos. ${point}`} />
  </div>
);
