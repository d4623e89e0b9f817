/*
 * Supplies the style editor with blocks: templates for new ones, the step that adds one to a list,
 * IDs for lists from elsewhere, and the names shown for blocks. A template carries neither an ID
 * nor a position; withNewBlock clones it, gives it an ID and leaves the placing to withBlock.
 */
import { withBlock } from '../../ui/block-grid/arrange-blocks.ts';
import { distinctIDs, newID } from '../../ui/block-grid/part-ids.ts';
import type { BlockKind, BlockOf, RunSheetStyleBlock } from '../blocks/run-sheet-style.ts';
import { commentBlockFields } from './comment-fields.ts';

/**
 * Indexing the mapped type by all kinds gives a union with one member per kind, so a template can
 * hold only fields of the kind its __typename names.
 */
type Template = { [Kind in BlockKind]: Partial<BlockOf<Kind>> & { __typename: Kind } }[BlockKind];

/**
 * This object and the two boxes below are shared by the templates. The deep clone in withNewBlock
 * gives each added block its own copy, so editing one cannot change the next.
 */
const lapFlags = {
  ATTACK: 'Attack',
  COOL: 'Cool',
  IN: 'In',
  OUT: 'Out',
  OUTIN: 'Out/In',
  PREP: 'Prep',
  PUSH: 'Push',
  QUALI: 'Quali',
  SLOW: 'Slow',
  TARGET: 'Target',
  TOGRID: 'ToGrid',
  TOPITS: 'ToPits',
  UNFINISHED: 'Unfinished',
} as BlockOf<'LapTableBlock'>['lapFlags'];

const standardTyrePressureBox = {
  unit: 'BAR',
  options: [],
} as unknown as BlockOf<'TyreTableBlock'>['standardTyrePressureBox'];
const standardTyreTempBox = {
  unit: 'CELSIUS',
  options: [],
} as unknown as BlockOf<'TyreTableBlock'>['standardTyreTempBox'];

/** What a new block can be, in the order in which the editor offers it. */
export const runSheetStyleBlockTemplates: readonly { label: string; block: Template }[] = [
  { label: 'Blanking', block: { __typename: 'BlankingBlock' } },
  {
    label: 'Comment',
    block: { __typename: 'CommentBlock', field: 'runDescription', title: commentBlockFields.runDescription, rows: 3 },
  },
  { label: 'Fuel/Energy Block', block: { __typename: 'FuelBlock', energyType: 'COMBUSTION' } },
  { label: 'Issue Block', block: { __typename: 'IssueBlock' } },
  { label: 'Job List', block: { __typename: 'JobListBlock' } },
  { label: 'Mini Job List', block: { __typename: 'MiniJobListBlock' } },
  { label: 'Lap Table', block: { __typename: 'LapTableBlock', energyType: 'COMBUSTION', lapFlags } },
  { label: 'Lap Time Thresholds', block: { __typename: 'LapTimeThresholdsBlock' } },
  { label: 'Lap Type Count', block: { __typename: 'LapTypeCountBlock' } },
  { label: 'Run KPI Table', block: { __typename: 'RunKPITableBlock' } },
  { label: 'Setup Changes', block: { __typename: 'SetupChangesBlock' } },
  { label: 'Setup Sheet', block: { __typename: 'SetupSheetBlock' } },
  {
    label: 'Tyres',
    block: { __typename: 'TyreTableBlock', standardTyreTempBox, standardTyrePressureBox, colorMap: {} },
  },
  { label: 'Brakes', block: { __typename: 'BrakesBlock', temperatureUnit: 'CELSIUS' } },
  { label: 'Weather', block: { __typename: 'WeatherBoxBlock', showOfficial: false, unitSystem: 'METRIC' } },
];

/** The same with a new block below all others. */
export const withNewBlock = (blocks: readonly RunSheetStyleBlock[], template: Template) =>
  withBlock(blocks, { ...structuredClone(template), _id: newID() } as RunSheetStyleBlock);

/** Every block can be told from the others, wherever the list comes from. */
export function withIDs(blocks: readonly (RunSheetStyleBlock | null)[] | null | undefined): RunSheetStyleBlock[] {
  // Made once per call and used for the whole list, so that IDs are told apart within it. Null
  // blocks are dropped, a missing list becomes an empty one, and the blocks passed in are copied,
  // not changed.
  const idOf = distinctIDs();
  return (blocks ?? []).filter((block) => block !== null).map((block) => ({ ...block, _id: idOf(block) }));
}

/** What a block is called in the editor. */
export function labelOfBlock(block: RunSheetStyleBlock): string {
  // A comment block without a field falls through to the plain 'Comment' below.
  if (block.__typename === 'CommentBlock' && block.field) return `Comment (${commentBlockFields[block.field]})`;
  // LapTimeThresholdsBlock loses 'Block' and is split at its capitals into 'Lap Time Thresholds'.
  return (block.__typename.replace('Block', '').match(/[A-Z][a-z]+/g) ?? []).join(' ');
}
