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

export const variablesType = (schema, { variableDefinitions }) =>
  braces(
    variableDefinitions.map(({ variable, type }) => member(variable.name.value, typeFromAST(schema, type), inputType)),
  );

/** What a selection on `type` answers. Fragments stand in it by their names. */
export function selectionType(schema, type, { selections }) {
  const fields = [];
  const parts = [];
  for (const selection of selections) {
    if (selection.kind === 'FragmentSpread') parts.push(selection.name.value);
    else if (selection.kind === 'Field') fields.push(fieldType(schema, type, selection));
    else {
      const condition = schema.getType(selection.typeCondition?.name.value ?? type.name);
      const answer = selectionType(schema, condition, selection.selectionSet);
      // A record of another kind has none of these fields.
      parts.push(isAbstractType(type) ? `(${answer} | {})` : `(${answer})`);
    }
  }
  return [...(fields.length || !parts.length ? [braces(fields)] : []), ...parts].join(' & ');
}

function fieldType(schema, type, { alias, name, selectionSet }) {
  const key = (alias ?? name).value;
  if (name.value === '__typename') return `${key}: ${isAbstractType(type) ? 'string' : `'${type.name}'`}`;
  const field = type.getFields()[name.value];
  if (!field) throw new Error(`${type.name} has no field "${name.value}"`);
  const answer = (inner) => {
    if (selectionSet) return selectionType(schema, inner, selectionSet);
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
