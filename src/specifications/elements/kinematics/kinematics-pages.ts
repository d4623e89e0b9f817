/*
 * Describes external and internal kinematics as two kinds of element and builds a page for each.
 * They share the presets for the axles, the columns and the empty figures, while each has its own
 * form and starting ranges. Starting values take their units from the measurements of the version.
 * External kinematics also convert their named casters on the way into the form and back out of
 * it.
 */
import type { ExternalKinematicSpecVars, InternalKinematicSpecVars } from '../../../api/generated/types.ts';
import { type NamedValue, withoutPairs, withPairs } from '../../fields/named-values.ts';
import { unitIn } from '../../version/units.ts';
import { decommissionedColumn, nameColumn, updatedColumn } from '../columns.ts';
import type { ElementKind } from '../element-kind.ts';
import { elementPage } from '../elementPage.tsx';
import { ExternalKinematicsForm } from './ExternalKinematicsForm.tsx';
import { InternalKinematicsForm } from './InternalKinematicsForm.tsx';

type External = ExternalKinematicSpecVars;
type Internal = InternalKinematicSpecVars;
type Caster = NonNullable<External['aCaster']>;

/**
 * Two entries make the list show a menu. The chosen axle is spread over the starting values and
 * also ends up in the title of the dialog.
 */
const presets = [
  { label: 'Front', values: { axle: 'FRONT' } },
  { label: 'Rear', values: { axle: 'REAR' } },
] as const;

const columns = [
  nameColumn,
  { field: 'axle', headerName: 'Axle', flex: 1 } as const,
  updatedColumn,
  decommissionedColumn,
];

/** The form holds the named casters as pairs. */
const withCaster = (values: External, change: (caster: Caster) => unknown): External => ({
  ...values,
  aCaster: change(values.aCaster ?? ({} as Caster)) as Caster,
});

/**
 * Nobody has given a figure yet, so these are null and not 0, which would be a real setting.
 */
const none = { minValue: null, maxValue: null, step: null };

export const externalKinematicsKind: ElementKind<External> = {
  type: 'KINEMATICS_EXTERNAL',
  listOf: (chassisSpec) => chassisSpec.kinematicsExternalSpecs,
  shownBy: ['GetChassisKinematicExtSpecById'],
  columns,
  emptyText: 'No external kinematics created yet!',
  addText: 'Add External Kinematics',
  presets,
  startIn(measurements) {
    // As long as nobody asks for both wheels; a setup has no field for what says neither.
    const range = { ...none, readingsRequired: 'SINGLE' };
    // Camber, toe and caster all start from this, so they begin in the same unit. Toe adds a sign
    // that is switched on, and caster an empty list of names.
    const angle = { ...range, unit: unitIn(measurements, 'angles').unit };
    const ranges = {
      hRide: { ...range, unit: unitIn(measurements, 'lengths').unit },
      aCamber: angle,
      aToe: { ...angle, sign: true },
      aCaster: { ...angle, namedValues: [] },
    };
    // The cast by way of unknown turns off the check against the generated type, so a misspelt
    // field name in the ranges wouldn't be reported.
    return ranges as unknown as Partial<External>;
  },
  createTitle: ({ axle }) => `Create External Kinematics spec ${axle}`,
  editTitle: 'Update External Kinematics Specification',
  Fields: ExternalKinematicsForm,
  isWide: true,
  // Has to mirror toRecord below: the form edits pairs, and the stored shape must come back on
  // saving. An element without aCaster is given an empty object first, so withPairs isn't handed
  // null.
  toValues: (element) => withCaster(element, withPairs),
  toRecord: (values) =>
    withCaster(values, (caster) => withoutPairs(caster as unknown as { namedValues?: NamedValue[] })),
  created: 'External Kinematics specification Created',
  notCreated: 'Unable to create External Kinematics specification',
  updated: ({ name }) => `External Kinematics specification '${name ?? ''}' updated`,
  notUpdated: 'Unable to update External Kinematics specification',
};

/**
 * There is no toValues or toRecord, so the form works on these elements in their stored shape.
 */
export const internalKinematicsKind: ElementKind<Internal> = {
  type: 'KINEMATICS_INTERNAL',
  listOf: (chassisSpec) => chassisSpec.kinematicsInternalSpecs,
  shownBy: ['GetChassisKinematicIntSpecById'],
  columns,
  emptyText: 'No internal kinematics created yet!',
  addText: 'Add Internal Kinematics',
  presets,
  startIn(measurements) {
    // With 'lengths' this gives { minValue: null, maxValue: null, step: null, sign: false } plus
    // the length unit of the version. Unlike the external ranges, it sets the sign outright, to
    // match the sign box that the form shows for all three.
    const range = (choice: 'forces' | 'lengths') => ({ ...none, sign: false, unit: unitIn(measurements, choice).unit });
    const ranges = {
      xSpringSetup: range('lengths'),
      FSpringSetup: range('forces'),
      xBumpRubberSetup: range('lengths'),
    };
    return ranges as unknown as Partial<Internal>;
  },
  createTitle: ({ axle }) => `Create Internal Kinematics spec ${axle}`,
  editTitle: 'Edit Internal Kinematics Spec',
  Fields: InternalKinematicsForm,
  isWide: true,
  created: 'Internal Kinematics specification Created',
  notCreated: 'Unable to create Internal Kinematics specification',
  updated: ({ name }) => `Internal Kinematics specification '${name ?? ''}' updated`,
  notUpdated: 'Unable to update Internal Kinematics specification',
};

/**
 * Each call makes its own list and dialogs, and it is made once as the module loads. Calling
 * elementPage during a render would create new component types and drop open dialogs.
 */
export const ExternalKinematicsPage = elementPage(externalKinematicsKind);
export const InternalKinematicsPage = elementPage(internalKinematicsKind);
