/*
 * Runs every operation in the client's folder against a server in memory that holds sample
 * records, and gathers the unexpected errors by name, so that one run shows them all. Each
 * operation first gets its variables from the places where they are used. Then its kind decides: a
 * query is answered in two ways that must agree, a mutation is undone afterwards, and a
 * subscription has to deliver an event. They run one after another, since they share one store.
 */
import { setTimeout } from 'node:timers/promises';
import {
  type ASTNode,
  type DocumentNode,
  type ExecutionResult,
  execute,
  type FieldNode,
  GraphQLError,
  type GraphQLNamedType,
  type GraphQLObjectType,
  type GraphQLSchema,
  type GraphQLType,
  getNamedType,
  type NamedTypeNode,
  type OperationTypeNode,
  subscribe,
  typeFromAST,
  visit,
} from 'graphql';
import { expect, test } from 'vitest';
import type { Context } from '../context.ts';
import { prepare, run } from '../execute.ts';
import { functions } from '../operations/index.ts';
import { setPassword } from '../passwords.ts';
import { recordType } from '../resolve.ts';
import { collectionOf } from '../schema.ts';
import { openServer } from '../server.ts';
import type { Fields } from '../store.ts';
import { find } from '../write.ts';
import { loadOperations, type Operation } from './documents.ts';
import { addSamples, idOf, sample } from './samples.ts';

/**
 * In a filter these names stand between a field and its value, so they don't tell what the value
 * is.
 */
const OPERATORS = ['in', 'nin', 'ne', 'gt', 'gte', 'lt', 'lte', 'regex', 'exists'];

test('every operation of the client is answered', { timeout: 60_000 }, async () => {
  const { schema, store } = openServer('src/api', ':memory:');
  const context: Context = { schema, store, claims: { sub: 'Person', role: 'ADMIN' }, address: 'http://localhost' };
  addSamples(context);
  store.transaction(() => setPassword(store, 'Person', 'password'));
  const operations = loadOperations('src/api/operations');
  const problems: string[] = [];
  for (const operation of operations) {
    const { errors = [] } = await answer(operation, context);
    // The samples are no sensible records, so some rules refuse them, always by a plain error.
    const isRefused = (error: GraphQLError) =>
      error.originalError?.constructor === Error && !error.message.startsWith('not implemented');
    const [failure] = errors.filter((error) => !isRefused(error));
    if (failure) problems.push(`${operation.name}: ${failure.message}`);
  }
  expect(problems).toEqual([]);
  // An empty list of operations would leave no problems either, and the test would pass without
  // trying anything.
  expect(operations.length).toBeGreaterThan(700);
});

async function answer(operation: Operation, contextValue: Context): Promise<ExecutionResult> {
  const { schema, store } = contextValue;
  const document = prepare(schema, operation.text);
  if (!('kind' in document)) return { errors: document };
  const args = { schema, document, contextValue, variableValues: variablesOf(schema, document, operation) };
  if (operation.node.operation === 'subscription') return firstEvent(args, operation);
  if (operation.node.operation === 'query') {
    const [ours, theirs] = [await run(args), await execute(args)];
    // As JSON text, the order of the fields and the errors have to agree as well, not just the
    // values.
    const isSame = JSON.stringify(ours) === JSON.stringify(theirs);
    return isSame ? ours : { errors: [new GraphQLError('our own way to answer differs from the library')] };
  }
  let result: ExecutionResult = {};
  try {
    // The answer is put aside before the throw, which leaves the transaction so that its writes
    // are dropped. Whatever `run` put off until later would happen outside the transaction and
    // stay.
    store.transaction(() => {
      result = run(args) as ExecutionResult;
      throw new Error('The next operation finds all records as they were.');
    });
  } catch {}
  return result;
}

/** Changes, removes and adds the sample record; the subscription picks what it is for. */
async function firstEvent(args: Parameters<typeof subscribe>[0], { node }: Operation): Promise<ExecutionResult> {
  const events = await subscribe(args);
  const [{ name }] = node.selectionSet.selections as FieldNode[];
  if (!(Symbol.asyncIterator in events)) return events;
  // What a subscription of its own waits for is for its own test.
  if (name.value in functions.subscriptions) return (await events.return?.()) && {};
  const { schema, store } = args.contextValue as Context;
  const type = ownerOf(schema, node.operation, node.selectionSet.selections[0] as FieldNode);
  const collection = collectionOf(schema, type);
  const record = find(args.contextValue as Context, type.name, idOf(schema, '_id', type));
  // Only a text is replaced, so a record whose `info` is missing or of another type is put as an
  // equal copy.
  const changed = { ...record, ...(typeof record.info === 'string' && { info: 'changed' }) };
  store.transaction(() => store.put(collection, changed));
  store.transaction(() => store.remove(collection, record._id));
  // This also puts the unchanged record back for the operations that follow.
  store.transaction(() => store.put(collection, record));
  // Only what is missing takes so long: a busy machine may stand still in between.
  const nothing = setTimeout(10_000, { value: { errors: [new Error('nothing arrived')] } }, { ref: false });
  // The timer's value has the shape of an event from the iterator, so a timeout is read like an
  // arrived answer that holds an error.
  const { value } = await Promise.race([events.next(), nothing]);
  await events.return?.();
  return value as ExecutionResult;
}

/** Fills each variable for the place that it is sent to: one `$id` is a run sheet's, another a session's. */
function variablesOf(schema: GraphQLSchema, document: DocumentNode, { node }: Operation): Fields {
  const types = new Map(node.variableDefinitions?.map(({ variable, type }) => [variable.name.value, type]));
  const variables: Fields = {};
  visit(document, {
    Variable({ name: { value: variable } }, _, parent, __, ancestors) {
      // `ancestors` ends before the direct parent, so that is added. Lists of nodes are left out,
      // as they have no kind.
      const path = [...ancestors, parent].filter((node) => node && !Array.isArray(node)) as ASTNode[];
      // The innermost name that is no operator counts: in `filter: { driverID: { in: $ids } }` the
      // names are filter, driverID and in, so `$ids` is filled as a driverID.
      const place = path
        .flatMap((node) => (node.kind === 'Argument' || node.kind === 'ObjectField' ? node.name.value : []))
        .findLast((name) => !OPERATORS.includes(name));
      const field = path.find((node) => node.kind === 'Field');
      // The declaration of a variable at the head of the operation is visited too, but it lies in
      // no field or argument.
      if (!place || !field) return;
      const type = typeFromAST(schema, types.get(variable) as NamedTypeNode) as GraphQLType;
      variables[variable] = sample(schema, type, place, ownerOf(schema, node.operation, field));
    },
  });
  return variables;
}

/** The kind of record that a root field is about. */
function ownerOf(schema: GraphQLSchema, operation: OperationTypeNode, { name }: FieldNode): GraphQLNamedType {
  const field = (schema.getRootType(operation) as GraphQLObjectType).getFields()[name.value];
  const answered = getNamedType(field?.type) as GraphQLObjectType;
  // "updateRunSheetByID" gives "RunSheet". The lazy group stops before "ByID", which would
  // otherwise become part of the noun.
  const noun = /^(?:add|update|remove)(.+?)(?:ByID)?$/.exec(name.value)?.[1];
  if (noun && operation === 'mutation') return recordType(schema, noun) ?? answered;
  // A page of records stands for the type of its items; other answers stand for themselves.
  return answered?.name.endsWith('Page') ? getNamedType(answered.getFields().items.type) : answered;
}
