import { type ComparedSetup, compareSetups } from '../../setup/runtime/compareSetups.ts';

type ChassisSpec = Parameters<typeof compareSetups>[2];

interface DiffValue {
  baseline?: unknown;
  candidate?: unknown;
}

/** By the steps of the keys; a value at the end of each way. */
export interface DiffGroup {
  name: string;
  values: { name: string; value: DiffValue }[];
  groups: DiffGroup[];
}

const isNothing = (value: unknown) => value === null || value === undefined;

/** What a setup is called, whose it is and when it was made is nothing that a package could set. */
const NO_CONTENT =
  /^(chassis|contestant|customSimulationPayload|driver|engineer|lastModifiedBy|manual(Start|End)Mileage|setupInfo|team)/;

/** Parts and their weights stay on their car. */
const OF_CAR = /^part\.|\.PartReference$|^mass\w+\.(?!rWeightFTarget)/;

/** Without a contestant nobody knows, and it counts as the same car. */
export const isOtherCar = (one: { contestantID?: string | null }, other: { contestantID?: string | null }) =>
  !!one.contestantID && !!other.contestantID && one.contestantID !== other.contestantID;

type Setup = ComparedSetup & { contestantID?: string | null };

/** What differs between two setups, by its key. Each is walked through, or what only one of them has would be missing. */
export function diffOfSetups(baseline: Setup, candidate: Setup, chassisSpec: ChassisSpec) {
  const values = new Map<string, DiffValue>();
  for (const { key, current, prev } of compareSetups(baseline, candidate, chassisSpec))
    values.set(key, { baseline: current, candidate: prev });
  for (const { key, current, prev } of compareSetups(candidate, baseline, chassisSpec))
    if (!values.has(key)) values.set(key, { baseline: prev, candidate: current });
  const keys = [...values.keys()];
  // A block that only one of them has comes as a whole from one side, and value by value from the other.
  const isWhole = (key: string) => keys.some((other) => other.startsWith(`${key}.`));
  const isLeftOut = (key: string) =>
    key.includes('ID') || NO_CONTENT.test(key) || (isOtherCar(baseline, candidate) && OF_CAR.test(key));
  return [...values].filter(
    ([key, { baseline, candidate }]) =>
      !isLeftOut(key) && !(isNothing(baseline) && isNothing(candidate)) && !isWhole(key),
  );
}

export function nestDiff(values: readonly (readonly [key: string, value: DiffValue])[]): DiffGroup {
  const top: DiffGroup = { name: '', values: [], groups: [] };
  for (const [key, value] of values) {
    const steps = key.split('.');
    let group = top;
    for (const name of steps.slice(0, -1)) {
      const known = group.groups.find((one) => one.name === name);
      const next: DiffGroup = known ?? { name, values: [], groups: [] };
      if (!known) group.groups.push(next);
      group = next;
    }
    group.values.push({ name: steps.at(-1) ?? '', value });
  }
  return top;
}

/** "Mass Team" of massTeam. */
export const keyToTitle = (key: string) =>
  key
    .replaceAll(/[A-Z]/g, ' $&')
    .trim()
    .replaceAll(/(^|\s)\S/g, (letter) => letter.toUpperCase());
