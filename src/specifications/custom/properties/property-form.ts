import type { EnumAdjustablePropertyType } from '../../../api/generated/enumerations/EnumAdjustablePropertyType.ts';
import type { AdjustablePropertyInput, CustomSpecificationItem } from '../../../api/generated/types.ts';
import { adjustableTypeToType, typeToAdjustableType } from '../../../domain/adjustable-properties.ts';
import { notNullish } from '../../../domain/guards.ts';
import { type NamedValue, withoutPairs, withPairs } from '../../fields/named-values.ts';
import { recordInput } from '../../fields/record-input.ts';

/** The limits and choices of a property, under the name of its quantity. */
interface PropertyBlock {
  fixedPoint?: number | null;
  unit?: string | null;
  minValue?: number | null;
  maxValue?: number | null;
  step?: number | null;
  namedValues?: NamedValue[];
}

/** An adjustable property as its form holds it. */
export interface PropertyValues {
  /** Tells apart what two people have added. */
  _id: string;
  /** By which setups, layouts and formulas find its values: it never changes. A new one gets it when it is saved. */
  index: number | null;
  type: EnumAdjustablePropertyType | '';
  name: string | null;
  description: string | null;
  useInSimulation: boolean | null;
  [block: `adjustable${string}`]: PropertyBlock | null | undefined;
}

type StoredProperties = CustomSpecificationItem['adjustableProperties'];

const isBlock = (name: string): name is `adjustable${string}` => name.startsWith('adjustable');

/**
 * The places of a location and the directions of an orientation are set in setups alone, and the server keeps no limits
 * for them.
 */
const withoutLimits: readonly string[] = ['BOOLEAN', 'LOCATION', 'ORIENTATION', ''];
export const hasLimits = (type: PropertyValues['type']) => !withoutLimits.includes(type);

const ownBlocks: Partial<Record<string, `adjustable${string}`>> = {
  LOCATION: 'adjustableLocation',
  ORIENTATION: 'adjustableOrientation',
};

/** Where a property of this type has its values: "adjustableLength". */
export const blockOf = (type: PropertyValues['type']) =>
  ownBlocks[type] ?? (adjustableTypeToType(type || null).someAdjustable as `adjustable${string}` | null);

export const propertiesOf = (stored: StoredProperties): PropertyValues[] =>
  (stored ?? []).filter(notNullish).map(({ __typename, ...property }, place) => ({
    ...(Object.fromEntries(
      Object.entries(property).map(([name, value]) => [name, isBlock(name) && value ? withPairs(value) : value]),
    ) as Omit<PropertyValues, '_id' | 'type'>),
    _id: String(property.index ?? `place ${place}`),
    type: typeToAdjustableType(__typename),
  }));

/**
 * As the server takes them. `highest` is the highest index so far: what has none yet gets the next ones, so that no new
 * property shows the values of one that is gone.
 */
export function propertiesInput(properties: readonly PropertyValues[], highest: number): AdjustablePropertyInput[] {
  const taken = new Set<number>();
  let last = Math.max(highest, ...properties.map(({ index }) => index ?? -1));
  return properties.map(({ _id, index: own, type, ...property }) => {
    const index = own === null || taken.has(own) ? ++last : own;
    taken.add(index);
    const block = blockOf(type);
    const { name, description, useInSimulation } = property;
    const values = block && property[block];
    return recordInput({
      index,
      type: type || null,
      name,
      description,
      useInSimulation,
      ...(block && values && { [block]: withoutEmptyUnit(withoutPairs(values)) }),
    }) as AdjustablePropertyInput;
  });
}

/** The server takes these two only if they say something. */
const withoutEmptyUnit = (values: object) =>
  Object.fromEntries(
    Object.entries(values).filter(([name, value]) => value !== null || (name !== 'unit' && name !== 'sign')),
  );

export const newProperty = (id: string): PropertyValues => ({
  _id: id,
  index: null,
  type: 'LENGTH',
  name: '',
  description: '',
  useInSimulation: null,
  adjustableLength: { fixedPoint: 1, unit: 'MILLIMETRES', minValue: 0, maxValue: 1, step: 0.1, namedValues: [] },
});

/** Names that stand there more than once. */
export function repeatedNames(names: readonly (string | null | undefined)[]): ReadonlySet<string> {
  const seen = new Set<string>();
  return new Set(names.map((name) => name ?? '').filter((name) => seen.has(name) || !seen.add(name)));
}
