import { memoize } from 'es-toolkit';
import { returnUnitForAdjustableProperty, unitOfSetupValue } from '../../domain/adjustable-properties.ts';
import { getSpecFromChassisSpec, type SearchedChassisSpec } from '../../domain/chassis-spec-search.ts';
import { returnReadableUnitString } from '../../domain/display-units.ts';
import { notNullish } from '../../domain/guards.ts';
import { onceFor } from '../../domain/onceFor.ts';
import { typedPattern } from '../../domain/typedPattern.ts';
import type { TypedUnit } from '../../domain/units.ts';
import { convertServerValueToDisplayString, type ServerValue } from '../../domain/values.ts';
import type { SetupChange } from '../runtime/compareSetups.ts';

type Patterns = readonly (string | null)[] | null;

interface ChangesFilter {
  blackListFilter?: Patterns;
  whiteListFilter?: Patterns;
}

type FilteringChassisSpec = SearchedChassisSpec & {
  measurements?: object | null;
  setupChangesFilter?: ChangesFilter | null;
};

export interface ListedChange {
  /** What has changed, within its group. */
  name: string;
  prev: string;
  /** Empty where the value was deleted. */
  current: string;
  /** Under which a field of the sheet edits it. */
  fieldKey: string;
}

export interface ChangeGroup {
  /** Corner, axle, mass block and so on. */
  name: string;
  changes: ListedChange[];
}

type Test = (text: string) => boolean;

/** Keeps a change unless the black list names a part of its key, or there is a white list that names none. */
export const setupChangeFilter =
  (blackList: readonly Test[], whiteList: readonly Test[]) =>
  ({ key }: Pick<SetupChange, 'key'>): boolean => {
    const segments = key.trim().split('.');
    const isListed = (list: readonly Test[]) => list.some((matches) => segments.some(matches));
    return !isListed(blackList) && (!whiteList.length || isListed(whiteList));
  };

/** Each value that somebody saves asks them about the same few steps of keys again. */
const patternsOf = (entries: Patterns | undefined) =>
  (entries ?? [])
    .filter(notNullish)
    .filter(Boolean)
    .map((entry) => memoize(typedPattern(entry)));

const filterOf = onceFor(({ blackListFilter, whiteListFilter }: ChangesFilter) =>
  setupChangeFilter(patternsOf(blackListFilter), patternsOf(whiteListFilter?.map((entry) => entry?.trim() ?? ''))),
);

/** Ids and names of specifications say the same as their values, which follow them. */
export const isHidden = ({ key }: SetupChange) => /flattened|specificationID|specification\.name/.test(key);

export function textOf(value: unknown, typedUnit?: TypedUnit): string {
  // The place or direction of a part, or a part with all that belongs to it.
  if (typeof value === 'object' && value !== null)
    return Object.entries(value)
      .filter(([name, one]) => !/^(__typename|_id)$|IDs?$/.test(name) && one !== null)
      .map(([, one]) => textOf(one, typedUnit))
      .join(', ');
  return convertServerValueToDisplayString({
    value: value as ServerValue,
    typedUnit,
    tyrePressureShorthand: true,
    limitDecimals: 3,
  });
}

/** Without the changes that the chassis specification leaves out. */
export function wantedChanges(
  changes: readonly SetupChange[],
  chassisSpec: FilteringChassisSpec | null | undefined,
): SetupChange[] {
  const filter = chassisSpec?.setupChangesFilter;
  return filter ? changes.filter(filterOf(filter)) : [...changes];
}

/** Specifications stand in a key by their id, and are read by their name. */
export const readableKey = (key: string, chassisSpec: FilteringChassisSpec | null | undefined) =>
  key.replaceAll(/[\da-f]{24}/g, (id) => getSpecFromChassisSpec(id, chassisSpec)?.name ?? id);

/** What is different on the car, as a person reads it, without what its chassis specification leaves out. */
export function listSetupChanges(
  changes: readonly SetupChange[],
  chassisSpec: FilteringChassisSpec | null | undefined,
): ChangeGroup[] {
  const measurements = chassisSpec?.measurements;
  const unitOf = ({ unit }: SetupChange, rest: string) =>
    unit ? returnUnitForAdjustableProperty(unit, measurements) : unitOfSetupValue(`.${rest}`, measurements);

  const groups = new Map<string, ListedChange[]>();
  for (const change of wantedChanges(changes, chassisSpec)) {
    if (isHidden(change)) continue;
    const [group, ...segments] = change.key.split('.');
    const rest = segments.join('.');
    const typedUnit = unitOf(change, rest);
    const label = returnReadableUnitString(typedUnit?.unit) ?? '';
    const prev = textOf(change.prev, typedUnit);
    const current = textOf(change.current, typedUnit);
    const listed = groups.get(group);
    if ((!prev && !current) || (listed && !rest)) continue;
    const withUnit = (text: string) => `${text} ${label}`.trim();
    const shown = current ? { prev, current: withUnit(current) } : { prev: withUnit(prev), current };
    const entry = { name: readableKey(rest, chassisSpec), fieldKey: change.fieldKey ?? change.key, ...shown };
    if (listed) listed.push(entry);
    else groups.set(group, [entry]);
  }
  return [...groups].map(([name, changes]) => ({ name, changes }));
}
