/*
 * Gathers the field keys for one chassis specification into a single tree. The specification is
 * queried once an id is given, and the tracking items once the specification is there, while the
 * calculations depend on neither. The tree therefore grows as answers arrive, starting with a
 * calculations branch that may be empty.
 */
import { useMemo } from 'react';
import { useGetAllCalculationsForTreeViewQuery } from '../../../api/generated/operations/GetAllCalculationsForTreeView.ts';
import { useGetChassisSpecElementsForChassisSpecIdQuery } from '../../../api/generated/operations/GetChassisSpecElementsForChassisSpecId.ts';
import { useGetTrackingItemInfosForChassisSpecIdQuery } from '../../../api/generated/operations/GetTrackingItemInfosForChassisSpecId.ts';
import { notNullish } from '../../../domain/guards.ts';
import { buildAvailableTreeViewKeys, type FieldKeyNode } from '../field-keys/buildAvailableTreeViewKeys.ts';

/** Branches share names, such as "spring" at each wheel, and a list can only fold what it can tell apart. */
const withDistinctBranches = (entries: readonly FieldKeyNode[], above = ''): FieldKeyNode[] =>
  entries.map(({ label, value, children }) => {
    // The path makes the value unique: "spring" becomes "/frontLeft/spring" in one branch and
    // "/frontRight/spring" in another.
    const path = `${above}/${label}`;
    // Only branches get a path as their value; a leaf keeps its field key. An empty list of
    // children is truthy, so an empty branch remains a branch.
    return children ? { label, value: path, children: withDistinctBranches(children, path) } : { label, value };
  });

const active = { filter: { isActive: true } };

/** The keys that an item of a layout for this chassis specification can have. */
export function useFieldKeyTree(chassisSpecID: string): readonly FieldKeyNode[] {
  const calculations = useGetAllCalculationsForTreeViewQuery(active).data?.calculations?.items;
  // With an empty id, as in a new layout, this query does not run.
  const { data } = useGetChassisSpecElementsForChassisSpecIdQuery({ id: chassisSpecID }, { enabled: !!chassisSpecID });
  const found = data?.specification;
  // The check for `customSpecs` narrows the type; a result without that field counts as no
  // specification.
  const spec = found && 'customSpecs' in found ? found : undefined;
  const trackingItemIDs = useMemo(
    () => spec?.customSpecs?.flatMap((one) => one?.trackingItemIDs ?? []).filter(notNullish) ?? [],
    [spec],
  );
  // Waits for the specification but not for any ids: an empty list is queried too, since the
  // tracking branch appears only when `trackingItems` is defined.
  const tracking = useGetTrackingItemInfosForChassisSpecIdQuery({ trackingItemIDs }, { enabled: !!spec });
  const trackingItems = tracking.data?.trackingItems?.items;

  return useMemo(
    () =>
      withDistinctBranches([
        {
          label: 'calculations',
          value: 'calculations',
          children: (calculations ?? [])
            .filter(notNullish)
            .map(({ _id, name }) => ({ label: name || 'calculation name not defined', value: `calculations.${_id}` })),
        },
        ...(spec
          ? [
              { label: 'Custom Simulation Payload', value: 'customSimulationPayload' },
              { label: 'Enable Custom Simulation Payload', value: 'customSimulationPayloadEnabled' },
              ...buildAvailableTreeViewKeys({ spec, trackingItems, options: { showSpecAsPath: true } }),
            ]
          : []),
      ]),
    [calculations, spec, trackingItems],
  );
}
