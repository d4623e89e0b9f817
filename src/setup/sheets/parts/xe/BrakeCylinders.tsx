/*
 * Shows three brake cylinders as specification fields, each found among the specification groups
 * of the car's chassis. The outer component takes the setup's id and the right to edit from one
 * context and opens a second one with that id, in which the lookups by name then run.
 */
import { CustomSpecField } from '../../../blocks/CustomSpecField.tsx';
import { SetupFlexContextProvider, useSetupFlexContext } from '../../../runtime/SetupContext.tsx';
import { useSetupContext } from '../../../runtime/SetupContextProvider.tsx';
import { SheetGroup, SheetLine } from '../SheetGroup.tsx';

/** The cylinders, which are parts of the car: groups of its specification, by their names. */
export function BrakeCylinders() {
  const id = useSetupContext(({ carSetup }) => carSetup?._id);
  const userCanEdit = useSetupContext((view) => view.userCanEdit);
  return (
    // Parts and groups are known to this form of the setup only.
    <SetupFlexContextProvider setupID={id}>
      <SheetGroup>
        <SheetLine label="Brake Master Cylinders">
          <Cylinder name="Front brake master cylinder" userCanEdit={userCanEdit} />
          <Cylinder name="Rear brake master cylinder" userCanEdit={userCanEdit} />
        </SheetLine>
        <SheetLine label="Handbrake Cylinder">
          <Cylinder name="Handbrake cylinder" userCanEdit={userCanEdit} />
        </SheetLine>
      </SheetGroup>
    </SetupFlexContextProvider>
  );
}

function Cylinder({ name, userCanEdit }: { name: string; userCanEdit: boolean }) {
  // Upper and lower case don't matter, so a group named "Front Brake Master Cylinder" is found
  // too. Of several groups with the same name the first counts.
  const id = useSetupFlexContext(
    ({ carSetup }) =>
      carSetup?.chassisSpec?.specificationGroups?.find((one) => one?.name?.toLowerCase() === name.toLowerCase())?._id,
  );
  return <CustomSpecField fieldKey={`specGroup.${id}.specification`} label={name} userCanEdit={userCanEdit} />;
}
