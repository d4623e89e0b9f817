// TypeScript types of what operations send and answer.
import {
  getNamedType,
  isAbstractType,
  isEnumType,
  isListType,
  isNonNullType,
  isScalarType,
  typeFromAST,
} from 'graphql';

const scalars = {
  Boolean: 'boolean',
  Date: 'string',
  DateTime: 'string',
  Float: 'number',
  ID: 'string',
  Int: 'number',
  MongoID: 'string',
  NumberOrText: 'number | string',
  RegExpAsString: 'string',
  String: 'string',
  UUID: 'string',
};

const scalar = ({ name }) => scalars[name] ?? 'any';

/** A type with its lists and nulls; `inner` writes the type inside. */
function nullable(type, inner) {
  return isNonNullType(type) ? present(type.ofType, inner) : `${present(type, inner)} | null`;
}
const present = (type, inner) => (isListType(type) ? `Array<${nullable(type.ofType, inner)}>` : inner(type));

/** What may be null may be left out, too. */
const member = (name, type, inner) => `${name}${isNonNullType(type) ? '' : '?'}: ${nullable(type, inner)}`;

const braces = (members) => `{ ${members.join('; ')} }`;

const inputType = (type) => (isScalarType(type) ? scalar(type) : type.name);

export const inputObject = (type) =>
  braces(Object.values(type.getFields()).map((field) => member(field.name, field.type, inputType)));

export function variablesType(schema, { variableDefinitions }) {
  // Anything would fit empty braces.
  if (!variableDefinitions.length) return 'Record<string, never>';
  return braces(
    variableDefinitions.map(({ variable, type }) => member(variable.name.value, typeFromAST(schema, type), inputType)),
  );
}

/** What a selection on `type` answers. Fragments stand in it by their names. */
export function selectionType(contract, type, { selections }) {
  const { schema, fragments } = contract;
  const fields = [];
  const parts = [];
  for (const selection of selections) {
    if (selection.kind === 'Field') {
      fields.push(fieldType(contract, type, selection));
      continue;
    }
    const name = selection.name?.value;
    const { typeCondition, selectionSet } = name ? fragments.get(name) : selection;
    const condition = typeCondition ? schema.getType(typeCondition.name.value) : type;
    parts.push({ condition, answer: name ?? selectionType(contract, condition, selectionSet) });
  }
  const answer = isAbstractType(type) ? oneOf(schema, type, parts) : parts.map((part) => part.answer).join(' & ');
  return [fields.length || !answer ? braces(fields) : '', answer].filter(Boolean).join(' & ');
}

/** A record is of one kind, and has only what is selected for that kind. */
function oneOf(schema, type, parts) {
  const answers = schema.getPossibleTypes(type).map((kind) => {
    const own = parts.filter(({ condition }) => condition === kind || schema.isSubType(condition, kind));
    return own.map((part) => part.answer).join(' & ');
  });
  const different = [...new Set(answers)];
  return different.length > 1 ? `(${different.map((answer) => answer || '{}').join(' | ')})` : different[0];
}

function fieldType(contract, type, { alias, name, selectionSet }) {
  const key = (alias ?? name).value;
  if (name.value === '__typename') return `${key}: ${isAbstractType(type) ? 'string' : `'${type.name}'`}`;
  const field = type.getFields()[name.value];
  if (!field) throw new Error(`${type.name} has no field "${name.value}"`);
  const answer = (inner) => {
    if (selectionSet) return selectionType(contract, inner, selectionSet);
    return isEnumType(inner) ? inner.name : scalar(inner);
  };
  return `${key}: ${nullable(field.type, answer)}`;
}

/** The inputs and enumerations that these types need, and those that these need in turn. */
export function withInner(types) {
  const found = new Set(types);
  // The set grows while it is walked through.
  for (const type of found) {
    if (isEnumType(type) || isScalarType(type)) continue;
    for (const field of Object.values(type.getFields())) found.add(getNamedType(field.type));
  }
  return [...found].filter((type) => !isScalarType(type));
}
