import {
  type GraphQLNamedType,
  type GraphQLSchema,
  type GraphQLType,
  getNamedType,
  isAbstractType,
  isEnumType,
  isInputObjectType,
  isLeafType,
  isListType,
  isNonNullType,
  isObjectType,
} from 'graphql';
import type { Context } from '../context.ts';
import { isRecord, keyOf } from '../links.ts';
import { collectionOf, kindOf, nounOf } from '../schema.ts';
import type { Fields } from '../store.ts';
import { create } from '../write.ts';

const SCALARS: Record<string, unknown> = {
  Boolean: true,
  Date: '2026-05-01T08:00:00.000Z',
  DateTime: '2026-05-01T08:00:00.000Z',
  Float: 1.5,
  Int: 1,
  JSON: { a: 1 },
  NumberOrText: 2,
  RegExpAsString: '/.*a.*/i',
};

/** One record of every kind, with the kind's name as id and all that its inputs can write. */
export function addSamples(context: Context) {
  const { schema, store } = context;
  store.transaction(() => {
    for (const kind of Object.values(schema.getTypeMap())) {
      if (!isObjectType(kind) || !isRecord(kind)) continue;
      const family = schema.getType(collectionOf(schema, kind)) as GraphQLNamedType;
      const names = [kind, family].flatMap((type) => ['CreateOne', 'UpdateById'].map((verb) => verb + nounOf(type)));
      const inputs = names.flatMap((name) => schema.getType(`${name}Input`) ?? []);
      const fields = Object.assign({}, ...(inputs.length ? inputs : [kind]).map((type) => fill(schema, type, kind)));
      const types = typesOf(schema, family, kind.getFields().type?.type);
      const type = types.find((type) => kindOf(schema, family, { type }) === kind);
      // Best values belong to a session, though they don't show it.
      create(context, family.name, { sessionID: 'Session', ...fields, ...(type && { type }), _id: kind.name });
    }
  });
}

/** A value for a field or variable. `owner` is the type that shows the field; it tells what an id refers to. */
export function sample(schema: GraphQLSchema, type: GraphQLType, name: string, owner?: GraphQLNamedType): unknown {
  if (isNonNullType(type)) return sample(schema, type.ofType, name, owner);
  const item = getNamedType(type);
  const shown = shownAs(owner, name);
  const values = isLeafType(item) ? [leaf(schema, item, name, owner)] : fillKinds(schema, item, shown);
  return isListType(type) ? values : values[0];
}

function leaf(
  schema: GraphQLSchema,
  type: GraphQLNamedType,
  name: string,
  owner: GraphQLNamedType | undefined,
): unknown {
  const shown = shownAs(owner, name);
  // Nothing else could be changed.
  if (name === 'isLocked') return false;
  if (isEnumType(type)) return (isEnumType(shown) ? shown : type).getValues()[0].name;
  if (type.name === 'MongoID') return idOf(schema, name, owner);
  return shown?.name === 'File' ? 'File' : (SCALARS[type.name] ?? name);
}

/** One value, or one for each kind that `type` can name: a list of blocks gets them all. */
function fillKinds(schema: GraphQLSchema, input: GraphQLNamedType, shown: GraphQLNamedType | undefined): Fields[] {
  const types = isInputObjectType(input) && shown ? typesOf(schema, shown, input.getFields().type?.type) : [];
  if (!shown || !types.length) return [fill(schema, input, shown)];
  return types.map((type) => ({ ...fill(schema, input, kindOf(schema, shown, { type })), type }));
}

function fill(schema: GraphQLSchema, type: GraphQLNamedType, shown: GraphQLNamedType | undefined): Fields {
  // An empty filter lets everything through.
  if (type.name.startsWith('Filter')) return {};
  const fields = Object.values(fieldsOf(type)).filter(({ name }) => {
    const target = shownAs(shown, name);
    return !target || target.name === 'File' || !isRecord(target);
  });
  return Object.fromEntries(fields.map((field) => [field.name, sample(schema, field.type, field.name, shown)]));
}

const fieldsOf = (type: GraphQLNamedType | undefined): Record<string, { name: string; type: GraphQLType }> =>
  type && 'getFields' in type ? type.getFields() : {};

/** An operation's `record` is what it answers. */
const shownAs = (owner: GraphQLNamedType | undefined, name: string): GraphQLNamedType | undefined =>
  /^records?$/.test(name) ? owner : getNamedType(fieldsOf(owner)[name]?.type);

/** The values of `type` that stand for a kind. */
function typesOf(schema: GraphQLSchema, family: GraphQLNamedType, values: GraphQLType | undefined): string[] {
  if (!isAbstractType(family) || !isEnumType(values)) return [];
  return values.getValues().flatMap(({ name }) => (kindOf(schema, family, { type: name }) ? name : []));
}

/** driverID -> the sample person, nextRunSheetID -> the sample run sheet */
export function idOf(schema: GraphQLSchema, name: string, owner: GraphQLNamedType | undefined): string {
  const isItself = owner?.name.toLowerCase().endsWith(name.replace(/_?ID$/i, '').toLowerCase());
  if (isItself && isRecord(owner)) return firstKind(schema, owner as GraphQLNamedType).name;
  const fields = fieldsOf(owner);
  for (const field of Object.values(fields)) {
    const target = getNamedType(field.type);
    if (isRecord(target) && keyOf(fields, field.name, isListType(field.type)) === name)
      return firstKind(schema, target).name;
  }
  const words = (name === '_id' && owner ? owner.name : name).toLowerCase();
  const named = Object.values(schema.getTypeMap())
    .filter((type) => 'getFields' in type && isRecord(type) && words.includes(nounOf(type).toLowerCase()))
    .sort((a, b) => nounOf(b).length - nounOf(a).length)[0];
  return named ? firstKind(schema, named).name : 'Person';
}

const firstKind = (schema: GraphQLSchema, type: GraphQLNamedType) =>
  isAbstractType(type) ? schema.getPossibleTypes(type)[0] : type;
