import type { AnyOperation } from './operation.ts';

/** What is selected of a record: its fields, and the fragments that add some. */
interface Selection {
  fields: Map<string, Selection | undefined>;
  fragments: string[];
}

/** Tells which values an operation reads: "carSetup.front.hRide". Below a free JSON value it reads everything. */
export function pathsReadBy(operation: AnyOperation): (path: string) => boolean {
  const withoutVariables = operation.replaceAll(/\([^()]*\)/g, '');
  const words: string[] = withoutVariables.match(/[{}]|\.\.\.|\w+/g) ?? [];
  const fragments = new Map<string, Selection>();
  const root: Selection = { fields: new Map(), fragments: [] };

  /** Reads on to the end of the selection, into `selection`. */
  function readInto(selection: Selection): Selection {
    for (let word = words.shift(); word && word !== '}'; word = words.shift()) {
      if (word !== '...') {
        const hasFields = words[0] === '{' && words.shift();
        selection.fields.set(word, hasFields ? readInto({ fields: new Map(), fragments: [] }) : undefined);
      } else if (words[0] === 'on') {
        words.splice(0, 3);
        readInto(selection);
      } else selection.fragments.push(words.shift() ?? '');
    }
    return selection;
  }
  while (words.length) {
    const [kind, name] = words.splice(0, words.indexOf('{') + 1);
    const selection = readInto(kind === 'fragment' ? { fields: new Map(), fragments: [] } : root);
    if (kind === 'fragment') fragments.set(name, selection);
  }

  function reads(selection: Selection | undefined, [step, ...rest]: string[]): boolean {
    if (!selection || step === undefined) return true;
    const { fields } = selection;
    if (fields.has(step) && reads(fields.get(step), rest)) return true;
    return selection.fragments.some((name) => reads(fragments.get(name), [step, ...rest]));
  }
  return (path) => reads(root, path.split('.'));
}
