/*
 * Turns the assemblies loaded so far into the flat list of lines that the grid draws as a tree.
 * The walk starts at the root, puts the parts of an assembly before its sub-assemblies, and goes
 * down only into those that are expanded. A search drops what doesn't match and opens what is
 * left. In flat mode the tree is skipped, and the parts of all assemblies that can be reached are
 * sorted as one list.
 */
import type { EnumReadingLocation } from '../../api/generated/enumerations/EnumReadingLocation.ts';
import type { LimitState } from '../../domain/limits.ts';
import {
  type Assembly,
  hasContent,
  instancesOf,
  isChassis,
  type PartInstance,
  type SubAssembly,
  subAssembliesOf,
} from './assembly.ts';
import { combineHighlights } from './highlights.ts';
import { emptyMileage, type PartMileage } from './part-mileage.ts';
import { type CompositionSort, sortCompositionRows } from './sortCompositionRows.ts';

/** A line of the tree. Texts of mileages are ready to be shown, numbers are in SI units, to sort by. */
export interface CompositionRow {
  id: string;
  kind: 'part' | 'partsGroup' | 'subAssembly';
  depth: number;
  /** The assembly whose list it comes from. */
  parentAssemblyID: string;
  name: string;
  nameHighlight?: LimitState;
  specName: string;
  readingLocation?: EnumReadingLocation;
  partID?: string;
  partInstanceID?: string;
  subAssemblyID?: string;
  currentMileage: string;
  referenceMileage: string;
  mileageToWarning: string;
  mileageToCritical: string;
  currentMileageHighlight?: LimitState;
  referenceMileageHighlight?: LimitState;
  currentMileageValue?: number;
  referenceMileageValue?: number;
  mileageToWarningValue?: number;
  mileageToCriticalValue?: number;
  hasChildren: boolean;
  isExpanded: boolean;
  /** Its content is still on its way. */
  isLoading: boolean;
}

export interface Composition {
  root: Assembly;
  /** All assemblies that are here, the root among them, by id. */
  assemblies: ReadonlyMap<string, Assembly>;
  /**
   * By part id, not by the id of the instance.
   */
  mileages: ReadonlyMap<string, PartMileage>;
  /**
   * By the id of the sub-assembly whose line they colour.
   */
  highlights: ReadonlyMap<string, LimitState>;
  /** Ids of sub-assemblies, and `groupKey`s. */
  expanded: ReadonlySet<string>;
  sort?: CompositionSort;
  /** Every part by itself, without the assemblies around it. */
  flat?: boolean;
  search?: string;
}

/**
 * The prefix keeps the parts group of an assembly apart from the assembly's own id, as both kinds
 * of key share the `expanded` set.
 */
export const groupKey = (assemblyID: string) => `parts-group:${assemblyID}`;

const noMileage = { currentMileage: '', referenceMileage: '', mileageToWarning: '', mileageToCritical: '' };

/**
 * The default steps in where the map of mileages has nothing for the part, so its texts are empty
 * instead of undefined.
 */
function partRow(instance: PartInstance, parentAssemblyID: string, depth: number, mileage = emptyMileage) {
  const { _id, part, partID, readingLocation, specification } = instance;
  return {
    id: `part:${_id}`,
    kind: 'part',
    depth,
    parentAssemblyID,
    name: part?.reference ?? '',
    specName: specification?.name ?? part?.specification?.name ?? '',
    readingLocation: readingLocation ?? undefined,
    partID: partID ?? undefined,
    partInstanceID: _id,
    currentMileage: mileage.current,
    referenceMileage: mileage.reference,
    mileageToWarning: mileage.toWarning,
    mileageToCritical: mileage.toCritical,
    currentMileageHighlight: mileage.currentHighlight,
    referenceMileageHighlight: mileage.referenceHighlight,
    currentMileageValue: mileage.currentValue,
    referenceMileageValue: mileage.referenceValue,
    mileageToWarningValue: mileage.toWarningValue,
    mileageToCriticalValue: mileage.toCriticalValue,
    hasChildren: false,
    isExpanded: false,
    isLoading: false,
  } satisfies CompositionRow;
}

const byName: CompositionSort = { colId: 'name', dir: 'asc' };

/** The lines of an assembly, in their order. Each assembly is opened once, even where it is listed twice or in itself. */
export function compositionRows(composition: Composition): CompositionRow[] {
  const { root, assemblies, mileages, highlights, expanded, sort = byName, flat, search = '' } = composition;
  const wanted = search.trim().toLowerCase();
  const isFound = ({ part }: PartInstance) => !wanted || !!part?.reference?.toLowerCase().includes(wanted);
  // Built once per call, so that its results are shared by all lines of this search.
  const holdsFound = subtreesWith(assemblies, isFound);
  const isShown = ({ _id }: SubAssembly) => !wanted || holdsFound(_id);
  // Shared by the whole walk: a sub-assembly that is listed a second time still gets its line, but
  // no content below it. This also ends the walk where an assembly contains itself.
  const visited = new Set<string>();

  const partRows = (assembly: Assembly, depth: number) =>
    instancesOf(assembly)
      .filter(isFound)
      .map((instance) => partRow(instance, assembly._id, depth, mileages.get(instance.partID ?? '')));

  // An assembly that isn't loaded yet gives no lines, so an expanded one shows just its own line,
  // marked as loading, until its content is in the map.
  function rowsOf(id: string, depth: number): CompositionRow[] {
    const assembly = assemblies.get(id);
    if (!assembly || visited.has(id)) return [];
    visited.add(id);
    // Only a car at the root gets a "Parts" group. The group sits at depth 0, so its parts move to
    // depth 1, while the car's sub-assemblies stay at depth 0.
    const isCar = depth === 0 && isChassis(assembly);
    const parts = sortCompositionRows(partRows(assembly, isCar ? 1 : depth), sort);
    const subs = subAssembliesOf(assembly)
      .filter(isShown)
      .map((sub) => subAssemblyRow(sub, id, depth));
    // Sub-assemblies have no mileage, specification or location, so for any other column than the
    // name they stay in order of their names.
    const inOrder = sortCompositionRows(subs, sort.colId === 'name' ? sort : byName);
    // Each line is followed at once by its own content, so sorting must be done before this step.
    // Sorting the finished list would tear children from their parents.
    return [
      ...(isCar && parts.length ? group(assembly, parts) : parts),
      ...inOrder.flatMap((row) => [row, ...(row.isExpanded ? rowsOf(row.subAssemblyID ?? '', depth + 1) : [])]),
    ];
  }

  function group({ _id }: Assembly, parts: CompositionRow[]): CompositionRow[] {
    const isExpanded = !!wanted || expanded.has(groupKey(_id));
    // Taken from the parts that are left after the search, so the group shows the worst state
    // among the lines it holds, from both of their mileages.
    const states = parts.flatMap((row) => [row.currentMileageHighlight, row.referenceMileageHighlight]);
    const row: CompositionRow = {
      ...noMileage,
      id: groupKey(_id),
      kind: 'partsGroup',
      depth: 0,
      parentAssemblyID: _id,
      name: 'Parts',
      specName: '',
      nameHighlight: states.reduce(combineHighlights, undefined),
      hasChildren: true,
      isExpanded,
      isLoading: false,
    };
    return [row, ...(isExpanded ? parts : [])];
  }

  // Without content a sub-assembly can be neither expanded nor loading, even if its id is still in
  // `expanded`.
  function subAssemblyRow(sub: SubAssembly, parentAssemblyID: string, depth: number): CompositionRow {
    const hasChildren = hasContent(sub);
    return {
      ...noMileage,
      id: `sub:${sub._id}`,
      kind: 'subAssembly',
      depth,
      parentAssemblyID,
      specName: '',
      name: sub.name ?? '',
      nameHighlight: highlights.get(sub._id),
      subAssemblyID: sub._id,
      hasChildren,
      isExpanded: hasChildren && (!!wanted || expanded.has(sub._id)),
      isLoading: hasChildren && !assemblies.has(sub._id),
    };
  }

  if (!flat) return withOwnIDs(rowsOf(root._id, 0));
  // Depth 0 for each part, and no lines for groups or sub-assemblies; `expanded` plays no role
  // here, but the search still does.
  const all = [...reachable(root._id, assemblies)].flatMap((assembly) => partRows(assembly, 0));
  return sortCompositionRows(all, sort);
}

/** A sub-assembly may be listed twice, and the grid keeps its rows by their ids. */
function withOwnIDs(rows: CompositionRow[]): CompositionRow[] {
  // Counts how often an id has come so far: three lines with `sub:7` become `sub:7`, `sub:7 1` and
  // `sub:7 2`. The first keeps its id, so lines that aren't repeated are left as they are.
  const counts = new Map<string, number>();
  return rows.map((row) => {
    const count = counts.get(row.id) ?? 0;
    counts.set(row.id, count + 1);
    return count ? { ...row, id: `${row.id} ${count}` } : row;
  });
}

/**
 * All calls of the recursion fill the same `found` set, which ends loops and keeps each assembly
 * once, a parent before what is built into it. Those that aren't loaded are passed over.
 */
function reachable(id: string, assemblies: ReadonlyMap<string, Assembly>, found = new Set<Assembly>()) {
  const assembly = assemblies.get(id);
  if (!assembly || found.has(assembly)) return found;
  found.add(assembly);
  for (const { _id } of subAssembliesOf(assembly)) reachable(_id, assemblies, found);
  return found;
}

/** Tells whether an assembly, or anything built into it, holds such a part. */
function subtreesWith(assemblies: ReadonlyMap<string, Assembly>, isFound: (instance: PartInstance) => boolean) {
  const known = new Map<string, boolean>();
  const holds = (id: string): boolean => {
    const before = known.get(id);
    if (before !== undefined) return before;
    // Until it is known, for an assembly that contains itself.
    known.set(id, false);
    // One that isn't loaded has no parts to look at and gives false, so a search hides its line
    // until its content has come.
    const assembly = assemblies.get(id);
    const found = instancesOf(assembly).some(isFound) || subAssembliesOf(assembly).some(({ _id }) => holds(_id));
    known.set(id, found);
    return found;
  };
  return holds;
}
