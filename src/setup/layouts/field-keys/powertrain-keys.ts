/*
 * Derives the powertrain branches of the field key tree from the layout code and the gear count.
 * `powertrainKeys` reads the code, asks `locationKeys` for a branch at each place in the order
 * front, central, rear, and adds one gearbox branch from `gearKeys`. The shape of the entries
 * matters, since one with children is a group and one without is a field key.
 */
import type { TreeEntry } from '../../../domain/reading-positions.ts';

type List<T> = readonly (T | null)[] | null;

export interface PowertrainSpec {
  powertrain?: {
    /** "M4": the engine in the middle, four driven wheels. */
    layout?: string | null;
    numGears?: number | null;
    differentialSpecs?: List<{ powertrainLocation?: string | null }>;
    dropGearSpecIDs?: List<string>;
    bevelSetSpecIDs?: List<string>;
  } | null;
}

const leaf = (label: string, value: string): TreeEntry => ({ label, value });

function locationKeys({ powertrain }: PowertrainSpec, location: string): TreeEntry {
  const name = `powertrain${location}`;
  // Locations are compared in capitals: "Front" looks for "FRONT". Drop gears and bevel sets have
  // no such check, so they are offered at every place of the car once their list has an entry.
  const hasDifferential = powertrain?.differentialSpecs?.some(
    (one) => one?.powertrainLocation === location.toUpperCase(),
  );
  const differential = [
    leaf('Diff Spec', `${name}.differentialSpec`),
    leaf('Diff Config', `${name}.differentialConfig`),
    leaf('Diff Preload Cold', `${name}.MDiffPreloadCold`),
    leaf('Diff Preload Hot', `${name}.MDiffPreloadHot`),
  ];
  const children = [
    leaf('Air Restrictor', `${name}.dAirRestrictor`),
    ...(hasDifferential ? differential : []),
    ...(powertrain?.dropGearSpecIDs?.length ? [leaf('Drop Gear Spec', `${name}.dropGear.specification`)] : []),
    ...(powertrain?.bevelSetSpecIDs?.length ? [leaf('Bevel Set Spec', `${name}.bevelSet.specification`)] : []),
  ];
  return { label: name, value: name, children };
}

/** A setup keeps its gears in one place, wherever the gearbox is. */
function gearKeys(count: number): TreeEntry[] {
  // Without a gear count, a single blank entry stands in. Its empty `children` mark it as a group,
  // so it cannot pass for a field key.
  if (!count) return [{ label: '', value: '', children: [] }];
  const gears = ['R', ...Array.from({ length: count }, (_, index) => index + 1)];
  // Sorted by label as text, which puts "Gear 10" before "Gear 2" and "Gear R" after the numbers.
  return gears
    .map((gear) => leaf(`Gear ${gear}`, `powertrainCentral.gears.${gear}`))
    .sort((a, b) => (a.label < b.label ? -1 : 1));
}

/** The entries of every place where this car has a part of its powertrain, and its gearbox. */
export function powertrainKeys(spec: PowertrainSpec): TreeEntry[] {
  // Takes the first two characters: "MR" gives engine "M" and driven "R". A missing layout leaves
  // both undefined.
  const [engine, driven] = spec.powertrain?.layout ?? '';
  const locations = [
    ...(driven === 'F' || driven === '4' ? ['Front'] : []),
    ...(engine === 'M' || driven === '4' ? ['Central'] : []),
    ...(driven === 'R' || driven === '4' ? ['Rear'] : []),
  ].map((location) => locationKeys(spec, location));
  // No place means no gearbox branch either, even if a gear count is known.
  if (!locations.length) return [];
  return [...locations, { label: 'gearbox', value: 'gearbox', children: gearKeys(spec.powertrain?.numGears ?? 0) }];
}
