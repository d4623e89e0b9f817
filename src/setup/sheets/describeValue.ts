import type { FieldKind } from '../../domain/field-text.ts';
import { onceFor } from '../../domain/onceFor.ts';
import type { Car, CarValue } from './car.ts';
import { unitOf, units } from './units.ts';

/** The names under which a place may be described together with others. */
const shared: Record<string, readonly string[]> = {
  front: ['axle'],
  rear: ['axle'],
  frontLeft: ['frontCorner', 'corner'],
  frontRight: ['frontCorner', 'corner'],
  rearLeft: ['rearCorner', 'corner'],
  rearRight: ['rearCorner', 'corner'],
};

/** The paths for which a description stands: four for "corner.hRide". */
export function pathsOf(described: string): readonly string[] {
  const [first, ...rest] = described.split('.');
  const places = Object.keys(shared).filter((place) => shared[place].includes(first));
  return places.length ? places.map((place) => [place, ...rest].join('.')) : [described];
}

function descriptionOf({ values }: Car, path: string): CarValue {
  const [place, ...rest] = path.split('.');
  const names = [place, ...(shared[place] ?? [])].map((name) => [name, ...rest].join('.'));
  return values[names.find((name) => name in values) ?? ''] ?? {};
}

export type DescribedValue = FieldKind & Pick<CarValue, 'options' | 'partOf' | 'roles'>;

const known = onceFor((_: Car) => new Map<string, DescribedValue>());

/** How a car shows the value at this path. The same object each time, so that fields stay as they are. */
export function describeValue(car: Car, path: string): DescribedValue {
  const made = known(car);
  const before = made.get(path);
  if (before) return before;
  const { unit = unitOf(path), decimals, options, partOf, roles } = descriptionOf(car, path);
  const kind: FieldKind = units[unit];
  const described = {
    ...kind,
    type: options ? ('select' as const) : (kind.type ?? ('number' as const)),
    ...(decimals !== undefined && { leastDecimals: decimals }),
    options,
    partOf,
    roles,
  };
  made.set(path, described);
  return described;
}
