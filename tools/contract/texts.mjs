// The texts that travel to the server. They need graphql 16: version 17 prints objects with blanks inside the braces.
import { print, visit } from 'graphql';

/**
 * GetRunSheetByID -> GetRunSheetById, report_notes -> Report_Notes. A word begins at a capital behind a small letter,
 * and at the last capital of a row that a small letter follows; its other letters become small.
 */
export function hookName(operationName) {
  const word = (text) => text[0].toUpperCase() + text.slice(1).toLowerCase();
  const words = (part) => part.split(/(?<=[a-z])(?=[A-Z])|(?<=[A-Z])(?=[A-Z][a-z])/);
  return operationName
    .split('_')
    .map((part) => words(part).map(word).join(''))
    .join('_');
}

export const textOf = (definition) => `\n    ${print(definition)}\n    `;

/** Names of the fragments that a definition needs, each where it is first reached. */
export function fragmentsOf(definition, fragments, found = new Set()) {
  visit(definition, {
    FragmentSpread({ name }) {
      if (!fragments.has(name.value)) throw new Error(`There is no fragment "${name.value}"`);
      if (found.has(name.value)) return;
      found.add(name.value);
      fragmentsOf(fragments.get(name.value), fragments, found);
    },
  });
  return [...found];
}

/** The definition as a syntax tree, then the fragments that it needs, each behind those that it needs itself. */
export function parsedDocument(definition, fragments) {
  const needed = new Set();
  const add = (node) =>
    visit(node, {
      FragmentSpread({ name }) {
        add(fragments.get(name.value));
        needed.add(fragments.get(name.value));
      },
    });
  add(definition);
  return { kind: 'Document', definitions: [definition, ...needed].map(withoutEmptyParts) };
}

const withoutEmptyParts = (node) =>
  JSON.parse(JSON.stringify(node, (_, value) => (Array.isArray(value) && !value.length ? undefined : value)));
