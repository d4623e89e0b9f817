import type { Claims, Context } from '../context.ts';
import { prepare, run } from '../execute.ts';
import { openServer } from '../server.ts';
import type { Fields, Stored } from '../store.ts';
import { create } from '../write.ts';

/** An empty store to try operations on, without a socket between. An administrator asks at first. */
export function openStore() {
  const context: Context = { ...openServer('src/api', ':memory:'), claims: null, address: 'http://localhost' };
  const { schema, store } = context;
  let claims: Claims;

  const add = (type: string, fields: Fields): string => store.transaction(() => create(context, type, fields))._id;
  const get = (collection: string, id: string) => store.get(collection, id) as Stored;

  /** Somebody new with this role, or a person who is known. What follows is asked by them. */
  function signIn(role: string, more: Fields = {}, sub = add('Person', { name: role, role, ...more })): string {
    claims = { sub, role, team: more.teamID };
    return sub;
  }

  /** Calls one operation. Its arguments are declared with the types that the schema gives them. */
  async function ask(operation: string, args: Fields = {}, selection = ''): Promise<Fields> {
    const isQuery = !!schema.getQueryType()?.getFields()[operation];
    const field = (isQuery ? schema.getQueryType() : schema.getMutationType())?.getFields()[operation];
    const given = field?.args.filter(({ name }) => name in args) ?? [];
    const declared = given.map(({ name, type }) => `$${name}: ${type}`).join();
    const passed = given.map(({ name }) => `${name}: $${name}`).join();
    const call = `answer: ${operation}${passed && `(${passed})`} ${selection}`;
    const document = prepare(schema, `${isQuery ? 'query' : 'mutation'} ${declared && `(${declared})`} { ${call} }`);
    if (!('kind' in document)) throw document[0];
    const { data, errors } = await run({ schema, document, contextValue: asker(), variableValues: args });
    if (errors) throw errors[0];
    return data?.answer as Fields;
  }

  /** The context of whoever is signed in. */
  const asker = (): Context => ({ ...context, claims });

  signIn('ADMIN');
  return { schema, store, add, get, signIn, ask, asker };
}
