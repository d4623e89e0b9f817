import {
  type GraphQLObjectType,
  type GraphQLSchema,
  type GraphQLType,
  getNamedType,
  getNullableType,
  isLeafType,
  isListType,
} from 'graphql';
import { isRecord, keyOf } from './links.ts';
import { kindOf, PAIRS } from './schema.ts';
import type { Fields, Value } from './store.ts';

/** A list that grows by one typed index ends somewhere. */
const MAX_GROWTH = 100;

/** "adjusters[2].value" -> "adjusters" and "[2].value" */
const STEP = /^\[?([^.[\]]+)\]?\.?(.*)$/s;

/**
 * The smallest update that sets one value ("frontLeft.damper.adjusters[2].value"): what lies on the way to it, nothing
 * beside it. Lists are replaced whole, so they come along. "damper.specification" is stored as the id that names it.
 * The value must be one that the schema allows there: whoever names a place by a text could store anything otherwise.
 */
export function updateAt(
  schema: GraphQLSchema,
  type: GraphQLType | undefined,
  before: Value,
  path: string,
  value: Value,
): Value {
  const allowed = type && getNullableType(type);
  if (!path) return allowed ? checked(schema, allowed, value) : value;
  // People name the entries of these maps, with dots if they like.
  if (allowed === PAIRS) return { ...before, [path]: value };
  const [, step, rest] = STEP.exec(path) ?? [];
  if (!step) throw new Error(`There is no field "${path}" here`);
  if (Array.isArray(before) || isListType(allowed) || (before == null && /^\d+$/.test(step))) {
    const list = [...(before ?? [])];
    const index = Number(step);
    if (!(index >= 0 && index < list.length + MAX_GROWTH)) throw new Error(`There is no place "${step}" in this list`);
    const inner = updateAt(schema, isListType(allowed) ? allowed.ofType : allowed, list[index], rest, value);
    list[index] = rest && list[index] ? { ...list[index], ...inner } : inner;
    const empty = allowed && !isLeafType(getNamedType(allowed)) ? {} : null;
    return Array.from(list, (entry) => entry ?? empty);
  }
  const fields = allowed && kindOf(schema, getNamedType(allowed), before ?? {})?.getFields();
  // Free JSON has no type to check against, and is replaced whole like a list.
  if (!fields) return { ...before, [safe(step)]: updateAt(schema, allowed, before?.[step], rest, value) };
  const { name, type: inner } = fieldAt(fields, step);
  const isLink = isRecord(getNamedType(inner));
  // What another record holds is changed there.
  if (isLink && rest) throw new Error(`There is no field "${path}" here`);
  const key = isLink ? keyOf(fields, name, isListType(inner)) : name;
  return { [key]: updateAt(schema, inner, before?.[key], rest, value) };
}

/** What is stored at such a path; null if there is nothing. */
export function valueAt(schema: GraphQLSchema, type: GraphQLType | undefined, record: Value, path: string): Value {
  if (!path || record == null) return record ?? null;
  const allowed = type && getNullableType(type);
  if (allowed === PAIRS) return record[path] ?? null;
  const [, step, rest] = STEP.exec(path) ?? [];
  if (Array.isArray(record)) {
    return valueAt(schema, isListType(allowed) ? allowed.ofType : allowed, record[Number(step)], rest);
  }
  const fields = allowed && kindOf(schema, getNamedType(allowed), record)?.getFields();
  const inner = fields?.[step]?.type;
  const key = fields && inner && isRecord(getNamedType(inner)) ? keyOf(fields, step, isListType(inner)) : step;
  return valueAt(schema, inner, record[key], rest);
}

type FieldsOf = ReturnType<GraphQLObjectType['getFields']>;

function fieldAt(fields: FieldsOf, name: string): FieldsOf[string] {
  if (!Object.hasOwn(fields, name)) throw new Error(`There is no field "${name}" here`);
  return fields[name];
}

/** The value as the schema reads it; an error for one that doesn't belong there. */
function checked(schema: GraphQLSchema, type: GraphQLType, value: Value): Value {
  const allowed = getNullableType(type);
  if (value == null) return null;
  const refuse = () => new Error(`${JSON.stringify(value)} is no value for this field`);
  if (isListType(allowed)) {
    if (!Array.isArray(value)) throw refuse();
    return value.map((entry) => checked(schema, allowed.ofType, entry));
  }
  if (isLeafType(allowed)) {
    try {
      return allowed.parseValue(value);
    } catch {
      throw refuse();
    }
  }
  if (isRecord(allowed)) {
    if (typeof value !== 'string') throw refuse();
    return value || null;
  }
  const fields = typeof value === 'object' && !Array.isArray(value) && kindOf(schema, allowed, value)?.getFields();
  if (!fields) throw refuse();
  return Object.fromEntries(
    Object.entries(value).map(([name, inner]) => [name, checked(schema, fieldAt(fields, name).type, inner)]),
  );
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
