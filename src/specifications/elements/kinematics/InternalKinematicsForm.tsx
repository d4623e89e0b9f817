/*
 * Lays out the fields of internal kinematics: model import, name, the references for spring and
 * bump rubber, and three measurement ranges. The references watch the form, so a field for a
 * figure of their own appears as soon as it is called for. The ranges are drawn without the choice
 * of readings, in keeping with the starting values of this kind, which don't set one.
 */
import { useWatch } from 'react-hook-form';
import { EnumField } from '../../fields/EnumField.tsx';
import { SpecField } from '../../fields/SpecField.tsx';
import { ModelImports } from './ModelImports.tsx';
import { RangeFields } from './RangeFields.tsx';

/**
 * These strings are stored as they stand. Reference compares with 'REF', so a change there has to
 * be made in both places.
 */
const references = ['DROOP', 'STATIC', 'REF', 'FORCE'];

/** What a length is measured from, and the figure where that is one of its own. */
function Reference({ name, label, value }: { name: string; label: string; value: string }) {
  // Follows the form's present value, so the second field comes and goes as the choice changes.
  // DROOP, STATIC and FORCE need no figure. The prop called value is the name of the figure's
  // field, such as xSpringRef, and not the figure itself.
  const isFigure = useWatch({ name }) === 'REF';
  return (
    <div className="grid grid-cols-2 gap-x-3">
      <EnumField name={name} label={label} required values={references} />
      {isFigure && <SpecField name={value} label="Ref value" placeholder="ref value" as="number" />}
    </div>
  );
}

export const InternalKinematicsForm = ({ isCreation }: { isCreation: boolean }) => (
  <div className="flex w-176 max-w-full flex-col gap-2">
    <ModelImports isCreation={isCreation} modelType="INT_KINEMATICS" models="simulationModels" />
    <div className="grid grid-cols-[minmax(0,1fr)_auto] items-center gap-4">
      <SpecField name="name" label="Name" required />
      {!isCreation && <SpecField name="decommissioned" label="Decommissioned" as="checkbox" />}
    </div>
    <div className="grid grid-cols-2 gap-x-4 max-sm:grid-cols-1">
      <Reference name="springReference" label="Spring reference" value="xSpringRef" />
      <Reference name="bumpRubberReference" label="Bump Rubber Reference" value="xBumpRubberRef" />
    </div>
    <RangeFields name="xSpringSetup" title="Spring Length Measurement Range" quantity="LENGTH" hasSign />
    <SpecField
      name="xSpringPlatformOffset"
      label="Spring Platform Offset"
      toolTip="Allow a standard offset for measuring spring length"
      as="number"
    />
    <RangeFields name="FSpringSetup" title="Spring Force Measurement Range" quantity="FORCE" hasSign />
    <RangeFields name="xBumpRubberSetup" title="Bump Rubber Measurement Range" quantity="LENGTH" hasSign />
  </div>
);
