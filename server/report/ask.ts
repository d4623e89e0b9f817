/*
 * Answers GraphQL questions inside the server process, against the schema of the given context. A
 * question is either the name of a stored operation or a text of its own, and is completed with
 * the fragments that it spreads before it runs. Definitions and finished documents are kept in
 * memory, so an edited operation file takes effect only after a restart.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import {
  type DefinitionNode,
  type DocumentNode,
  type FragmentDefinitionNode,
  Kind,
  type OperationDefinitionNode,
  parse,
  visit,
} from 'graphql';
import type { QueryName } from '../../src/api/generated/types.ts';
import type { Context } from '../context.ts';
import { run } from '../execute.ts';
import type { Value } from '../store.ts';

/**
 * Relative to the working directory of the process, not to this module.
 */
const OPERATIONS = 'src/api/operations';

let definitions: Map<string, OperationDefinitionNode | FragmentDefinitionNode> | undefined;

function readDefinitions() {
  const files = readdirSync(OPERATIONS).filter((name) => name.endsWith('.graphql'));
  const all = files.flatMap((name) => parse(readFileSync(join(OPERATIONS, name), 'utf8')).definitions);
  const isNamed = (one: DefinitionNode): one is OperationDefinitionNode | FragmentDefinitionNode =>
    one.kind === Kind.OPERATION_DEFINITION || one.kind === Kind.FRAGMENT_DEFINITION;
  return new Map(all.filter(isNamed).map((one) => [one.name?.value ?? '', one]));
}

const documents = new Map<string, DocumentNode>();

/** One of the program's, or another that uses its fragments. */
type Question = QueryName | { text: string };

/** A question with the fragments that it names, each once. */
function documentOf(question: Question): DocumentNode {
  const key = typeof question === 'string' ? question : question.text;
  const known = documents.get(key);
  if (known) return known;
  definitions ??= readDefinitions();
  const own = typeof question === 'string' ? [definitions.get(question)] : parse(question.text).definitions;
  const parts = new Set(own.filter((one): one is DefinitionNode => !!one));
  // A Set also walks entries added during its loop, so fragments within fragments are found too: A
  // spreads B, B spreads C, and all three end up in it. One that is already there isn't added
  // again, which ends the loop.
  for (const part of parts)
    visit(part, {
      FragmentSpread({ name }) {
        const fragment = definitions?.get(name.value);
        if (fragment) parts.add(fragment);
      },
    });
  const document: DocumentNode = { kind: Kind.DOCUMENT, definitions: [...parts] };
  documents.set(key, document);
  return document;
}

/** Answers what the program itself asks: whatever it draws of an answer, a report can draw as well. */
export async function ask(
  context: Context,
  question: Question,
  variableValues: Record<string, unknown>,
): Promise<Value> {
  const { schema } = context;
  const { data, errors } = await run({ schema, document: documentOf(question), contextValue: context, variableValues });
  // Errors beside data are dropped; only an answer without data throws, with the first error's
  // message.
  if (!data) throw new Error(errors?.[0]?.message ?? 'There is no answer');
  return data;
}
