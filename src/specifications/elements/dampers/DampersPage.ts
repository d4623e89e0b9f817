/*
 * Describes dampers as a kind of element and builds their page from that description.
 */
import type { DamperSpecVars } from '../../../api/generated/types.ts';
import { decommissionedColumn, locationColumns, nameColumn } from '../columns.ts';
import type { ElementKind } from '../element-kind.ts';
import { elementPage } from '../elementPage.tsx';
import { DamperSpecForm } from './DamperSpecForm.tsx';

/**
 * With a single preset the list shows a plain button instead of a menu. No question is given, so a
 * delete goes ahead without asking first.
 */
export const damperKind: ElementKind<DamperSpecVars> = {
  type: 'DAMPER',
  listOf: (chassisSpec) => chassisSpec.damperSpecs,
  shownBy: ['GetChassisDamperSpecById'],
  columns: [nameColumn, ...locationColumns, decommissionedColumn],
  emptyText: 'No damper specs created yet!',
  addText: 'Add Damper',
  presets: [{ values: {} }],
  createTitle: () => 'Create Damper Spec',
  editTitle: ({ name }) => `Edit ${name ?? ''}`,
  Fields: DamperSpecForm,
  isWide: true,
  besides: { allowableSockets: [] },
  // Adjusters and configurations are known by their names.
  mergeRules: { idFields: ['name'] },
  created: 'Damper specification Created',
  notCreated: 'Unable to create Damper specification',
  updated: ({ name }) => `Damper specification '${name ?? ''}' updated`,
  notUpdated: 'Unable to edit Damper specification',
};

/**
 * Built once as the module loads, so the page and its dialogs keep the same component types
 * between renders.
 */
export const DampersPage = elementPage(damperKind);
