/*
 * Turns an assembly and the tree below it into grid rows and keeps track of which rows are open.
 * The tree gives the part ids, these give the mileages, and tree and mileages together give the
 * highlights; `compositionRows` then joins all of them with the open keys and the view settings.
 * Each step is memoized on the results of those before it, so opening a row builds the rows again
 * but not the highlights.
 */
import { useMemo, useState } from 'react';
import { present } from '../../domain/guards.ts';
import { type Assembly, hasContent, instancesOf, isChassis, subAssembliesOf } from './assembly.ts';
import { type Composition, compositionRows, groupKey } from './composition-rows.ts';
import { rollUpAssemblyHighlights } from './highlights.ts';
import type { MileageBasis } from './part-mileage.ts';
import { useAssemblyTree } from './useAssemblyTree.ts';
import { usePartMileages } from './usePartMileages.ts';

type View = Pick<Composition, 'sort' | 'flat' | 'search'> & { basis: MileageBasis };

/** What an assembly is built of, as the lines of a grid, and which of them are open. */
export function useAssemblyCompositionRows(root: Assembly, { sort, flat, search, basis }: View) {
  const assemblies = useAssemblyTree(root);
  const partIDs = useMemo(() => {
    // A car knows all its parts before its assemblies are here.
    const all = [root.nestedPartInstances, ...Array.from(assemblies.values(), instancesOf)].flatMap(present);
    // Instances without a part id fall out here, and a part that occurs twice is asked for once.
    // Sorting makes the list the same for the same parts, in whatever order the tree holds them.
    return [...new Set(all.flatMap(({ partID }) => partID ?? []))].sort();
  }, [root, assemblies]);
  const mileages = usePartMileages(partIDs, root.carSetup?.runSheet?.endTime, basis);
  const highlights = useMemo(
    () =>
      rollUpAssemblyHighlights({
        assemblies,
        mileages,
        instancesOf: (id) => instancesOf(assemblies.get(id)),
        subAssembliesOf: (id) => subAssembliesOf(assemblies.get(id)),
      }),
    [assemblies, mileages],
  );

  // The keys opened by hand. They count only while `isAllExpanded` is false.
  const [toggled, setToggled] = useState<readonly string[]>([]);
  const [isAllExpanded, setAllExpanded] = useState(false);
  // With all expanded, the keys come from the tree as it is now, so sub-assemblies that arrive
  // later are open as well.
  const expanded = useMemo(
    () => new Set(isAllExpanded ? keysOf(root, assemblies) : toggled),
    [isAllExpanded, root, assemblies, toggled],
  );
  const rows = useMemo(
    () => compositionRows({ root, assemblies, mileages, highlights, expanded, sort, flat, search }),
    [root, assemblies, mileages, highlights, expanded, sort, flat, search],
  );

  return {
    rows,
    toggleExpanded(key: string) {
      // It starts from `expanded`, not from `toggled`, because after "expand all" the open keys
      // are only there. With a, b and c open that way, toggling b stores a and c, and the flag can
      // then be cleared without closing them.
      setToggled(expanded.has(key) ? [...expanded].filter((other) => other !== key) : [...expanded, key]);
      setAllExpanded(false);
    },
    expandAllNodes: () => setAllExpanded(true),
    collapseAll() {
      setToggled([]);
      setAllExpanded(false);
    },
    anyExpanded: expanded.size > 0,
  };
}

/** All that can be opened, as far as it is here. */
const keysOf = (root: Assembly, assemblies: ReadonlyMap<string, Assembly>) => [
  ...(isChassis(root) && instancesOf(root).length ? [groupKey(root._id)] : []),
  ...Array.from(assemblies.values(), (assembly) => subAssembliesOf(assembly).filter(hasContent))
    .flat()
    .map(({ _id }) => _id),
];
