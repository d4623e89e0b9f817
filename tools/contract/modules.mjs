// The modules that screens import: one file for each text, so that a page loads only those it sends. A bundler never
// splits a module.
import {
  buildSchema,
  getNamedType,
  getOperationRootType,
  isEnumType,
  isNonNullType,
  parse,
  TypeInfo,
  typeFromAST,
  visit,
  visitWithTypeInfo,
} from 'graphql';
import { fragmentsOf, hookName, parsedDocument, textOf } from './texts.mjs';
import { inputObject, selectionType, variablesType, withInner } from './types.mjs';

/**
 * @param contract `schema` and `operations`: GraphQL texts by file name.
 * @param catalogue Names of the queries and mutations whose document the index exports, beside a hook or without one.
 * @returns Texts of TypeScript by file name.
 */
export function makeModules({ schema: schemaTexts, operations: texts }, catalogue) {
  // The files are joined before building because a type in one may refer to a type in another.
  const schema = buildSchema(Object.values(schemaTexts).join('\n'));
  const definitionsOf = (text) => parse(text, { noLocation: true }).definitions;
  const definitions = definitionsOf(Object.values(texts).join('\n'));
  // Collected over all files, so an operation can spread a fragment that stands in a different
  // file.
  const fragments = byName(definitions.filter(({ kind }) => kind === 'FragmentDefinition'));
  const operations = definitions.filter(({ kind }) => kind === 'OperationDefinition');
  // Operations of these two files get a module and types like the others; only the index passes
  // over them. Both files have to be among `operations`, as `parse` throws on a missing text.
  const uncatalogued = byName(
    ['outside-the-catalogue.graphql', 'report-configurator.graphql'].flatMap((name) => definitionsOf(texts[name])),
  );
  // Screens list the values of these enumerations; of the others they only need the type.
  const tables = definitionsOf(schemaTexts['enumerations.graphql']).map(({ name }) => name.value);

  const files = new Map();
  const index = ["export type * from './types.ts';"];
  for (const [name, fragment] of fragments)
    files.set(`fragments/${name}.ts`, `export const ${name}Doc = ${JSON.stringify(textOf(fragment))};\n`);
  for (const operation of operations) {
    const name = operation.name.value;
    const file = `operations/${hookName(name)}.ts`;
    const hook = catalogue.documentOnly.includes(name) ? undefined : hookOf(schema, operation);
    const document = documentOf(operation, fragments);
    const lines = [...document.imports, ...(hook?.imports ?? []), document.text, hook?.text ?? ''];
    files.set(file, `${lines.join('\n').trim()}\n`);
    if (uncatalogued.has(name)) continue;
    // An operation without a hook exports its document, since there would be nothing else to use.
    // With a hook, the document joins it only if the catalogue asks for that. One of the two is
    // thus present, and the braces in the index are not empty.
    const hasDocument = !hook || catalogue.documentBesideHook.includes(name);
    const exported = [hook?.name, hasDocument && `${hookName(name)}Document`].filter(Boolean);
    index.push(`export { ${exported.join(', ')} } from './${file}';`);
  }
  for (const name of tables) {
    files.set(`enumerations/${name}.ts`, tableOf(schema.getType(name)));
    index.push(`export * from './enumerations/${name}.ts';`);
  }
  files.set('types.ts', typesOf(schema, fragments, operations, tables));
  files.set('index.ts', `${index.join('\n')}\n`);
  return files;
}

/**
 * Where two definitions share a name, the later one stays.
 */
const byName = (definitions) => new Map(definitions.map((definition) => [definition.name.value, definition]));

/**
 * The query `GetRunSheetByID` gives `GetRunSheetByIdQuery`. The hook puts `use` before this name
 * and the type of the variables puts `Variables` behind it, so a change here renames all three.
 */
const typeName = ({ name, operation }) => hookName(name.value) + operation[0].toUpperCase() + operation.slice(1);

function documentOf(operation, fragments) {
  const type = typeName(operation);
  const needed = fragmentsOf(operation, fragments);
  // With fragments A and B the module holds `"..." + ADoc + "\n" + BDoc`. The operation needs no
  // line break behind it, as `textOf` ends with one. Without fragments the second part is empty
  // and is filtered out below, which avoids a dangling plus sign. `needed` includes fragments
  // reached through other fragments, because a fragment's own module holds its text alone.
  const parts = [JSON.stringify(textOf(operation)), needed.map((name) => `${name}Doc`).join(' + "\\n" + ')];
  return {
    imports: [
      "import type { Operation } from '../../operation.ts';",
      `import type { ${type}, ${type}Variables } from '../types.ts';`,
      ...needed.map((name) => `import { ${name}Doc } from '../fragments/${name}.ts';`),
    ],
    text: `export const ${hookName(operation.name.value)}Document = (${parts.filter(Boolean).join(' + ')}) as Operation<${type}, ${type}Variables>;`,
  };
}

/** Subscriptions have none. */
function hookOf(schema, operation) {
  const name = operation.name.value;
  const type = typeName(operation);
  const document = `${hookName(name)}Document`;
  if (operation.operation === 'mutation') {
    return {
      name: `use${type}`,
      imports: ["import { type MutationOptions, useApiMutation } from '../../hooks.ts';"],
      text: `export const use${type} = <Context = unknown>(options?: MutationOptions<${type}, ${type}Variables, Context>) =>
  useApiMutation('${name}', ${document}, options);`,
    };
  }
  if (operation.operation !== 'query') return undefined;
  // One variable that must not be null makes the whole `variables` argument required. If all may
  // be null, or there are none, the hook can be called without it.
  const isRequired = operation.variableDefinitions.some((one) => isNonNullType(typeFromAST(schema, one.type)));
  // The key begins with the operation's own spelling, the one that `QueryName` lists, and not with
  // that of `hookName`. A call without variables gets the name alone rather than a second entry
  // that is undefined.
  const key = isRequired ? `['${name}', variables]` : `variables === undefined ? ['${name}'] : ['${name}', variables]`;
  return {
    name: `use${type}`,
    imports: [
      "import { fetcher } from '../../fetcher.ts';",
      "import { type QueryOptions, useApiQuery } from '../../hooks.ts';",
    ],
    text: `export const use${type} = <Data = ${type}>(
  variables${isRequired ? '' : '?'}: ${type}Variables,
  options?: QueryOptions<${type}, Data>,
) =>
  useApiQuery<${type}, Data>(
    ${key},
    fetcher(${document}, variables),
    options,
  );`,
  };
}

/**
 * Writes a constant and a type under the same name, so one import serves for both. Values A and B
 * give `{ A: 'A', B: 'B' }` and the type `'A' | 'B'`.
 */
function tableOf(type) {
  const members = type.getValues().map(({ name }) => `  ${name}: '${name}',\n`);
  const { name } = type;
  return `export const ${name} = {\n${members.join('')}} as const;\nexport type ${name} = keyof typeof ${name};\n`;
}

function typesOf(schema, fragments, operations, tables) {
  const types = [];
  const contract = { schema, fragments };
  const add = (name, type) => types.push(`export type ${name} = ${type};\n`);
  for (const [name, { typeCondition, selectionSet }] of fragments)
    add(name, selectionType(contract, schema.getType(typeCondition.name.value), selectionSet));
  for (const operation of operations) {
    const root = getOperationRootType(schema, operation);
    add(`${typeName(operation)}Variables`, variablesType(schema, operation));
    add(typeName(operation), selectionType(contract, root, operation.selectionSet));
  }
  // Names stay as the operations spell them, to match the keys that the hooks write.
  const queries = operations.filter(({ operation }) => operation === 'query').map(({ name }) => `'${name.value}'`);
  add('QueryName', queries.join(' | '));
  const imports = [];
  for (const type of withInner(namedTypesOf(schema, [...fragments.values(), ...operations]))) {
    const { name } = type;
    // These enumerations have modules that declare their types, so `types.ts` imports them instead
    // of declaring them again. Any other enumeration becomes a union of its values, and what
    // remains is an input object.
    if (tables.includes(name)) imports.push(`import type { ${name} } from './enumerations/${name}.ts';\n`);
    else if (isEnumType(type))
      add(
        name,
        type
          .getValues()
          .map((value) => `'${value.name}'`)
          .join(' | '),
      );
    else add(name, inputObject(type));
  }
  return [...imports, ...types].join('');
}

/** Enumerations that these definitions answer, and what their variables take. */
function namedTypesOf(schema, definitions) {
  // The schema hands out one object for each named type, so the set keeps a type once however
  // often it is met.
  const found = new Set();
  const info = new TypeInfo(schema);
  const note = (type) => found.add(getNamedType(type));
  const visitor = visitWithTypeInfo(info, {
    // Only enumerations count among the fields, because `selectionType` writes selected objects in
    // place and scalars by their TypeScript type. `void` matters: `visit` takes a returned value
    // as an edit of the tree, and the set that `add` returns would replace the node.
    Field: () => void (isEnumType(getNamedType(info.getType())) && note(info.getType())),
    VariableDefinition: ({ type }) => void note(typeFromAST(schema, type)),
  });
  // `visit` does not follow a spread into its fragment, so the fragments must be among
  // `definitions` themselves.
  for (const definition of definitions) visit(definition, visitor);
  return found;
}

/** The documents of the report configurator and of `more` as syntax trees. Nothing that a page loads imports them. */
export function makeParsedDocuments(reportConfigurator, more) {
  const definitions = byName(parse(`${reportConfigurator}\n${more}`, { noLocation: true }).definitions);
  const fragments = new Map([...definitions].filter(([, { kind }]) => kind === 'FragmentDefinition'));
  const documents = [...definitions].map(([name, definition]) => {
    // Only the first letter is made a capital here, unlike in `hookName`: the operation
    // `GetRunSheetByID` becomes `GetRunSheetByIDDocument`, not `GetRunSheetByIdDocument`.
    const suffix = fragments.has(name) ? 'FragmentDoc' : 'Document';
    // Each document carries the fragments it needs, so it can be used without the others.
    const document = JSON.stringify(parsedDocument(definition, fragments));
    return `export const ${name[0].toUpperCase()}${name.slice(1)}${suffix} = ${document};\n`;
  });
  const tables = parsedTables.map((name) => `export { ${name} } from './enumerations/${name}.ts';\n`);
  return [...tables, ...documents].join('');
}

/**
 * Each name needs a module in `enumerations/`, and `makeModules` writes one only for what
 * `enumerations.graphql` defines. Any other name here would be exported from a file that it does
 * not make.
 */
const parsedTables = [
  'EnumFlexLayoutConfigIntendedFor',
  'EnumRatioUnit',
  'EnumSpecificationType',
  'EnumWeatherServiceConfigRequestType',
  'EnumWeatherServiceConfigSource',
];
