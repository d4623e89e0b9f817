/*
 * Shows a chassis specification's measurement points by group, as tabs with a table on screen and
 * as plain lists on paper. The setup context supplies the specification's id and length unit, and
 * a query by that id fetches the points. The checks before the drawing run from failure over
 * missing data to an undefined unit and an empty list.
 */
import type { EnumLengthUnit } from '../../api/generated/enumerations/EnumLengthUnit.ts';
import { useGetChassisMeasurementPointsByIdQuery } from '../../api/generated/operations/GetChassisMeasurementPointsById.ts';
import { notNullish } from '../../domain/guards.ts';
import type { TypedUnit } from '../../domain/units.ts';
import { DataState } from '../../ui/DataState.tsx';
import { useIsForPaper } from '../../ui/drawEverything.ts';
import { lazily } from '../../ui/lazily.tsx';
import { Tabs } from '../../ui/Tabs.tsx';
import { FieldNote } from '../flex/FieldHint.tsx';
import { useSetupFlexContext } from '../runtime/SetupContext.tsx';
import { groupsOfPoints } from './measurement-groups.ts';
import { PointsOnPaper } from './PointsOnPaper.tsx';

/**
 * Loaded when first drawn; the empty block holds some height meanwhile.
 */
const ChassisMeasurementPointsTable = lazily(
  () => import('./ChassisMeasurementPointsTable.tsx'),
  'ChassisMeasurementPointsTable',
  <div className="min-h-24" />,
);

/** Where the points of the chassis were measured that its specification names. */
export function ChassisMeasurementPointsTab() {
  // Without a specification the id is empty, which keeps the query from running.
  const id = useSetupFlexContext(({ carSetup }) => carSetup?.chassisSpecID) ?? '';
  const lengthUnit = useSetupFlexContext(({ carSetup }) => carSetup?.chassisSpec?.measurements?.lengths);
  const isSpecHere = useSetupFlexContext(({ carSetup }) => !!carSetup?.chassisSpec);
  const isForPaper = useIsForPaper();
  const { data, isError } = useGetChassisMeasurementPointsByIdQuery({ id }, { enabled: !!id });
  const specification = data?.specification;
  if (isError) return <DataState data={undefined} isError />;
  // Also covers the time of loading, so the notes below appear only once the specification has
  // arrived. The "in" check narrows the type to a specification that has measurements.
  if (!isSpecHere || !specification || !('chassisMeasurements' in specification)) return null;
  // Lengths mean nothing without their unit, so no points are drawn until the specification
  // defines one.
  if (!lengthUnit) return <FieldNote>Length unit not defined on chassis spec.</FieldNote>;
  // Each entry pairs a group's name with its points; the name serves as key on paper and as the
  // tab's value on screen.
  const groups = groupsOfPoints(specification.chassisMeasurements?.filter(notNullish) ?? []);
  if (!groups.length) return <FieldNote>No Measurements defined</FieldNote>;
  const typedUnit: TypedUnit = { type: 'LENGTH', unit: lengthUnit as EnumLengthUnit };
  // A grid would turn the sheet into a list, and has only one of the tabs.
  if (isForPaper)
    return groups.map(([group, points]) => (
      <PointsOnPaper key={group} group={group} points={points} typedUnit={typedUnit} />
    ));
  return (
    <Tabs
      size="condensed"
      label="Measurements"
      tabs={groups.map(([group, points]) => ({
        value: group,
        content: <ChassisMeasurementPointsTable measurementSpecs={points} lengthUnit={lengthUnit as EnumLengthUnit} />,
      }))}
    />
  );
}
