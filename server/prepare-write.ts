import {
  type DocumentNode,
  type ExecutionArgs,
  type FieldNode,
  GraphQLError,
  getArgumentValues,
  getOperationAST,
  getVariableValues,
  visit,
} from 'graphql';
import type { Context } from './context.ts';
import { inTurn } from './in-turn.ts';
import { preparations } from './operations/sign-in.ts';
import type { Fields } from './store.ts';
import { readToken } from './token.ts';

/** The fields that need a preparation, by whatever name they are answered and in whatever fragment they stand. */
function findPrepared(document: DocumentNode): FieldNode[] {
  const found: FieldNode[] = [];
  visit(document, {
    Field(node) {
      if (Object.hasOwn(preparations, node.name.value)) found.push(node);
      // No operation stands within the answer of another.
      return false;
    },
  });
  return found;
}

/** A hundred of them would try a hundred passwords. */
export function checkPasswords(document: DocumentNode) {
  if (findPrepared(document).length > 1) throw new GraphQLError('A request may hold one password only.');
}

/** Works out what a write can't wait for once it has begun. Nothing for most of them, which begin at once. */
export function prepareWrite(args: ExecutionArgs): Promise<Context> | undefined {
  const { schema, document, operationName } = args;
  const [node] = findPrepared(document);
  const field = node && schema.getMutationType()?.getFields()[node.name.value];
  if (!field) return undefined;
  const declared = getOperationAST(document, operationName)?.variableDefinitions ?? [];
  const { coerced } = getVariableValues(schema, declared, args.variableValues ?? {}, { maxErrors: 1 });
  let given: Fields;
  try {
    given = getArgumentValues(field, node, coerced);
  } catch {
    // The library says what is wrong with them.
    return undefined;
  }
  const context = args.contextValue as Context;
  const { store, token } = context;
  // Whoever sends hundreds of passwords at once waits for them alone.
  return inTurn(`${context.client}`, async () => {
    const prepared = await preparations[field.name](given, context);
    // Meanwhile the sign-in may have ended.
    return { ...context, prepared, claims: token ? readToken(store, token) : context.claims };
  });
}
