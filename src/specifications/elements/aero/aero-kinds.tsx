/*
 * Describes aero packages and aero elements to the code that lists, creates and edits
 * specification elements. Each description names where its records lie in a chassis specification,
 * which form edits them and what the messages say. For elements it also converts between the
 * stored lists and the rows of the form.
 */
import type { AeroElementVars, AeroPackageVars } from '../../../api/generated/types.ts';
import { SpecField } from '../../fields/SpecField.tsx';
import type { ElementKind } from '../element-kind.ts';
import { AeroElementForm } from './AeroElementForm.tsx';
import { type AeroValues, fromAeroValues, toAeroValues } from './aero-form.ts';

const shownBy = ['GetChassisAeroSpecById'] as const;

export const AeroPackageForm = ({ isCreation }: { isCreation: boolean }) => (
  <>
    <SpecField name="name" label="Name" required />
    {!isCreation && <SpecField name="decommissioned" label="Decommissioned" as="checkbox" />}
  </>
);

/** Both stand in one list, which has columns and buttons of its own. */
const ofOneList = { columns: [], addText: '', presets: [] };

export const aeroPackageKind: ElementKind<AeroPackageVars> = {
  ...ofOneList,
  type: 'AERO_PACKAGE',
  listOf: (chassisSpec) => chassisSpec.aeroPackageSpecs,
  shownBy,
  createTitle: () => 'Create Aero Package',
  editTitle: 'Update Aero Package',
  Fields: AeroPackageForm,
  created: 'Aero package created',
  notCreated: 'Unable to create aero package',
  updated: ({ _id }) => `Aero package '${_id}' updated`,
  notUpdated: 'Unable to update aero package',
};

export const aeroElementKind: ElementKind<AeroElementVars> = {
  ...ofOneList,
  type: 'AERO_ELEMENT',
  // Gathers the elements of all packages into one list. A null package or one without elements
  // adds nothing, and a missing package list gives undefined.
  listOf: (chassisSpec) => chassisSpec.aeroPackageSpecs?.flatMap((one) => one?.aeroElementSpecs ?? []),
  shownBy,
  createTitle: () => 'Create Aero Element',
  editTitle: 'Edit Aero Element',
  Fields: AeroElementForm,
  isWide: true,
  besides: { readingsAllowable: ['SINGLE'] },
  // The form holds rows where the record holds parallel lists, so the casts here and in toRecord
  // only satisfy the shared type. The two have to stay a matching pair, or figures would be lost
  // on the way back.
  toValues: (element) => toAeroValues(element) as unknown as AeroElementVars,
  toRecord: (values) => fromAeroValues(values as unknown as AeroValues),
  // Takes the values from the form's shape, where a missing type has become INTERPOLATE and a
  // missing method AFLAP. For INTERPOLATE only the type is returned, as spreading false adds
  // nothing.
  shownDefaults: ({ aeroElementType, aeroElementInterpolationMethod }) => ({
    aeroElementType,
    // The other types don't offer the method that the form begins with.
    ...(aeroElementType === 'POLYNOMIAL' && { aeroElementInterpolationMethod }),
  }),
  // Its positions are known by their names.
  mergeRules: { idFields: ['name'] },
  created: 'Aero element created',
  notCreated: 'Unable to create aero element',
  updated: ({ name }) => `Aero element '${name ?? ''}' updated`,
  notUpdated: 'Unable to update aero element',
};
