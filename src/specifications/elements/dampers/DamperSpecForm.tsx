/*
 * Lays out the fields of a damper: its name and general settings on top, its adjusters and configs
 * below. The fields bind by name to the form that the create and edit dialogs put around them, so
 * no values are passed along here.
 */
import { DamperAndElasticReadingsAllowable } from '../../fields/DamperAndElasticReadingsAllowable.tsx';
import { RowsField } from '../../fields/RowsField.tsx';
import { numberColumn, placeColumn, textColumn } from '../../fields/row-columns.tsx';
import { SpecField } from '../../fields/SpecField.tsx';
import { DamperConfigList } from './DamperConfigList.tsx';

/**
 * The figures begin as null, which keeps a setting that nobody has filled in apart from a typed 0.
 */
const newAdjuster = { name: '', minSetting: null, maxSetting: null, step: null };

/** In the order in which a setup counts their clicks. */
const DamperAdjusterList = () => (
  <RowsField
    name="damperAdjusters"
    title="Damper Adjusters"
    newRow={newAdjuster}
    addText="Add Damper Adjuster"
    removeText="Delete Damper Adjuster"
    columns={[
      placeColumn,
      textColumn('name', 'Name', { required: true }),
      numberColumn('minSetting', 'Min setting'),
      numberColumn('maxSetting', 'Max setting'),
      numberColumn('step', 'Step'),
    ]}
  />
);

/**
 * The decommissioned box is left out during creation, where createElement supplies false for it.
 */
export const DamperSpecForm = ({ isCreation }: { isCreation: boolean }) => (
  <>
    <div className="grid grid-cols-[minmax(0,1fr)_minmax(0,2fr)_auto] items-start gap-4 max-sm:grid-cols-1">
      <SpecField name="name" label="Name" required />
      <DamperAndElasticReadingsAllowable />
      {!isCreation && (
        <div className="pt-5">
          <SpecField name="decommissioned" label="Decommissioned" as="checkbox" />
        </div>
      )}
    </div>
    <div className="grid w-288 max-w-full grid-cols-2 items-start gap-6 max-lg:grid-cols-1">
      <DamperAdjusterList />
      <DamperConfigList />
    </div>
  </>
);
