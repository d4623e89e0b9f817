import { type Path, pathOf } from '../../api/edits/record-path.ts';

/** Where the plan of a tyre set in a session stands in the sheet. */
export const planPath = (sessionID: string, tyreSetID: string): Path => [
  'sessions',
  '$items',
  `sessionID=${sessionID}`,
  'tyreSetupData',
  '$items',
  `tyreSetID=${tyreSetID}`,
];

/** And each of its values. Those of the four corners are stored together. */
export const planValuePath = (plan: Path, name: string): Path => [
  ...plan,
  ...(name.includes('.') ? pathOf(name, name.slice(0, name.indexOf('.'))) : [name]),
];
