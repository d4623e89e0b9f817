import { useMemo } from 'react';
import { useGetSpecificationGroupsAndCustomSpecificationsByChassisSpecIdQuery } from '../../api/generated/operations/GetSpecificationGroupsAndCustomSpecificationsByChassisSpecId.ts';
import type { SpecificationForSpecGroups } from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';
import { specGroupsIn } from './custom-spec-rows.ts';

type ChassisSpec = SpecificationForSpecGroups | null | undefined;

/** By their ids, what all versions of a specification have in common. */
const rootsOf = (chassisSpec: ChassisSpec) =>
  new Map(present(chassisSpec?.customSpecs).map(({ _id, rootSpecificationID }) => [_id, rootSpecificationID ?? _id]));

/** Tells whether a specification came with this draft. Parts are made to those that the version before has, too. */
export function useOwnSpecs(chassisSpec: ChassisSpec) {
  const { prevIterationID, released } = chassisSpec ?? {};
  const { data: previous } = useGetSpecificationGroupsAndCustomSpecificationsByChassisSpecIdQuery(
    { id: prevIterationID ?? '' },
    { select: specGroupsIn, enabled: !!prevIterationID },
  );
  return useMemo(() => {
    const isKnown = !prevIterationID || !!previous;
    const inherited = new Set(rootsOf(previous).values());
    const roots = rootsOf(chassisSpec);
    return (id: string) => isKnown && !released && !inherited.has(roots.get(id) ?? id);
  }, [chassisSpec, previous, prevIterationID, released]);
}
