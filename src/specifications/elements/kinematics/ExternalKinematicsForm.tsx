/*
 * Lays out the fields of external kinematics: model import, name, and the ranges for ride height,
 * camber, toe and caster. The ranges share one component and differ in their quantity and in which
 * extras they show. The form around them supplies the values, with the named casters already
 * turned into pairs by the kind's toValues.
 */
import { NamedValuesField } from '../../fields/NamedValuesField.tsx';
import { SpecField } from '../../fields/SpecField.tsx';
import { ModelImports } from './ModelImports.tsx';
import { RangeFields } from './RangeFields.tsx';

/**
 * The line break inside the template is part of the text: RangeFields shows hints with
 * whitespace-pre-line, so it stays visible.
 */
const camberHint = `Negative camber is considered top leaning inwards.
This range is independent of the Inverse Camber setting in the Chassis Measurements`;

/**
 * The models lie under the first external model here, whereas internal kinematics keep them at the
 * top of the record. Caster is the one range whose figures aren't marked as required.
 */
export const ExternalKinematicsForm = ({ isCreation }: { isCreation: boolean }) => (
  <div className="flex w-176 max-w-full flex-col gap-2">
    <ModelImports
      isCreation={isCreation}
      modelType="EXT_KINEMATICS"
      models="kinematicsExternalModels[0].simulationModels"
    />
    <div className="grid grid-cols-[minmax(0,1fr)_auto] items-center gap-4">
      <SpecField name="name" label="Name" required />
      {!isCreation && <SpecField name="decommissioned" label="Decommissioned" as="checkbox" />}
    </div>
    <RangeFields name="hRide" title="Ride Height" quantity="LENGTH" required hasReadings />
    <RangeFields name="aCamber" title="Camber" hint={camberHint} quantity="ANGLE" required hasReadings />
    <RangeFields
      name="aToe"
      title="Toe"
      hint="This is the valid toe-range as an angle"
      quantity="ANGLE"
      required
      hasSign
      hasReadings
    />
    <RangeFields name="aCaster" title="Caster" quantity="ANGLE" hasSign hasReadings>
      <p className="mt-1 mb-1 text-xs text-muted">Named Key/Value pairs:</p>
      <NamedValuesField
        name="aCaster.namedValues"
        emptyText="No Data to show"
        newName="new"
        addText="Add"
        removeText="Delete"
      />
    </RangeFields>
  </div>
);
