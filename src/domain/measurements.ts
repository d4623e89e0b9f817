import { getSpecFromChassisSpec, type SearchedChassisSpec } from './chassis-spec-search.ts';
import { plainText } from './numbers.ts';

type List<T> = readonly (T | null)[] | null;

export type Measurement = {
  idx?: number | null;
  value?: number | null;
  booleanValue?: boolean | null;
  stringValue?: string | null;
  coordinates?: object | null;
  rotation?: object | null;
};
type MeasuredInstance = {
  specificationID?: string | null;
  readingLocation?: string | null;
  measurements?: List<Measurement>;
};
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

/** `spec.<specification>.<...>.<index>.<position>`; a token of a formula ends in ")". */
function readKey(key: string) {
  const pieces = key.replace(')', '').split('.');
  const indexText = pieces.at(-2);
  return { pieces, specID: pieces[1], location: pieces.at(-1), indexText, index: Number.parseFloat(indexText ?? '') };
}
type Key = ReturnType<typeof readKey>;

/** The measurement, or what is missing in words. */
function findMeasurement({ specID, location, index }: Key, instances: List<MeasuredInstance> | undefined) {
  const instance = instances?.find((one) => one?.specificationID === specID && one?.readingLocation === location);
  if (!instance) return `Part instance not found, spec: ${specID} location: ${location}`;
  const measurement = instance.measurements?.find((one) => one?.idx === index);
  return measurement ?? `Measurement not found, spec: ${specID} location: ${location} measurement: ${index}`;
}

function resolveToken(
  token: string,
  instances: List<MeasuredInstance> | undefined,
  chassisSpec: SearchedChassisSpec | null | undefined,
) {
  const key = readKey(token);
  if (key.pieces.length < 3) return `Invalid spec: ${token}`;
  const measurement = findMeasurement(key, instances);
  if (typeof measurement === 'string') return measurement;
  const { specID, location, index } = key;
  const property = getSpecFromChassisSpec(specID, chassisSpec)?.adjustableProperties?.find(
    (one) => one?.index === index,
  );
  if (!property) {
    return `Adjustable property not found, spec: ${specID} location: ${location} measurement: ${index}`;
  }
  return returnValueForProp(property.__typename, measurement);
}

/**
 * A formula with every `($spec.<specification>.<index>.<position>)` replaced by what is measured there. With
 * `keepErrors` a missing value says in the text what is missing; without, the formula reads it as no value.
 */
export function convertSpecsToValues(
  formula: string,
  partInstances: List<MeasuredInstance> | undefined,
  chassisSpec: SearchedChassisSpec | null | undefined,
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
  chassisSpec?: Pick<SearchedChassisSpec, '_id' | 'customSpecs'> | null;
};

/** The value at a setup key of a custom specification, or what is missing in words. */
export function getAdjustablePropertyValueFromPartInstance(path: string, setup: MeasuredSetup) {
  const key = readKey(path);
  if (!key.indexText) return `Part instance not found, ${path} ${key.pieces.join('.')}`;
  const measurement = findMeasurement(key, setup.chassisAssembly?.nestedPartInstances);
  if (typeof measurement === 'string') return measurement;
  const property = setup.chassisSpec?.customSpecs
    ?.find((spec) => spec?._id === key.specID)
    ?.adjustableProperties?.find((one) => one?.index === key.index);
  return returnValueForProp(property?.__typename, measurement);
}
