import { print } from 'graphql';
import { loadOperations } from './documents.ts';

const mutations = loadOperations('src/api/operations')
  .filter(({ node }) => node.operation === 'mutation')
  .map(({ name, node }) => {
    const fields = node.selectionSet.selections.flatMap((one) => (one.kind === 'Field' ? one.name.value : []));
    return { name, fields, text: [name, ...(node.variableDefinitions ?? []).map(print), ...fields].join(' ') };
  });

/** The mutations of the page, by their names and what they call. `text` says what they are about. */
export const mutationsAbout = (text: RegExp) => mutations.filter((one) => text.test(one.text));

/** Which of these names neither a table has nor its exceptions, such as "add*Note login", each below its reason. */
export function unlisted(names: readonly string[], table: object, exceptions: Readonly<Record<string, string>>) {
  const patterns = Object.values(exceptions).join(' ').replaceAll('*', '\\w*').replaceAll(' ', '|');
  const isException = new RegExp(`^(${patterns})$`);
  return [...new Set(names)].filter((name) => !(name in table) && !isException.test(name));
}
