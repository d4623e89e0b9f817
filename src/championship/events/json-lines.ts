const token = /"(?:[^"\\]+|\\.)*"|[{}[\]:,]|[^\s{}[\]:,"]+/g;

/** The line of valid JSON text where the value at a path begins; that of the nearest one above where it is missing. */
export function lineOf(text: string, path: readonly PropertyKey[]): number {
  const matches = [...text.matchAll(token)];
  const tokens = matches.map(([text]) => text);
  let place = 0;
  for (const key of path) {
    const next = childOf(tokens, place, key);
    if (!next) break;
    place = next;
  }
  return text.slice(0, matches[place]?.index).split('\n').length;
}

const steps: Record<string, number> = { '{': 1, '[': 1, '}': -1, ']': -1 };
const stepOf = (token: string) => steps[token] ?? 0;

/** The place of the value under a key, in the object or list that begins at `parent`. */
function childOf(tokens: readonly string[], parent: number, key: PropertyKey): number | undefined {
  const isObject = tokens[parent] === '{';
  let found: number | undefined;
  let item = 0;
  let depth = stepOf(tokens[parent]);
  for (let at = parent + 1; depth > 0; at++) {
    const step = stepOf(tokens[at]);
    const isFirst = depth === 1 && step >= 0 && (at === parent + 1 || tokens[at - 1] === ',');
    if (isFirst && key === (isObject ? JSON.parse(tokens[at]) : item++)) found = isObject ? at + 2 : at;
    depth += step;
  }
  return found;
}
