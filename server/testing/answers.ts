import type { DocumentNode } from 'graphql';
import type { Context } from '../context.ts';
import { prepare, run } from '../execute.ts';
import type { Fields } from '../store.ts';
import { loadOperations } from './documents.ts';

/** What the server answers to any operation of the page, by its name: an error, or its data as it arrives there. */
export function answersOf(contextValue: Context) {
  const { schema } = contextValue;
  const texts = new Map(loadOperations('src/api/operations').map(({ name, text }) => [name, text]));
  const answer = (name: string) => async (variableValues: Fields) => {
    const document = prepare(schema, texts.get(name) ?? '') as DocumentNode;
    const { data, errors } = await run({ schema, document, contextValue, variableValues });
    return errors?.[0] ?? JSON.parse(JSON.stringify(data));
  };
  return new Proxy({}, { get: (_, name: string) => answer(name) });
}
