import { getSpecFromChassisSpec, type SearchedChassisSpec } from './chassis-spec-search.ts';
import { plainText } from './numbers.ts';
import { type FittedPart, findPart, specificationOfPart } from './setup-parts.ts';

type List<T> = readonly (T | null)[] | null;

export type Measurement = {
  idx?: number | null;
  value?: number | null;
  booleanValue?: boolean | null;
  stringValue?: string | null;
  coordinates?: object | null;
  rotation?: object | null;
};
type MeasuredInstance = FittedPart & { measurements?: List<Measurement> };
type Spec = SearchedChassisSpec | null | undefined;
const fieldOfKind: Record<string, keyof Measurement> = {
  Boolean: 'booleanValue',
  Location: 'coordinates',
  Orientation: 'rotation',
  String: 'stringValue',
};
for (const kind of [
  ...['Acceleration', 'Angle', 'AngularCompliance', 'AngularTorqueCompliance', 'Compliance', 'Force', 'Inertia'],
  ...['Length', 'Mass', 'Number', 'Power', 'Pressure', 'Ratio', 'SpringRate', 'SteeringRackRatio', 'Temperature'],
  ...['Torque', 'TorsionRate', 'Volume'],
]) {
  fieldOfKind[kind] = 'value';
}

/** What a measurement holds for a kind of adjustable property (AdjustableLengthProperty). */
export function returnValueForProp(typeName: string | null | undefined, measurement: Measurement | null | undefined) {
  const kind = /^Adjustable(\w+)Property$/.exec(typeName ?? '')?.[1];
  return measurement && kind && Object.hasOwn(fieldOfKind, kind) ? measurement[fieldOfKind[kind]] : undefined;
}

/** `spec.<specification>.<...>.<index>.<position>`, or `specGroup.<group>...`; a token of a formula ends in ")". */
function readKey(key: string) {
  const pieces = key.replace(')', '').split('.');
  const indexText = pieces.at(-2);
  return { pieces, specID: pieces[1], location: pieces.at(-1), indexText, index: Number.parseFloat(indexText ?? '') };
}
type Key = ReturnType<typeof readKey>;

/** What is measured there, or what is missing in words. */
function readMeasured({ pieces, specID, location, index }: Key, parts: List<MeasuredInstance> | undefined, spec: Spec) {
  const place = { [pieces[0].endsWith('specGroup') ? 'specificationGroupID' : 'specificationID']: specID };
  const part = findPart(parts, { ...place, readingLocation: location }, spec);
  const where = `spec: ${specID} location: ${location}`;
  if (!part) return { missing: `Part instance not found, ${where}` };
  const measurement = part.measurements?.find((one) => one?.idx === index);
  if (!measurement) return { missing: `Measurement not found, ${where} measurement: ${index}` };
  const { adjustableProperties } = getSpecFromChassisSpec(specificationOfPart(part, spec), spec) ?? {};
  const property = adjustableProperties?.find((one) => one?.index === index);
  if (!property) return { missing: `Adjustable property not found, ${where} measurement: ${index}`, measurement };
  return { value: returnValueForProp(property.__typename, measurement) };
}

function resolveToken(token: string, instances: List<MeasuredInstance> | undefined, chassisSpec: Spec) {
  const key = readKey(token);
  if (key.pieces.length < 3) return `Invalid spec: ${token}`;
  const { missing, value } = readMeasured(key, instances, chassisSpec);
  return missing ?? value;
}

/**
 * A formula with every `($spec.<specification>.<index>.<position>)` replaced by what is measured there. With
 * `keepErrors` a missing value says in the text what is missing; without, the formula reads it as no value.
 */
export function convertSpecsToValues(
  formula: string,
  partInstances: List<MeasuredInstance> | undefined,
  chassisSpec: Spec,
  keepErrors: boolean,
): string {
  return formula.replace(/\(?\$spec[^\n\r)]*\)/g, (token, at: number) => {
    // The brackets of a function's call, and of an if, are their own.
    const isCall = token.startsWith('(') && /[\w$]$|\bif\s+$/.test(formula.slice(Math.max(0, at - 20), at));
    const wrap = (text: string) => (isCall ? `(${text})` : text);
    const value = resolveToken(token, partInstances, chassisSpec);
    if (typeof value === 'boolean') return wrap(value ? '1' : '0');
    // "a-" and "-5" would be a--5.
    if (typeof value === 'number') return wrap(value < 0 ? ` ${plainText(value)}` : plainText(value));
    if (!keepErrors) return wrap('undefined');
    return typeof value === 'string' ? value : token;
  });
}

type MeasuredSetup = {
  chassisAssembly?: { nestedPartInstances?: List<MeasuredInstance> } | null;
  chassisSpec?: SearchedChassisSpec | null;
};

/** The value at a setup key of a custom specification, or what is missing in words. */
export function getAdjustablePropertyValueFromPartInstance(path: string, setup: MeasuredSetup) {
  const key = readKey(path);
  if (!key.indexText) return `Part instance not found, ${path} ${key.pieces.join('.')}`;
  const { measurement, missing, value } = readMeasured(
    key,
    setup.chassisAssembly?.nestedPartInstances,
    setup.chassisSpec,
  );
  // What the specification no longer asks for is no value.
  return measurement ? undefined : (missing ?? value);
}
