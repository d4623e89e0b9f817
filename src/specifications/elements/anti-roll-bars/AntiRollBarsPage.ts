/*
 * Describes anti-roll bars to the shared element code and builds their list page from that
 * description. A bar is created from a preset for the front or the rear axle, which fills in its
 * values and decides the dialog's title.
 */
import type { AntiRollBarVars } from '../../../api/generated/types.ts';
import { decommissionedColumn, nameColumn, updatedColumn } from '../columns.ts';
import type { ElementKind } from '../element-kind.ts';
import { elementPage } from '../elementPage.tsx';
import { AntiRollBarSpecForm } from './AntiRollBarSpecForm.tsx';
import { duplicateText } from './duplicateText.ts';
import { hasDuplicatePositionPairs } from './hasDuplicatePositionPairs.ts';

type Bar = AntiRollBarVars & { readingsAllowable?: ('FRONT' | 'REAR')[] };

/**
 * Writes the axle into two fields, once as a single value and once as a list: the rear preset
 * gives 'REAR' and ['REAR'].
 */
const presetOf = (label: string, axle: 'FRONT' | 'REAR') => ({
  label,
  values: { antiRollBarDisplayLocation: axle, readingsAllowable: [axle] },
});

export const antiRollBarKind: ElementKind<Bar> = {
  type: 'ANTI_ROLL_BAR',
  listOf: (chassisSpec) => chassisSpec.antiRollBarSpecs,
  shownBy: ['GetChassisAntiRollBarSpecById'],
  columns: [
    nameColumn,
    { field: 'antiRollBarDisplayLocation', headerName: 'Axle', flex: 1 },
    updatedColumn,
    decommissionedColumn,
  ],
  emptyText: 'No anti-roll bar specs created yet!',
  addText: 'Add Anti Roll bar',
  presets: [presetOf('Front', 'FRONT'), presetOf('Rear', 'REAR')],
  // Whatever is not FRONT is titled as rear, a missing axle included.
  createTitle: ({ antiRollBarDisplayLocation: axle }) =>
    `Create ${axle === 'FRONT' ? 'Front' : 'Rear'} Anti Rollbar spec`,
  editTitle: 'Edit Anti RollBar Spec',
  Fields: AntiRollBarSpecForm,
  isWide: true,
  // Uses the same check as the warning in the form, and returns undefined when the pairs are
  // unique.
  refusal: ({ antiRollBarConfigs }, isCreation) =>
    hasDuplicatePositionPairs(antiRollBarConfigs) ? duplicateText(isCreation ? 'creation' : 'update') : undefined,
  created: 'Anti RollBar specification Created',
  notCreated: 'Unable to create Anti RollBar specification',
  updated: ({ name }) => `Anti RollBar specification '${name ?? ''}' updated`,
  notUpdated: 'Unable to update Anti RollBar specification',
};

export const AntiRollBarsPage = elementPage(antiRollBarKind);
