/*
 * Describes differentials to the generic element screens: where a chassis specification holds
 * them, which columns and texts they have, and which form edits them. The form puts the
 * differential's own fields above a table of its configurations. Rows added to that table start
 * from one blank configuration.
 */
import type { DifferentialSpecVars } from '../../../api/generated/types.ts';
import { EnumField } from '../../fields/EnumField.tsx';
import { RowsField } from '../../fields/RowsField.tsx';
import { boxColumn, numberColumn, textColumn } from '../../fields/row-columns.tsx';
import { SpecField } from '../../fields/SpecField.tsx';
import { decommissionedColumn, nameColumn, updatedColumn } from '../columns.ts';
import type { ElementKind } from '../element-kind.ts';
import { deleteQuestion } from './deleteQuestion.ts';

/**
 * Has a key for each column of the table below. The figures start as null and not as 0, so a ramp
 * that nobody has entered can be told from one of zero.
 */
const newConfig = {
  name: '',
  decommissioned: false,
  rampAccel: null,
  rampDecel: null,
  frictionFaces: null,
  maxPreloadForce: null,
};

/**
 * A new differential has no Decommissioned box; it appears once there is something to edit. The
 * configurations have a box of their own in each row, so a single one can be retired while the
 * differential stays in use.
 */
const DifferentialSpecForm = ({ isCreation }: { isCreation: boolean }) => (
  <>
    <div className="grid grid-cols-[minmax(0,2fr)_minmax(0,1fr)_auto] items-center gap-4">
      <SpecField name="name" label="Differential Spec Name" required />
      <EnumField
        name="powertrainLocation"
        label="Powertrain Location"
        required
        isAlwaysSet
        values={['CENTRAL', 'FRONT', 'REAR']}
      />
      {!isCreation && <SpecField name="decommissioned" label="Decommissioned" as="checkbox" />}
    </div>
    <RowsField
      name="differentialConfigs"
      title="Differential Configs"
      newRow={newConfig}
      addText="Add Differential config."
      removeText="Delete Differential Config"
      columns={[
        textColumn('name', 'Name', { required: true }),
        boxColumn('decommissioned', 'Decommissioned'),
        numberColumn('rampAccel', 'Accel. ramp'),
        numberColumn('rampDecel', 'Decel. ramp'),
        textColumn('frictionFaces', 'Friction Faces', { required: true }),
        numberColumn('maxPreloadForce', 'Max. preload force'),
      ]}
    />
  </>
);

export const differentialKind: ElementKind<DifferentialSpecVars> = {
  type: 'DIFFERENTIAL',
  // Gives undefined when the chassis has no powertrain, so whoever calls it must cope with a
  // missing list as well as an empty one.
  listOf: ({ powertrain }) => powertrain?.differentialSpecs,
  shownBy: ['GetChassisDifferentialSpecById'],
  title: 'Differentials',
  columns: [nameColumn, updatedColumn, decommissionedColumn],
  emptyText: 'No Differentials created yet!',
  addText: 'Add Differential',
  presets: [{ values: {} }],
  createTitle: () => 'Create Differential Element Spec',
  editTitle: 'Edit Differential Spec',
  Fields: DifferentialSpecForm,
  isWide: true,
  // A setup names a configuration by its name.
  mergeRules: { idFields: ['name'] },
  created: 'Differential Element specification Created',
  notCreated: 'Unable to create Differential Element specification',
  // The name may be null; the fallback then leaves empty quotes in the message instead of the word
  // null.
  updated: ({ name }) => `Differential specification '${name ?? ''}' updated`,
  notUpdated: 'Unable to update Differential specification',
  question: deleteQuestion,
};
