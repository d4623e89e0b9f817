/*
 * Shows the dialog that creates an aero package, and stores two specifications for it in turn: the
 * package itself, then an element named by AERO_MAP inside it. The second needs the id that the
 * first returns, so the order is fixed. The dialog closes after both are stored.
 */
import { useRef } from 'react';
import { AddSpecificationDocument } from '../../../api/generated/operations/AddSpecification.ts';
import type { CreateOneSpecificationInput } from '../../../api/generated/types.ts';
import { sendChange } from '../../../api/sendChange.ts';
import { inSteps, useWrite } from '../../../api/useWrite.ts';
import type { RowDialogProps } from '../../../records/dialogs.ts';
import { ModalForm } from '../../../ui/stateful-form/ModalForm.tsx';
import { useChassisSpecContext } from '../../version/ChassisSpecContext.ts';
import { queriesOf } from '../useElementWrites.ts';
import { AERO_MAP } from './AeroElementForm.tsx';
import { AeroPackageForm, aeroPackageKind } from './aero-kinds.tsx';

const addSpecification = async (record: CreateOneSpecificationInput) =>
  (await sendChange(AddSpecificationDocument, { record })).addSpecification?.recordId ?? '';

/** Adds a package and its aero map. When the second step fails, the next try goes on with the package that is there. */
export function CreateAeroPackage({ open, setOpen }: RowDialogProps<undefined>) {
  const { id: chassisSpecID } = useChassisSpecContext();
  // A ref outlives renders and failed tries for as long as the dialog stays mounted.
  const packageID = useRef<string>(undefined);
  const add = useWrite({
    useMutation: inSteps(async (name: string) => {
      const common = { chassisSpecID, decommissioned: false };
      // The right side runs only while no id is kept. If this request throws, nothing is assigned,
      // and the next try sends it again.
      packageID.current ??= await addSpecification({
        ...common,
        name,
        type: 'AERO_PACKAGE',
        allowableParentSpecIDs: [chassisSpecID],
      });
      // The map points to its package both as its owner and as its only allowed parent.
      await addSpecification({
        ...common,
        name: AERO_MAP,
        type: 'AERO_ELEMENT',
        readingsAllowable: ['SINGLE'],
        aeroPackageSpecID: packageID.current,
        allowableParentSpecIDs: [packageID.current],
      });
    }),
    done: aeroPackageKind.created,
    failed: aeroPackageKind.notCreated,
    refresh: queriesOf(aeroPackageKind),
  });
  return (
    <ModalForm
      title="Create Aero Package"
      open={open}
      setOpen={setOpen}
      initialValues={{ name: '' }}
      onSubmit={async ({ name }) => {
        // Should this reject, the next line is not reached and the dialog stays open with the name
        // typed in.
        await add(name);
        setOpen(false);
      }}
    >
      <AeroPackageForm isCreation />
    </ModalForm>
  );
}
