/*
 * Builds the zod schema that accepts a quantity only with a unit from its own enumeration, or with
 * null where it has none; `type` decides which alternative applies.
 */
import { z } from 'zod';
import { type Quantity, quantitiesWithoutUnit, type TypedUnit, unitsOfQuantity } from './units.ts';

const alternatives = [
  ...(Object.keys(unitsOfQuantity) as Quantity[]).map((type) =>
    z.object({ type: z.literal(type), unit: z.enum(unitsOfQuantity[type] as Record<string, string>) }),
  ),
  ...quantitiesWithoutUnit.map((type) => z.object({ type: z.literal(type), unit: z.null() })),
];

/** A typed unit as saved panel settings hold it. */
export const typedUnitsSchema = z.discriminatedUnion(
  'type',
  alternatives as [(typeof alternatives)[number]],
) as unknown as z.ZodType<TypedUnit>;
