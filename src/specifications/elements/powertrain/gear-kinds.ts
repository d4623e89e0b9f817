/*
 * Builds the kinds for standard gears, drop gears and bevel sets with one factory, so that they
 * share their form, most columns and the way a record is made. They differ in gear type, list,
 * query and wording, and standard gears have one more column. When form values become a record, a
 * name that only tells the ratio is written anew from the two wheels.
 */
import type { GearSpecVars } from '../../../api/generated/types.ts';
import type { CachedName } from '../../../api/query-names.ts';
import { notNullish } from '../../../domain/guards.ts';
import { decommissionedColumn, nameColumn, updatedColumn } from '../columns.ts';
import type { ElementKind } from '../element-kind.ts';
import { deleteQuestion } from './deleteQuestion.ts';
import { GearSpecForm } from './GearSpecForm.tsx';

/**
 * What sets one kind of gear apart. The list is a key of the powertrain and isn't filtered by
 * gearType, so the two must belong together.
 */
interface GearList {
  gearType: NonNullable<GearSpecVars['gearType']>;
  list: 'bevelSetSpecs' | 'dropGearSpecs' | 'gearSpecs';
  shownBy: CachedName;
  title: string;
  /** "Drop Gear" */
  word: string;
}

/**
 * True for a missing or empty name and for two figures around a slash. The pattern is anchored at
 * both ends, so "12/35" matches but "12/35 short" counts as a name of its own.
 */
const isRatio = (name: string | null | undefined) => !name || /^[\d.]+\/[\d.]+$/.test(name);

/** Setups show a gear by its name, so one that tells the ratio follows it. */
export const withRatioAsName = <Gear extends Pick<GearSpecVars, 'name' | 'numerator' | 'denominator'>>(gear: Gear) =>
  isRatio(gear.name) ? { ...gear, name: `${gear.numerator}/${gear.denominator}` } : gear;

/**
 * Makes two columns, 100 and 112 wide. Object.entries types its keys as plain strings, hence the
 * cast back to the field names.
 */
const ratioColumns = Object.entries({ numerator: 100, denominator: 112 }).map(([field, width]) => ({
  field: field as 'numerator' | 'denominator',
  type: 'figures',
  filter: false,
  width,
}));

const allowableColumn = {
  field: 'allowableGearNums',
  headerName: 'Allowable Gears',
  width: 130,
  // Turns [1, 2, 3] into "1, 2, 3". A row without data or without a list gives undefined.
  valueGetter: ({ data }: { data?: GearSpecVars }) => data?.allowableGearNums?.join(', '),
} as const;

function gearKind({ gearType, list, shownBy, title, word }: GearList): ElementKind<GearSpecVars> {
  const isStandard = gearType === 'STANDARD';
  return {
    type: 'GEAR',
    listOf: ({ powertrain }) => powertrain?.[list],
    // Gearboxes are built of them.
    shownBy: [shownBy],
    title,
    columns: [
      { ...nameColumn, minWidth: 80 },
      ...ratioColumns,
      ...(isStandard ? [allowableColumn] : []),
      updatedColumn,
      decommissionedColumn,
    ],
    emptyText: `No ${title} created yet!`,
    addText: `Add ${word}`,
    presets: [{ values: { gearType } }],
    createTitle: () => `Create ${word} Spec`,
    editTitle: 'Edit Gear Spec',
    Fields: GearSpecForm,
    // Changing the numerator of "12/35" to 13 also renames the gear to "13/35". Allowable gears
    // lose their empty entries and then their fractions, so [1, null, 2.7] becomes [1, 2]. Without
    // a list nothing is spread over the values, and the field stays as it was.
    toRecord: (values) => ({
      ...withRatioAsName(values),
      ...(values.allowableGearNums && {
        allowableGearNums: values.allowableGearNums.filter(notNullish).map(Math.trunc),
      }),
    }),
    created: 'Gear specification Created',
    notCreated: 'Unable to create Gear specification',
    updated: ({ name }) => `Gear specification '${name ?? ''}' updated`,
    notUpdated: 'Unable to update Gear specification',
    question: deleteQuestion,
  };
}

export const standardGearKind = gearKind({
  gearType: 'STANDARD',
  list: 'gearSpecs',
  shownBy: 'GetChassisGearSpecsById',
  title: 'Gears',
  word: 'Gear',
});
export const dropGearKind = gearKind({
  gearType: 'DROP_GEAR',
  list: 'dropGearSpecs',
  shownBy: 'GetChassisDropGearSpecsById',
  title: 'Drop Gears',
  word: 'Drop Gear',
});
export const bevelSetKind = gearKind({
  gearType: 'BEVEL_SET',
  list: 'bevelSetSpecs',
  shownBy: 'GetChassisBevelSetSpecsById',
  title: 'Bevel Sets',
  word: 'Bevel Set',
});
