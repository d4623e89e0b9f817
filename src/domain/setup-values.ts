/*
 * Resolves the dotted key of a table field to a value of one run. The start of the key picks the
 * reader: specifications, parts, part tracking, aero elements, calculations or a plain path.
 * Values come with a highlight, which only part tracking can fill. The exported entry point turns
 * a thrown error into an empty value, so that one unreadable field doesn't stop the rest of the
 * table.
 */
import { getSpecFromChassisSpec } from './chassis-spec-search.ts';
import type { FormulaFunction } from './formula/buildFormulaFunction.ts';
import { present } from './guards.ts';
import { getValueFromPartTracking, type LimitState } from './limits.ts';
import { getAdjustablePropertyValueFromPartInstance } from './measurements.ts';
import { getValueFromPart } from './part-fields.ts';
import { pathReader } from './paths.ts';
import { findPart, specificationOfPart } from './setup-parts.ts';
import { type NamedSpecification, specsNamed } from './specification-versions.ts';

type AeroElement = { specification?: NamedSpecification | null };
export type ComparedSetup = Parameters<typeof getAdjustablePropertyValueFromPartInstance>[1] &
  Parameters<typeof getValueFromPart>[1] &
  Parameters<typeof getValueFromPartTracking>[1] & {
    aeroPackage?: { aeroElements?: readonly (AeroElement | null)[] | null } | null;
  };

export type SetupReaders = {
  calculations: ReadonlyMap<string, FormulaFunction>;
  /** the parts of the runs' assemblies, with their tracking */
  parts: Parameters<typeof getValueFromPartTracking>[2];
};
/** `number` is that of a `value` which is written out, such as "325 km". */
type FieldValue = { value: unknown; highlight: LimitState; number?: number | null };

const calculationPrefix = 'setup.calculations.';

/** The id of the calculation that a key names, if it names one */
export const calculationKey = (key: string) => (key.includes(calculationPrefix) ? key.split('.').at(-1) : undefined);

const plain = (value: unknown): FieldValue => ({ value, highlight: undefined });

function specText(value: unknown): string {
  if (value === null || value === undefined) return '';
  return typeof value === 'object' ? JSON.stringify(value) : String(value);
}

/** `setup.specGroup.<group>.specification` is what was chosen of the group. */
function chosenOfGroup(key: string, { chassisAssembly, chassisSpec }: ComparedSetup) {
  // In 'setup.specGroup.abc.specification' the last segment but one, 'abc', is the id of the
  // group.
  const part = findPart(
    chassisAssembly?.nestedPartInstances,
    { specificationGroupID: key.split('.').at(-2) },
    chassisSpec,
  );
  return part && getSpecFromChassisSpec(specificationOfPart(part, chassisSpec), chassisSpec)?.name;
}

/** `setup.aero.<element>.positions` names a property of an element, and many of them. */
function aeroElement(key: string, setup: ComparedSetup | null | undefined) {
  const [name, property] = key.split('.').slice(-2);
  const elements = present(setup?.aeroPackage?.aeroElements);
  const [specification] = specsNamed(present(elements.map((one) => one.specification)), name);
  // Matched by object identity, so this relies on `specsNamed` handing back the very objects it
  // was given.
  const element = specification && elements.find((one) => one.specification === specification);
  // Cuts the last letter of the plural: 'positions' reads the path 'position'. The wrapping object
  // tells an element with an undefined property from no element at all.
  return element && property ? { value: pathReader(property.slice(0, -1))(element) } : undefined;
}

function read(
  key: string,
  run: { runSheet?: { setup?: ComparedSetup | null } | null },
  { calculations, parts }: SetupReaders,
): FieldValue {
  const setup = run.runSheet?.setup;
  const keyInSetup = key.replace(/^setup\./, '');
  // Has to come before the next check, since 'setup.specGroup' starts with 'setup.spec' too.
  if (/^setup\.specGroup\..*\.specification$/.test(key)) return plain(chosenOfGroup(key, setup ?? {}));
  if (key.startsWith('setup.spec')) {
    return plain(specText(getAdjustablePropertyValueFromPartInstance(keyInSetup, setup ?? {})));
  }
  if (key.startsWith('setup.part')) return plain(getValueFromPart(keyInSetup, setup ?? {}));
  if (key.startsWith('setup.tracking')) return getValueFromPartTracking(keyInSetup, setup ?? {}, parts);
  if (key.startsWith('setup.aero.') && !/package$/i.test(key)) {
    const found = aeroElement(key, setup);
    // With no such element the key goes on to the readers below and may still be read as a plain
    // path.
    if (found) return plain(found.value);
  }
  const calculation = calculationKey(key);
  if (calculation !== undefined) return plain(setup ? calculations.get(calculation)?.(setup) : undefined);
  // These paths start at the run sheet, those in the last line at the run itself.
  if (key.startsWith('setup.') || key.startsWith('runKPI.')) return plain(pathReader(key)(run.runSheet));
  if (key.startsWith('lapKPI.')) return plain('lapKPI are not supported.');
  return plain(pathReader(key)(run));
}

/** The value of a table field for a run; what can't be read is no value. */
export function readFieldValue(...of: Parameters<typeof read>): FieldValue {
  try {
    return read(...of);
  } catch {
    return plain(undefined);
  }
}
