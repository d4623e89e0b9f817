import { type GraphQLNamedType, type GraphQLSchema, getNamedType } from 'graphql';
import { isRecord, keyOf } from './links.ts';
import { kindOf } from './schema.ts';
import type { Fields, Value } from './store.ts';

/** A list that grows by one typed index ends somewhere. */
const MAX_GROWTH = 100;

/** "frontLeft.damper.adjusters[2].value" -> its steps */
export const stepsOf = (path: string): string[] => path.split(/[.[\]]+/).filter(Boolean);

/**
 * The smallest update that sets one value: what lies on the way to it, nothing beside it. Lists are replaced whole, so
 * they come along. "damper.specification" is stored as the id that names it.
 */
export function updateAt(
  schema: GraphQLSchema,
  type: GraphQLNamedType | undefined,
  before: Value,
  [step, ...rest]: string[],
  value: Value,
): Value {
  if (step === undefined) return value;
  if (Array.isArray(before) || (before == null && /^\d+$/.test(step))) {
    const list = [...(before ?? [])];
    const index = Number(step);
    if (!(index < list.length + MAX_GROWTH)) throw new Error(`There is no place "${step}" in this list`);
    const inner = updateAt(schema, type, list[index], rest, value);
    list[index] = rest.length && list[index] ? { ...list[index], ...inner } : inner;
    return Array.from(list, (entry) => entry ?? {});
  }
  const fields = kindOf(schema, type as GraphQLNamedType, before ?? {})?.getFields();
  // Free JSON has no type to check against, and is replaced whole like a list.
  if (!fields) return { ...before, [safe(step)]: updateAt(schema, type, before?.[step], rest, value) };
  const field = fields[step];
  if (!field) throw new Error(`There is no field "${step}" here`);
  const inner = getNamedType(field.type);
  const name = !rest.length && isRecord(inner) ? keyOf(fields, step, false) : step;
  return { [name]: updateAt(schema, inner, before?.[name], rest, value) };
}

/** A key of this name would change what all objects have. */
function safe(step: string): string {
  if (step === '__proto__') throw new Error(`There is no field "${step}" here`);
  return step;
}

/** A nested record as one level: "front.hRide" -> 0.05 */
export function flatten(record: Fields, path = '', flat: Fields = {}): Fields {
  for (const [name, value] of Object.entries(record)) {
    if (value && typeof value === 'object') flatten(value, `${path}${name}.`, flat);
    else flat[path + name] = value;
  }
  return flat;
}
