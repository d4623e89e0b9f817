/*
 * Describes gearboxes to the generic element screens and provides the form that assembles one from
 * other elements of the same chassis. A box refers to its parts by id, and the form offers the
 * candidates that it finds in the chassis context. The order of the assigned gears has a meaning,
 * as a row's place gives the number shown beside it.
 */
import type { GearBoxSpecVars } from '../../../api/generated/types.ts';
import { RowsField } from '../../fields/RowsField.tsx';
import { boxColumn } from '../../fields/row-columns.tsx';
import { SpecField } from '../../fields/SpecField.tsx';
import { useChassisSpecContext } from '../../version/ChassisSpecContext.ts';
import { decommissionedColumn, nameColumn, updatedColumn } from '../columns.ts';
import type { ElementKind } from '../element-kind.ts';
import { ElementSelect } from './ElementSelect.tsx';

/**
 * Indexed by the number itself, so 1 finds "st", 2 "nd" and 3 "rd"; the first entry is there for
 * 0.
 */
const endings = ['th', 'st', 'nd', 'rd'];
/**
 * Counts from one, so a row passes its index plus one. The first row gives "1st"; the fourth finds
 * no ending in the table and falls back to "4th".
 */
export const ordinal = (place: number) => `${place}${endings[place] ?? 'th'}`;

function GearBoxSpecForm({ isCreation }: { isCreation: boolean }) {
  // Without a loaded specification or a powertrain, the empty object leaves all four lists
  // undefined. The selects then show just their first entry instead of failing.
  const { bevelSetSpecs, dropGearSpecs, differentialSpecs, gearSpecs } = useChassisSpecContext().data?.powertrain ?? {};
  // The list may hold null entries, which fail this comparison and drop out. The result serves
  // both the head gear select and the select in each gear row.
  const gears = gearSpecs?.filter((gear) => gear?.gearType === 'STANDARD');
  return (
    <div className="flex w-160 max-w-full flex-col gap-1">
      <SpecField name="name" label="Name" isAlwaysOpen />
      {!isCreation && <SpecField name="decommissioned" label="Decommissioned" as="checkbox" />}
      <div className="grid grid-cols-2 gap-x-4 gap-y-2">
        <ElementSelect
          name="bevelSetSpecID"
          label="Bevel Set"
          none="Please select a bevel set spec"
          required
          elements={bevelSetSpecs}
        />
        <ElementSelect
          name="dropGearSpecID"
          label="Drop Gear"
          none="Please select a drop gear spec"
          required
          elements={dropGearSpecs}
        />
        <ElementSelect
          name="differentialSpecID"
          label="Differential"
          none="Please select a differential spec"
          required
          elements={differentialSpecs}
        />
        <ElementSelect name="headGearSpecID" label="Head Gear" none="No Head Gear" elements={gears} />
      </div>
      <RowsField
        name="assignedGears"
        title="Gears"
        newRow={{ gearID: null, useHeadGear: false }}
        addText="Add Gear"
        removeText="Delete Gear"
        columns={[
          { label: 'No.', className: 'w-12', cell: (_, place) => ordinal(place + 1) },
          {
            label: 'Gear Spec',
            required: true,
            className: 'w-64',
            // The field is named below the row's own path, so each select changes the gearID of
            // its row alone. As a cell it has no visible label, and the same text goes into its
            // aria-label.
            cell: (path) => (
              <ElementSelect
                name={`${path}.gearID`}
                label="Gear Spec"
                none="Please select a gear spec"
                required
                isCell
                elements={gears}
              />
            ),
          },
          { ...boxColumn('useHeadGear', 'Head Gear', { isAlwaysOpen: true }), className: 'w-24' },
        ]}
      />
    </div>
  );
}

/**
 * Names the generated type of the list, which toValues needs for its cast: its rows carry just the
 * two fields that the form edits.
 */
type Assigned = NonNullable<GearBoxSpecVars['assignedGears']>;

/**
 * When a box is opened, toValues cuts each assigned gear down to its id and its head gear flag. A
 * null entry isn't dropped but becomes a row without a gear, so the gears after it keep their
 * numbers. A missing list becomes an empty one.
 */
export const gearBoxKind: ElementKind<GearBoxSpecVars> = {
  type: 'GEAR_BOX',
  // Undefined without a powertrain, as for the other powertrain kinds.
  listOf: ({ powertrain }) => powertrain?.gearBoxSpecs,
  // The selects of a setup read all of the specification for them.
  shownBy: ['GetChassisSpecById'],
  title: 'Gearboxes',
  columns: [nameColumn, updatedColumn, decommissionedColumn],
  emptyText: 'No gearbox specs created yet!',
  addText: 'Add Gearbox',
  presets: [{ values: {} }],
  createTitle: () => 'Create Gearbox Spec',
  editTitle: 'Edit Gearbox Spec',
  Fields: GearBoxSpecForm,
  isWide: true,
  isAlwaysOpen: true,
  // The gears themselves are looked up.
  toValues: (element) => ({
    ...element,
    assignedGears: (element.assignedGears ?? []).map((one) => ({
      gearID: one?.gearID ?? null,
      useHeadGear: !!one?.useHeadGear,
    })) as unknown as Assigned,
  }),
  created: 'Gearbox specification Created',
  notCreated: 'Unable to create Gearbox specification',
  updated: ({ name }) => `Gear specification '${name ?? ''}' updated`,
  notUpdated: 'Unable to update Gearbox specification',
};
