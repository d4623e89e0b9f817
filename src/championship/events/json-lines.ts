const token = /"(?:[^"\\]|\\.)*"|[{}[\]:,]|[^\s{}[\]:,"]+/g;

/** The line of valid JSON text where the value at a path begins; that of the nearest one above where it is missing. */
export function lineOf(text: string, path: readonly PropertyKey[]): number {
  const tokens = [...text.matchAll(token)];
  let position = 0;
  let found = tokens[0]?.index ?? 0;

  /** Walks over the value at `position`. `depth` is how much of the path leads here, or -1 beside it. */
  function walk(depth: number) {
    const { 0: first, index } = tokens[position++];
    if (depth >= 0) found = index;
    if (first !== '{' && first !== '[') return;
    for (let item = 0; !/^[}\]]$/.test(tokens[position][0]); item++) {
      const key = first === '{' ? JSON.parse(tokens[position][0]) : item;
      if (first === '{') position += 2;
      walk(depth >= 0 && depth < path.length && key === path[depth] ? depth + 1 : -1);
      if (tokens[position][0] === ',') position++;
    }
    position++;
  }
  walk(0);
  return text.slice(0, found).split('\n').length;
}
