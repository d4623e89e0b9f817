import { isEqual, sortBy } from 'es-toolkit';
import { z } from 'zod';
import { findAdjustableTypeNameForSetupEntry } from '../../domain/adjustable-properties.ts';
import { notNullish } from '../../domain/guards.ts';
import type { TypedUnit } from '../../domain/units.ts';
import { convertServerValueToDisplayString, type ServerValue } from '../../domain/values.ts';
import { isRunSheetEditableByPermission } from '../../runs/data/run-sheet-rights.ts';
import { formatSelectionDeltaDisplay } from '../../setup/blocks/delta-display.ts';
import type { LoadedRunSheet, OverviewRunSheet, OverviewSetup } from '../data/overview-data.ts';
import { copiedPath, isSetupPath, readSetupValueForCopy } from './readCompareTreeValue.ts';

export type CompareTreeNode = {
  label: string;
  /** Of a value in a loaded run, such as "runSheet.setup.front.hRide"; also tells the node from others */
  path: string;
  decimals?: number | null;
  isOpen?: boolean | null;
  children?: CompareTreeNode[] | null;
};

const nodeSchema: z.ZodType<CompareTreeNode> = z.lazy(() =>
  z.object({
    label: z.string().catch(''),
    path: z.string().catch(''),
    decimals: z.number().nullish().catch(undefined),
    isOpen: z.boolean().nullish().catch(undefined),
    children: z.array(nodeSchema).nullish(),
  }),
);
export const compareTreeSchema = z.array(nodeSchema).catch([]);

/** The run to which the others are compared comes first, then the second selection, then the cars in their order. */
export function orderCompareRuns(
  loaded: Readonly<Record<string, LoadedRunSheet>>,
  primaryID: string | null,
  secondaryID: string | null | undefined,
  selected: readonly string[],
): LoadedRunSheet[] {
  const first = [...new Set([primaryID, secondaryID])].map((id) => loaded[id ?? '']).filter(notNullish);
  const isSelected = new Set(selected);
  const others = Object.values(loaded).filter((run) => isSelected.has(run.runSheet._id) && !first.includes(run));
  const inOrder = sortBy(others, [
    ({ runSheet }) => Number(runSheet.contestant?.startNumber) || 0,
    ({ runSheet }) => runSheet.contestant?.startNumber ?? '',
    ({ runSheet }) => runSheet.NRunTiming ?? 0,
  ]);
  return [...first, ...inOrder];
}

export type CompareTreeRow = Pick<CompareTreeNode, 'label' | 'path'> & {
  depth: number;
  /** Only of a group */
  isOpen?: boolean;
  /** One for each run */
  cells: { text: string; isDifferent: boolean }[];
};

type View = {
  runs: readonly LoadedRunSheet[];
  read: (run: LoadedRunSheet, path: string) => unknown;
  changesOnly: boolean;
  delta: boolean;
  isOpen: (node: CompareTreeNode) => boolean;
};

const WITHOUT_UNIT: TypedUnit = { type: 'NUMBER', unit: null };

const isGroup = ({ children }: CompareTreeNode) => !!children?.length;

/** How much more a value is than that of the first run; nothing where one of them is no number, or the first is 0. */
function differenceTo(reference: unknown, value: unknown): number | undefined {
  if (!reference || !notNullish(value) || value === '') return undefined;
  const difference = Number(value) - Number.parseFloat(String(reference));
  return Number.isNaN(difference) ? undefined : difference;
}

function textOf(value: unknown, difference: number | undefined, node: CompareTreeNode, run: LoadedRunSheet): string {
  const { path, decimals } = node;
  const typedUnit = findAdjustableTypeNameForSetupEntry(
    path.replace('runSheet.setup.', ''),
    run.runSheet.setup?.chassisSpec,
  );
  if (difference !== undefined)
    return formatSelectionDeltaDisplay(difference, typedUnit ?? WITHOUT_UNIT, { limitDecimals: decimals })
      .formattedDisplayValue;
  if (typeof value === 'string' || !notNullish(value)) return value ?? '';
  if (typeof value === 'object') return JSON.stringify(value);
  return convertServerValueToDisplayString({ value: value as ServerValue, typedUnit, limitDecimals: decimals });
}

/**
 * What is in sight of the tree. With `changesOnly` a value is only there if it isn't the same in all runs, and a group if
 * it holds such a value.
 */
export function compareTreeRows(nodes: readonly CompareTreeNode[], view: View, depth = 0): CompareTreeRow[] {
  const { runs, read, changesOnly, delta, isOpen } = view;
  return nodes.flatMap((node): CompareTreeRow[] => {
    const { label, path } = node;
    if (isGroup(node)) {
      const below = compareTreeRows(node.children ?? [], view, depth + 1);
      if (changesOnly && below.length === 0) return [];
      const isNodeOpen = isOpen(node);
      return [{ label, path, depth, isOpen: isNodeOpen, cells: [] }, ...(isNodeOpen ? below : [])];
    }
    const values = runs.map((run) => read(run, path));
    const differs = values.map((value) => !isEqual(value, values[0]));
    if (changesOnly && !differs.includes(true)) return [];
    const cells = runs.map((run, index) => ({
      text: textOf(values[index], delta ? differenceTo(values[0], values[index]) : undefined, node, run),
      isDifferent: differs[index],
    }));
    return [{ label, path, depth, cells }];
  });
}

/** Every node, each after those below it */
export const allNodes = (nodes: readonly CompareTreeNode[]): CompareTreeNode[] =>
  nodes.flatMap((node) => [...allNodes(node.children ?? []), node]);

/** Parts and what they weigh stay on their car. */
const ofCar =
  /^(part\.|chassisID$|info\.(battery|driveshaft|engine|gearbox|inverter)ID$|info\.customIDs|mass\w+\.(mCar\w+|rCarCross|rWeightF)$)/;

/** A wing stands at a place with a number and a name, of which each screen reads one. */
function copiedWith(path: string): string[] {
  const element = /^(.*\.aeroElements\W.*)\.position(Name)?$/.exec(path)?.[1];
  return element ? [`${element}.position`, `${element}.positionName`] : [path];
}

/**
 * The values of the tree that a run's setup has, each once, as another setup of the car takes them over, or one of another
 * car.
 */
export function packageItemsOf(nodes: readonly CompareTreeNode[], source: LoadedRunSheet, isSameCar = true) {
  const items = new Map<string, unknown>();
  for (const node of allNodes(nodes)) {
    if (isGroup(node) || !isSetupPath(node.path)) continue;
    const together = copiedWith(node.path).map((path) => [path, readSetupValueForCopy(source, path)] as const);
    if (together.every(([, value]) => value === undefined)) continue;
    for (const [path, value] of together) items.set(copiedPath(path), value ?? null);
  }
  return [...items].flatMap(([path, value]) => (isSameCar || !ofCar.test(path) ? { path, value } : []));
}

type Chassis = Partial<Pick<OverviewSetup, 'chassisSpecID' | 'chassisSpecRootID'>> | null;
type CopiedTo = Pick<OverviewRunSheet, 'contestantID' | 'setupID' | 'teamID'> & {
  setup: (Chassis & Pick<OverviewSetup, 'chassisAssemblyID' | 'isLocked'>) | null;
};

/** What one chassis specification has, another one lacks. */
const foreignChassis = (setup: Chassis, source: Chassis) =>
  setup?.chassisSpecID !== source?.chassisSpecID &&
  (setup?.chassisSpecRootID && setup.chassisSpecRootID === source?.chassisSpecRootID
    ? '(other version of the chassis specification)'
    : '(other chassis specification)');

/** Whether values of a setup may be copied into that of a run, and if not, why. */
export function setupCopyEligibility(runSheet: CopiedTo, source: Chassis) {
  const { setup, setupID } = runSheet;
  const reason =
    (!isRunSheetEditableByPermission(runSheet) && '(not allowed)') ||
    (!setupID && '(no setup)') ||
    (!setup?.chassisAssemblyID && '(no chassis assembly)') ||
    (setup?.isLocked && '(setup locked)') ||
    foreignChassis(setup, source) ||
    '';
  return { disabled: !!reason, reason };
}
