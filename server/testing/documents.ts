/*
 * Turns the .graphql files of one folder into operations, each with its syntax tree and the text
 * to send. Fragments of all files are pooled by name first, so an operation may use one that
 * another file defines.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { type FragmentDefinitionNode, type OperationDefinitionNode, parse, print, visit } from 'graphql';

export interface Operation {
  name: string;
  node: OperationDefinitionNode;
  /** What the client sends: the operation and the fragments that it uses. */
  text: string;
}

export function loadOperations(folder: string): Operation[] {
  const files = readdirSync(folder).filter((name) => name.endsWith('.graphql'));
  const definitions = files.flatMap((name) => parse(readFileSync(join(folder, name), 'utf8')).definitions);
  const fragments = new Map(
    definitions.flatMap((node) => (node.kind === 'FragmentDefinition' ? [[node.name.value, node]] : [])),
  );
  const textOf = (operation: OperationDefinitionNode) => {
    // A fragment found in one definition is visited later itself, so nested ones are reached too.
    // Being a set, it prints each only once, the operation first.
    const used = new Set<OperationDefinitionNode | FragmentDefinitionNode>([operation]);
    // The set grows while it is walked through.
    for (const node of used) {
      visit(node, { FragmentSpread: ({ name }) => void used.add(fragments.get(name.value) as FragmentDefinitionNode) });
    }
    return [...used].map(print).join('\n');
  };
  return definitions
    .filter((node) => node.kind === 'OperationDefinition')
    .map((node) => ({ name: node.name?.value ?? '', node, text: textOf(node) }));
}
