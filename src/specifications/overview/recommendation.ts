/*
 * Recommends a kind of release by comparing the lists of ids in two versions, first those of the
 * chassis, then those of the powertrain.
 */
import { isEqual } from 'es-toolkit';
import type { ChassisSpec } from '../version/chassis-spec.ts';

const chassisLists = [
  ...([
    'aeroPackageSpecIDs',
    'springSpecIDs',
    'bumpRubberSpecIDs',
    'torsionBarSpecIDs',
    'reboundSpringSpecIDs',
  ] as const),
  ...(['helperSpringSpecIDs', 'damperSpecIDs', 'antiRollBarSpecIDs'] as const),
  ...(['kinematicsExternalSpecIDs', 'kinematicsInternalSpecIDs'] as const),
];
const powertrainLists = ['dropGearSpecIDs', 'bevelSetSpecIDs', 'gearSpecIDs', 'differentialSpecIDs'] as const;

/**
 * Just the compared lists are required, so a caller can pass less than a full spec.
 */
type Compared = Pick<ChassisSpec, (typeof chassisLists)[number]> & {
  powertrain: Pick<NonNullable<ChassisSpec['powertrain']>, (typeof powertrainLists)[number]> | null;
};

/** How much a version differs from the one before, as its number may tell. */
export function recommendedRelease(next: Compared | null | undefined, previous: Compared | null | undefined) {
  if (!next || !previous) return 'Initial Release';
  // Null and undefined count as the same, but null and an empty list don't. The order of the ids
  // matters, too.
  const isSame = (one: unknown, other: unknown) => isEqual(one ?? null, other ?? null);
  // This has to come before the powertrain: a version that differs in both is 'Minor', and 'Major'
  // is left for a difference in the powertrain alone.
  if (!chassisLists.every((name) => isSame(next[name], previous[name]))) return 'Minor';
  return powertrainLists.every((name) => isSame(next.powertrain?.[name], previous.powertrain?.[name]))
    ? 'Patch'
    : 'Major';
}
