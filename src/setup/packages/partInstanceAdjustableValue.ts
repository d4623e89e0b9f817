import type { ElementSpec } from '../../domain/chassis-spec-search.ts';
import { type Measurement, returnValueForProp } from '../../domain/measurements.ts';

interface MeasuredPart {
  measurements?: readonly (Measurement | null)[] | null;
}

/** What is set on a part for one of its properties, with the property's name. */
export function partInstanceAdjustableValue(
  index: number,
  { measurements }: MeasuredPart,
  specification: ElementSpec | null | undefined,
) {
  const property = specification?.adjustableProperties?.find((one) => one?.index === index);
  const measurement = measurements?.find((one) => one?.idx === index);
  const value = returnValueForProp(property?.__typename, measurement) ?? measurement?.value;
  return { name: property?.name, type: property?.__typename, value };
}
