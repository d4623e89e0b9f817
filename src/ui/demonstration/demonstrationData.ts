/*
 * Supplies the sample data of the demonstration: a repeatable random source with helpers that draw
 * from it, and option lists and trees built once at load. The helpers take the generator as an
 * argument, so each draw advances its state and the order of calls decides the result.
 */
import type { SelectOption } from '../form/selectOptions.ts';
import type { TreeViewItemData } from '../form/treeViewSelection.ts';

/** The same sequence at every visit, so that a change of the page is a change of the controls. */
export function seededRandom(seed: number) {
  let state = seed;
  return () => {
    // Seed 1 gives 48271, then about 0.0000225. A seed of 0 would stay 0 for good.
    state = (state * 48_271) % 2_147_483_647;
    return state / 2_147_483_647;
  };
}

const words = 'apex brake camber damper entry flag grip hairpin kerb lift nose oversteer pit qualify rake sector'.split(
  ' ',
);

export const pickOne = <T>(random: () => number, list: readonly T[]): T => list[Math.floor(random() * list.length)];
export const twoWords = (random: () => number) => `${pickOne(random, words)} ${pickOne(random, words)}`;

export const plainOptions: SelectOption[] = ['test', 'test2', 'test22', 'test3'].map((name) => ({
  label: name,
  value: name,
}));

/**
 * Leaf names recur between branches, so the label goes in front: "Rear Ride height" differs from
 * "Front left Ride height".
 */
const branch = (label: string, leaves: string[]) => ({
  label,
  value: label,
  children: leaves.map((leaf) => ({ label: leaf, value: `${label} ${leaf}` })),
});

export const sensors: SelectOption[] = [
  branch('Front left', ['Ride height', 'Damper travel', 'Brake temperature']),
  branch('Front right', ['Ride height', 'Damper travel', 'Brake temperature']),
  branch('Rear', ['Ride height', 'Wing angle']),
];

/** A season as large as they get: 5,100 items. */
export const season: TreeViewItemData[] = Array.from({ length: 100 }, (_, event) => ({
  label: `Event ${event + 1}`,
  value: `event-${event}`,
  children: Array.from({ length: 50 }, (_, run) => ({ label: `Run ${run + 1}`, value: `event-${event}-run-${run}` })),
}));
