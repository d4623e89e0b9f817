/*
 * Decides which editor suits the value at a key of a package. valueKindOf goes from the particular
 * to the general: parts, then adjustable properties, then keys with choices, then texts, and at
 * last figures with a unit. The order matters, because a key can meet several of these tests and
 * the first one wins.
 */
import {
  findAdjustableTypeNameForSetupEntry,
  typenameToAdjustableFieldName,
} from '../../domain/adjustable-properties.ts';
import { present } from '../../domain/guards.ts';
import { versionIn } from '../../domain/specification-versions.ts';
import type { TypedUnit } from '../../domain/units.ts';
import { type Choices, choicesAt, choicesOf } from './package-choices.ts';
import type { PackageChassisSpec } from './package-keys.ts';

/** How the value of an item is edited. */
export type ValueKind =
  | { type: 'part' | 'boolean' | 'text' | 'any' }
  | { type: 'number'; typedUnit?: TypedUnit }
  | { type: 'axes'; axes: readonly string[]; typedUnit?: TypedUnit }
  | ({ type: 'select'; typedUnit?: TypedUnit } & Choices);

/** Names and notes, of which none is a figure. */
const TEXTS = /^(info|custom|systemsConfigValues)\.|\.(name|positionNames?|position\d)$/;

/** spec.<specification>.adjustables.<index>.<place>, or specGroup.<group>... for whatever was chosen of a group. */
function adjustableAt(path: string, { customSpecs }: PackageChassisSpec) {
  // A key of another form leaves kind and id undefined; then no specification has a matching
  // property and the result is undefined.
  const [, kind, id, index] = /^(spec|specGroup)\.(\w+)\.adjustables\.(\d+)/.exec(path) ?? [];
  const ofGroup = () => present(customSpecs).filter((spec) => spec.specificationGroupID === id);
  for (const spec of kind === 'spec' ? present([versionIn(customSpecs, id)]) : ofGroup()) {
    // Matched by the index that the property carries, not by its position in the list. In a group,
    // the first specification with that index decides.
    const property = present(spec.adjustableProperties).find((one) => one.index === Number(index));
    // The key is rebuilt around the specification that was found:
    // specGroup.group.adjustables.0.SINGLE becomes spec.pump.adjustables.0, from which the unit
    // can be read.
    if (property) return { property, key: `spec.${spec._id}.adjustables.${index}` };
  }
}

type Named = { valueNames?: readonly (string | null)[] | null; values?: readonly unknown[] | null } | null;

function kindOfAdjustable(
  { property, key }: NonNullable<ReturnType<typeof adjustableAt>>,
  spec: PackageChassisSpec,
): ValueKind {
  const typedUnit = findAdjustableTypeNameForSetupEntry(key, spec);
  const block = typenameToAdjustableFieldName(property.__typename) ?? '';
  // The names and values sit in a block whose field depends on the type of the property; without
  // such a block both are undefined.
  const { valueNames, values } = (property as unknown as Record<string, Named>)[block] ?? {};
  switch (property.__typename) {
    case 'AdjustableBooleanProperty':
      return { type: 'boolean' };
    case 'AdjustableLocationProperty':
      return { type: 'axes', axes: ['x', 'y', 'z'], typedUnit };
    case 'AdjustableOrientationProperty':
      return { type: 'axes', axes: ['I', 'J', 'K'] };
    case 'AdjustableStringProperty':
      return valueNames?.length ? { type: 'select', ...choicesOf(valueNames) } : { type: 'text' };
  }
  if (!valueNames?.length) return { type: 'number', typedUnit };
  // The names stand for figures in the unit of the field.
  const choices = valueNames.map((label, at) => ({ label: label ?? '', value: String(values?.[at] ?? '') }));
  // Names and values are paired by position: thin and thick with 28 and 32 give "28" and "32". A
  // name without a value gets an empty text.
  return { type: 'select', choices, typedUnit };
}

/** The editor for the value that a package sets at a key. */
export function valueKindOf(path: string, chassisSpec: PackageChassisSpec): ValueKind {
  if (path.startsWith('part.')) return { type: 'part' };
  const adjustable = adjustableAt(path, chassisSpec);
  if (adjustable) return kindOfAdjustable(adjustable, chassisSpec);
  const chosen = choicesAt(path, chassisSpec);
  // Without any to choose from, what is there can still be typed.
  if (chosen.choices.length) return { type: 'select', ...chosen };
  // Comes after the choices, so position1 of a bar is a select as long as there are positions, and
  // a text otherwise.
  if (TEXTS.test(path)) return { type: 'text' };
  const typedUnit = findAdjustableTypeNameForSetupEntry(path, chassisSpec);
  // A key without a known unit, or with a bare NUMBER, isn't held to be a figure and may take any
  // value.
  return typedUnit && typedUnit.type !== 'NUMBER' ? { type: 'number', typedUnit } : { type: 'any' };
}
