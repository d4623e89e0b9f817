/*
 * Finds the worst limit state for each assembly in the map, from its own parts and from those of
 * the assemblies built into it. The walk goes depth first and remembers its results, so that an
 * assembly used in several places is worked out once.
 */
import type { LimitState } from '../../domain/limits.ts';
import type { PartInstance, SubAssembly } from './assembly.ts';
import type { PartMileage } from './part-mileage.ts';

/**
 * Critical wins on either side, otherwise the first state that is set. It gives undefined only if
 * both are, so undefined can start a reduction.
 */
export const combineHighlights = (a: LimitState, b: LimitState): LimitState =>
  [a, b].find((one) => one === 'critical') ?? a ?? b;

interface RollUp {
  assemblies: ReadonlyMap<string, unknown>;
  mileages: ReadonlyMap<string, PartMileage>;
  instancesOf: (assemblyID: string) => readonly PartInstance[];
  subAssembliesOf: (assemblyID: string) => readonly SubAssembly[];
}

/** The worst state of all parts in each assembly, however deep they sit. */
export function rollUpAssemblyHighlights({ assemblies, mileages, instancesOf, subAssembliesOf }: RollUp) {
  const known = new Map<string, LimitState>();
  const onTheWay = new Set<string>();

  function worstIn(id: string): LimitState {
    // Asks with `has`, as undefined is a valid result: that of an assembly without any state.
    if (known.has(id)) return known.get(id);
    // An assembly that contains itself says nothing new.
    if (onTheWay.has(id)) return undefined;
    onTheWay.add(id);
    let worst: LimitState;
    for (const { partID } of instancesOf(id)) {
      const mileage = mileages.get(partID ?? '');
      worst = combineHighlights(worst, combineHighlights(mileage?.currentHighlight, mileage?.referenceHighlight));
    }
    for (const sub of subAssembliesOf(id)) worst = combineHighlights(worst, worstIn(sub._id));
    onTheWay.delete(id);
    known.set(id, worst);
    return worst;
  }
  return new Map([...assemblies.keys()].map((id) => [id, worstIn(id)]));
}
