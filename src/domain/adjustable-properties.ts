import { EnumAdjustablePropertyType } from '../api/generated/enumerations/EnumAdjustablePropertyType.ts';
import { findUnitByAdjustableTypeName } from './display-units.ts';
import { assertUnreachable } from './guards.ts';
import { isWithoutUnit, type Quantity, type TypedUnit, unitsOfQuantity } from './units.ts';

/** A location is set as three lengths, an orientation as three angles. */
const editedAs: Partial<Record<EnumAdjustablePropertyType, EnumAdjustablePropertyType>> = {
  LOCATION: 'LENGTH',
  ORIENTATION: 'ANGLE',
};

const pascalCase = (type: string) => type.toLowerCase().replace(/(?:^|_)(\w)/g, (_, letter) => letter.toUpperCase());

/** "AdjustableLengthProperty" of LENGTH. */
export const typeNameOf = (type: EnumAdjustablePropertyType) => `Adjustable${pascalCase(type)}Property`;

const typeOfName = new Map(Object.values(EnumAdjustablePropertyType).map((type) => [typeNameOf(type), type]));
const fieldOf = (type: EnumAdjustablePropertyType) => `adjustable${pascalCase(type)}`;

/** LENGTH of "AdjustableLengthProperty". */
export function typeToAdjustableType(typeName: string): EnumAdjustablePropertyType {
  const type = typeOfName.get(typeName);
  if (!type) throw new Error(`Unsupported type: ${typeName}`);
  return type;
}

/** "adjustableLength" of "AdjustableLengthProperty". */
export function typenameToAdjustableFieldName(typeName: string | null | undefined): string | undefined {
  const type = typeOfName.get(typeName ?? '');
  return type && fieldOf(type);
}

/** The block of values that an editor of the property shows, and the units to choose from. */
export function adjustableTypeToType(type: EnumAdjustablePropertyType | null | undefined) {
  if (!type) return { someAdjustable: null, typeUnit: null };
  if (!Object.hasOwn(EnumAdjustablePropertyType, type)) return assertUnreachable(type as never);
  const edited = editedAs[type] ?? type;
  // An orientation is a direction, whatever unit its angles have.
  const hasUnits = !isWithoutUnit(edited) && type !== 'ORIENTATION';
  return { someAdjustable: fieldOf(edited), typeUnit: hasUnits ? unitsOfQuantity[edited as Quantity] : null };
}

/** In which unit a chassis specification shows a property of this type. */
export function returnUnitForAdjustableProperty(
  typeName: string | null | undefined,
  settings: object | null | undefined,
): TypedUnit {
  const type = typeOfName.get(typeName ?? '');
  if (!settings || !type || type === 'BOOLEAN') return { type: 'NUMBER', unit: null };
  if (type === 'ACCELERATION') return { type, unit: 'METRES_PER_SECOND_SQUARED' };
  return findUnitByAdjustableTypeName(fieldOf(editedAs[type] ?? type), settings);
}

/** The letter before a capital tells what a value of a setup measures: "front.hRide" is a length. */
const quantities: readonly [RegExp, string][] = [
  [/\.a[A-Z]/, 'adjustableAngle'],
  [/\.[dxh][A-Z]/, 'adjustableLength'],
  [/\.m[A-Z]/, 'adjustableMass'],
  [/\.p[A-Z]/, 'adjustablePressure'],
  [/\.r[A-Z]/, 'adjustableRatio'],
  [/\.T[A-Z]|Temp/, 'adjustableTemperature'],
  [/\.M[A-Z]/, 'adjustableTorque'],
];

export const convertFieldKeyNameToAdjustableTypeName = (key: string): string | undefined =>
  quantities.find(([pattern]) => pattern.test(key))?.[1];

/** The unit for the value of this name, in the measurements of a chassis specification. */
export function unitOfSetupValue(name: string, measurements: object | null | undefined): TypedUnit | undefined {
  const quantity = convertFieldKeyNameToAdjustableTypeName(name);
  return quantity ? findUnitByAdjustableTypeName(quantity, measurements) : undefined;
}

interface MeasuredChassisSpec {
  _id?: string | null;
  measurements?: object | null;
  customSpecs?:
    | readonly ({
        _id?: string | null;
        adjustableProperties?: readonly ({ __typename?: string; index?: number | null } | null)[] | null;
      } | null)[]
    | null;
}

/** The unit in which a change of a setup is shown; `spec.<specification>.adjustables.<index>.<place>` or a path. */
export function findAdjustableTypeNameForSetupEntry(
  key: string,
  chassisSpec: MeasuredChassisSpec | null | undefined,
): TypedUnit | undefined {
  const [, id, , index] = /(?:^|\.)(?=spec\.)(.*)/.exec(key)?.[1].split('.') ?? [];
  if (!id) return unitOfSetupValue(key, chassisSpec?.measurements);
  const name = typenameToAdjustableFieldName(
    chassisSpec?.customSpecs
      ?.find((spec) => spec?._id === id)
      ?.adjustableProperties?.find((property) => property?.index === Number(index))?.__typename,
  );
  return name ? findUnitByAdjustableTypeName(name, chassisSpec?.measurements) : undefined;
}
